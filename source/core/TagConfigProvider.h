#pragma once
#include "core/ITagConfigProvider.h"
#include "engine/Component.h"
#include "services/RemoteConfig.h"

namespace bingo {

using namespace engine;

// A configuration in memory, such as a new one that is still being checked.
class LocalTagConfigProvider : public ITagConfigProvider {
public:
    explicit LocalTagConfigProvider(const std::string& text); // one JSON object
    explicit LocalTagConfigProvider(boost::json::object tags) : Tags(std::move(tags)) {}
    const boost::json::value* FindTag(const std::string& tag) const override { return Tags.if_contains(tag); }
    boost::json::object Tags;

    // Replaces the tag of that name, or adds it at the end.
    template<class T> void SetObjectByTag(const std::string& tag, const T& value) { Tags[tag] = JsonOf(value); }
    std::string SerializeIntended() const { return WriteJson(Tags, true); }
    std::string Serialize() const; // a line for each tag: two versions of a configuration can be compared
};

// Which configuration is in force.
struct ConfigData {
    std::string ConfigUrl, Description; // empty for the shipped one and for one from the last run
    std::string ConfigFile;
};

// One entry of the remote value "tag_configs": for whom a configuration is meant, and where it lies.
struct FirebaseConfigItem {
    std::string MaxAppVersion, MaxUserCreationTime; // the last that fit; empty: no limit
    std::string URL, Description;
};
BOOST_DESCRIBE_STRUCT(FirebaseConfigItem, (), (MaxAppVersion, MaxUserCreationTime, URL, Description))

// The configuration that ships with the game.
boost::json::object ReadShippedTagConfig();

class ITagConfigChecker {
public:
    virtual ~ITagConfigChecker() = default;
    // The parsed document, or nothing and the reason.
    virtual std::optional<boost::json::object> CheckTagConfig(const std::string& text, std::string& error) const = 0;
};

class IFirstLaunchDayTimeProvider {
public:
    virtual ~IFirstLaunchDayTimeProvider() = default;
    virtual std::int64_t GetLaunchDayTime() const = 0;
};

// Keeps the tag configuration: the last one that was downloaded, else the shipped one, until a newer one has been
// fetched and has passed the checker.
class TagConfigProvider : public Object, public ITagConfigProvider {
public:
    TagConfigProvider(IFirstLaunchDayTimeProvider& player, Held<ITagConfigChecker> checker, Held<RemoteConfig> remote,
        std::function<bool()> canLoad, std::function<void(std::function<Routine()>)> addNetworkRequest);

    Event<> Changed;           // a new configuration is in force
    Event<> FirebaseActivated; // the remote values are there

    const boost::json::value* FindTag(const std::string& tag) const override { return tags.if_contains(tag); }
    std::optional<std::string> TryGetValueFromFirebase(const std::string& key) const;
    std::optional<FirebaseConfigItem> GetFirebaseConfigItem() const; // the first entry that fits this player
    const std::optional<ConfigData>& LoadedConfigData() const { return loadedConfigData; }

    bool IsRemote() const { return remote->IsProvided(); } // a newer one can be downloaded
    void LoadConfig(); // nothing while one is loading, or without a network
    void ForceLoadConfig(const std::string& url);
    bool IsLoading() const { return isLoading; }

private:
    void SetTagsFromLastConfig();
    void TakeShipped();
    Task<> Load();
    void ChooseConfig();
    Routine Download(ConfigData config);
    void Apply(const std::string& text, const ConfigData& config);
    void Report(const std::string& name, const std::string& file, const std::string& error) const;
    std::string FileInForce() const;

    IFirstLaunchDayTimeProvider& player;
    Held<ITagConfigChecker> checker;
    Held<RemoteConfig> remote;
    std::function<bool()> canLoad;
    std::function<void(std::function<Routine()>)> addNetworkRequest;

    boost::json::object tags;
    std::optional<ConfigData> loadedConfigData;
    bool isLoading = false, isActivated = false;
};

}
