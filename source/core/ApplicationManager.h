#pragma once
#include "core/Singleton.h"
#include "core/TagConfigProvider.h"

namespace bingo {

class BingoConfig;
class GameFlow;
class ResourcesQueue;

// Starts the game: the configuration, the player, the catalogue of rooms, and then the lobby. It stands on the object that
// carries all managers and survives the scenes.
class ApplicationManager : public Singleton<ApplicationManager>, public IFirstLaunchDayTimeProvider {
public:
    std::int64_t GetLaunchDayTime() const override;

protected:
    void UniqueAwake() override;
    void OnFirstFrame() override;

private:
    void OnConfigurationChanged() { hasNewConfiguration = true; }
    void OnLevelStartLoading();

    Held<BingoConfig> config;
    Held<GameFlow> gameFlow;
    Held<ResourcesQueue> queue;
    bool hasNewConfiguration = false;

    BOOST_DESCRIBE_CLASS(ApplicationManager, (Component), (), (), ())
};

}
