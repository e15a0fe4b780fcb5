#pragma once
#include "core/AssetBundleObject.h"
#include "core/RewardDictionary.h"

namespace bingo {

class ITagConfigProvider;

// An event for the analytics when the loading screen has stood so long.
struct TimeOutEvents {
    float TimeOut = 0;
    std::string EventName;
};
BOOST_DESCRIBE_STRUCT(TimeOutEvents, (), (TimeOut, EventName))

// After a long time away the player is welcomed with a gift. Times are seconds.
struct WelcomeBackSettings {
    std::int64_t TimeOutForEvents = 0, MaxNotificationTime = 0, MinInactivityTime = 0;
    std::string Message, Button, Title;
    RewardDictionary Reward;
};
BOOST_DESCRIBE_STRUCT(WelcomeBackSettings, (), (TimeOutForEvents, MaxNotificationTime, MinInactivityTime, Message, Button, Title, Reward))

// Freezes that end the advertising for a while.
struct ANRConfig {
    float AdTimeoutDays = 10;
    int ANRsToStopAdCount = 3;
    bool StopAdFeatureEnabled = true;
};
BOOST_DESCRIBE_STRUCT(ANRConfig, (), (AdTimeoutDays, ANRsToStopAdCount, StopAdFeatureEnabled))

struct AiCompanionConfig {
    std::string textModelName, ttsModelName; // without either the companion stays away
    int daubHintFeatureCooldownRounds = -1, magicBallFeatureCooldownRounds = -1; // -1: the companion's own setting
    float messageLingerSeconds = 1.25f;
};
BOOST_DESCRIBE_STRUCT(AiCompanionConfig, (), (textModelName, ttsModelName, daubHintFeatureCooldownRounds, magicBallFeatureCooldownRounds,
    messageLingerSeconds))

// A pack that the companion may bring from the shop.
struct CompanionPurchaseData {
    std::string ProductId, OfferId, AnalyticItemName;
    RewardDictionary Reward, Context;
    std::string PurchaseSource = "Offer"; // as the analytics name it
};
BOOST_DESCRIBE_STRUCT(CompanionPurchaseData, (), (ProductId, OfferId, AnalyticItemName, Reward, Context, PurchaseSource))

struct CompanionOffersConfig {
    std::vector<CompanionPurchaseData> MagicBallsOffers, DaubHintOffers, ExtraTimeOffers;
};
BOOST_DESCRIBE_STRUCT(CompanionOffersConfig, (), (MagicBallsOffers, DaubHintOffers, ExtraTimeOffers))

// The room that downloaded packs may take, in megabytes.
struct CacheSettings {
    int MaxCacheSize = 0, MinFreeDiskSpace = 0, LowDiskSpaceSize = 0, MinFreeSpaceToUnblock = 0;
};
BOOST_DESCRIBE_STRUCT(CacheSettings, (), (MaxCacheSize, MinFreeDiskSpace, LowDiskSpaceSize, MinFreeSpaceToUnblock))

// Settings of the application as a whole.
class ApplicationConfig {
public:
    void Initialize(const ITagConfigProvider& tags);
    void SetServer(const std::string& server) { AICompanionBundle.SetServer(server); }

    AiCompanionConfig AiCompanion;
    AssetBundleObject AICompanionBundle;
    bingo::CompanionOffersConfig CompanionOffersConfig;
    int BlockResourcesQueueFrames = 0;
    float LowMemoryBlockAdTime = 0;
    float PlayFabInitializationTimeOut = 20, PlayFabReloginTimeOut = 1;
    std::vector<TimeOutEvents> LoadingScreenTimeOutEvents;
    float MinimumTimeBetweenUserUpdates = 3;
    int MinimumRoundsBeforeExoticTutorial = 0;
    bingo::WelcomeBackSettings WelcomeBackSettings;
    std::string HowToPlayUrl;
    bingo::CacheSettings CacheSettings;
    ANRConfig AnrConfig;
    std::vector<std::string> LightModeCores;
    float DownloadingDataSize = 0;
    float UserInactivityTimeoutSeconds = 0;
};

}
