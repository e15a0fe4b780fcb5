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

// The settings that a build ships with, Configuration/Configuration. Of keys only firebaseConfig's, enciphered: any other
// comes from the player's settings.json in the data folder or from the environment, and a service without one is off.
struct Configuration {
    std::int64_t aiCompanionMinimumLaunchUnixTime = 1771693803; // players from later on have the companion
    bool enableServerStatistic = false;
    std::string applicationNameForDialogs;
    std::string vipClubName = "VIP Club";
    std::string applicationVersion = "1.0";
    std::string bundleIdentifier, androidBundleIdentifier; // the first ends the names of some tags
    std::string gameFlow;                                  // the resource that lists lobbies and scenes
    std::string edition;                                   // of the screens, a folder of resources/editions; none: the classic ones
    std::vector<std::string> localAssetBundles;
    std::string configFileName;
    FirebaseConfig firebaseConfig;
    std::string debugSequence; // opens the developers' panel from the choice of speed: + and -, t is the title; empty: nothing does
    std::vector<std::string> servicesOff; // by their names in the settings, unless those switch them on

    static const Configuration& Instance();
    static inline std::string CurrentEdition; // whose screens are in use; that above, unless the start has said otherwise
    static std::string ServiceKey(const std::string& name); // NIGHT_FAIR_<NAME> in the environment; empty: that service is off
    static bool IsServiceOn(const std::string& name);       // of one that answers on this machine: "on" and "off" are its keys
};
BOOST_DESCRIBE_STRUCT(Configuration, (), (aiCompanionMinimumLaunchUnixTime, enableServerStatistic, applicationNameForDialogs, vipClubName,
    applicationVersion, bundleIdentifier, androidBundleIdentifier, gameFlow, edition, localAssetBundles, configFileName, firebaseConfig, debugSequence, servicesOff))

}
