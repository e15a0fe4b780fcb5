#pragma once
#include "core/SecretString.h"
#include "services/ServiceProject.h"

namespace bingo {

// The project under which the remote services know the game. Empty: the services of this machine answer, and need none.
struct FirebaseConfig {
    SecretString ApiKey, AppId;
    std::string ProjectId, SenderId, StorageBucket;

    engine::ServiceProject Reveal() const;
};
BOOST_DESCRIBE_STRUCT(FirebaseConfig, (), (ApiKey, AppId, ProjectId, SenderId, StorageBucket))

// The settings that a build ships with, from Configuration/Configuration. The only keys in them are those of
// firebaseConfig, encrypted. All others come from settings.json in the data folder or from the environment.
// A hosted service without its key is off.
struct Configuration {
    std::int64_t aiCompanionMinimumLaunchUnixTime = 1771693803; // players who began later have the companion
    bool enableServerStatistic = false;
    std::string applicationNameForDialogs;
    std::string vipClubName = "VIP Club";
    std::string applicationVersion = "1.0";
    std::string bundleIdentifier, androidBundleIdentifier; // the first is the end of some tags' names
    std::string gameFlow;                                  // the resource that lists lobbies and scenes
    std::string edition;                                   // a folder of resources/editions with its screens; empty: classic
    std::vector<std::string> localAssetBundles;
    std::string configFileName;
    FirebaseConfig firebaseConfig;
    // Taps in the settings that open the developers' panel: + and - for the speed, t for the title. Empty: nothing opens it.
    std::string debugSequence;
    std::vector<std::string> servicesOff; // by their names in the settings, unless those switch them on

    static const Configuration& Instance();
    static inline std::string CurrentEdition; // the one in use: `edition`, unless the game was started with another
    static std::string ServiceKey(const std::string& name); // NIGHT_FAIR_<NAME> in the environment; empty: that service is off
    // For a service that answers on this machine. Its key is "on" or "off".
    static bool IsServiceOn(const std::string& name);
};
BOOST_DESCRIBE_STRUCT(Configuration, (), (aiCompanionMinimumLaunchUnixTime, enableServerStatistic, applicationNameForDialogs, vipClubName,
    applicationVersion, bundleIdentifier, androidBundleIdentifier, gameFlow, edition, localAssetBundles, configFileName, firebaseConfig,
    debugSequence, servicesOff))

}
