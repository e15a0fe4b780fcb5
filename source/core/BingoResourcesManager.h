#pragma once
#include "core/ITagConfigProvider.h"
#include "core/Singleton.h"

namespace engine { class RemoteConfig; }

namespace bingo {

class GameFlow;
class IFirstLaunchDayTimeProvider;
class ITagConfigChecker;
class TagConfigProvider;

// The game's access to the tag configuration. It looks for a newer one every few minutes, while there is a network.
class BingoResourcesManager : public Singleton<BingoResourcesManager>, public ITagConfigProvider {
public:
    void Initialize(IFirstLaunchDayTimeProvider& player, Held<ITagConfigChecker> checker, Held<RemoteConfig> remote);

    Event<> Changed; // a new configuration is in force
    const boost::json::value* FindTag(const std::string& tag) const override;
    TagConfigProvider& Provider() const { return *provider; }

    bool IsConfigUpdatingStarted() const { return started; }
    void StartConfigUpdating(); // once the remote services know the player
    Held<GameFlow> LoadGlobalGameFlow() const;

private:
    void OnProviderChanged();
    Routine KeepUpdating();

    Held<TagConfigProvider> provider;
    bool started = false;

    BOOST_DESCRIBE_CLASS(BingoResourcesManager, (Component), (), (), ())
};

}
