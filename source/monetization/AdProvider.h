#pragma once
#include "core/OfferRecords.h"
#include "core/PrivacyData.h"
#include "services/Advertising.h"

namespace bingo {

using namespace engine;

class AnrManager;
class ResourcesQueue;

// How an advertisement ended.
struct AdClosedEventArgs {
    bool WasPay = false;        // the advertiser pays for it
    bool WasTerminated = false; // it was closed early; the reward of a video isn't earned then
};

// The advertisement on the screen. It is stored in the preferences while it shows, so that one that crashed the game is
// reported at the next start.
struct AdInfo {
    std::string Provider, Placement, AdType, Adapter = {}, ResponseId = {};

    static void RecordStateBeforeAd(const AdInfo& info);
    static void RemoveLastState();
    static std::optional<AdInfo> GetLastAdInfoWithProblem(); // one that can't be read counts as none
};
BOOST_DESCRIBE_STRUCT(AdInfo, (), (Provider, Placement, AdType, Adapter, ResponseId))

// The advertisements of all placements that the configuration names. They are loaded ahead, one at a time and after all other
// loading; failed ones are tried again, after longer and longer pauses. Interstitials keep a minimum distance, and nothing shows
// while the device runs short of memory or has just been freezing.
class AdProvider : public Object {
public:
    using Kind = Advertising::Kind;
    static constexpr auto Name = "AppLovinMax"; // in the configuration and in all reports
    static std::optional<Kind> KindOf(std::string_view adType); // "Interstitial", "RewardedVideo"

    AdProvider(Held<Advertising> service, Ref<AnrManager> anrManager, Ref<ResourcesQueue> adQueue, const PrivacyData& privacyData);
    void UpdatePlacements(std::vector<PlacementData> newPlacements); // the service starts with the first ones
    void UpdateConsent(const PrivacyData& privacyData); // after a new answer, all of them are loaded again
    void SetMinInterval(double minutes) { minIntervalBetweenAdSeconds = minutes * 60; }

    // ---- Showing
    bool CanShow(Kind kind, const std::string& placement) const; // now
    Task<AdClosedEventArgs> Show(Kind kind, std::string placement); // answers in any case
    AdInfo GetAdState(const std::string& placement, const std::string& adType) const
    {
        return {.Provider = Name, .Placement = placement, .AdType = adType};
    }

    bool AdBlocked() const { return adBlocked; }
    void SetAdBlocked(bool value);
    Event<bool> AdBlockedChanged;

    // ---- For developers, without the minimum distance
    bool IsReady(Kind kind, const std::string& placement) const;
    void Check(Kind kind, const std::string& placement); // writes into StateMassage whether there is one to show
    Task<AdClosedEventArgs> ShowNow(Kind kind, std::string placement);
    void Cache(Kind kind, const std::string& placement);
    const std::vector<PlacementData>& Placements() const { return placements; }
    std::string GetPlacementState(const std::string& placement) const;
    const std::string& StateMassage() const { return stateMassage; } // what happened last
    Event<const std::string&> AdLoaded; // an attempt to load for this placement has ended

private:
    friend class AdRequest;
    Task<> Start();
    void ConfirmConsent();
    bool MayShow() const;
    void OnAdStatusChanged();
    void CacheAllAd(const std::vector<PlacementData>& all);
    Task<> Load(Kind kind, std::string placement);
    void OnLoaded(Kind kind, const std::string& placement, double seconds, const std::string& network);
    void OnLoadFailed(Kind kind, const std::string& placement, const Advertising::Failure& failure);
    Task<> Retry(Kind kind, std::string placement, double seconds, CancelToken token);
    AdClosedEventArgs Refuse(Kind kind, const std::string& placement);
    void ReportRevenue(const std::string& placement, const Advertising::Outcome& outcome) const;
    void LogMessage(std::string text) { stateMassage = std::move(text); }
    void LogErrorMessage(const std::string& text);

    Held<Advertising> service;
    Ref<AnrManager> anrManager;
    Ref<ResourcesQueue> adQueue;
    PrivacyData lastPrivacyData;
    std::vector<PlacementData> placements;
    bool isStarted = false, isInitialized = false, adBlocked = false;
    std::string stateMassage;

    // By the placement's name
    std::set<std::string> loadingAds; // queued, or on their way
    std::map<std::string, bool> loadedByName; // false: an attempt runs, or has failed
    std::map<std::string, int> retryAttempts; // failures in a row
    std::map<std::string, std::unique_ptr<CancelSource>> retries;

    double minIntervalBetweenAdSeconds = 0;
    std::optional<double> lastAdTime; // of the latest interstitial, in game time
};

}
