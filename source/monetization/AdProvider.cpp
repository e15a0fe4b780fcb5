/*
 * Loads advertisements ahead for each configured placement and shows them on request.
 * UpdatePlacements starts the service once, and from then on Cache queues an AdRequest, whose turn
 * runs Load. That ends in OnLoaded, or in OnLoadFailed, which may plan a Retry that leads back to
 * Cache. ShowNow uses up a loaded advertisement and calls Cache for the next. The steps share
 * several collections keyed by the placement's name, so a change to one of them has to keep the
 * others in line.
 */
#include "monetization/AdProvider.h"
#include "analytics/Analytic.h"
#include "analytics/AnrManager.h"
#include "analytics/BugsnagBreadcrumbReporter.h"
#include "content/RequestsQueue.h"
#include "core/AudioManager.h"
#include "core/Logger.h"
#include "core/MathUtility.h"
#include "core/PersistenceManager.h"
#include "engine/Clocks.h"
#include "engine/Json.h"

namespace bingo {

namespace {

constexpr auto AdStateKey = "AdState";
constexpr auto AdPlugins = "AD_PLUGINS";
constexpr double LoadPatienceSeconds = 60; // after that, other loading goes on without waiting for the answer
// The pause doubles with each failure up to 2^6 = 64 seconds.
constexpr int BackoffCapExponent = 6;
// Each pause is multiplied by a random factor from 0.8 to 1.2, so placements that failed together
// don't all come back at the same moment.
constexpr float BackoffJitter = 0.2f;

using Reporter = BugsnagBreadcrumbReporter;

const char* Word(AdProvider::Kind kind) { return kind == AdProvider::Kind::Rewarded ? "Rewarded" : "Interstitial"; }
Reporter::Ad AdOf(AdProvider::Kind kind, const std::string& placement) { return {placement, kind == AdProvider::Kind::Rewarded, AdProvider::Name}; }

}

// ---- The state before an advertisement

void AdInfo::RecordStateBeforeAd(const AdInfo& info)
{
    PersistenceManager::SetString(AdStateKey, ToJson(info));
    // Saved at once, since a crash during the advertisement would leave no later chance.
    PersistenceManager::Save();
}

void AdInfo::RemoveLastState()
{
    PersistenceManager::DeleteKey(AdStateKey);
    PersistenceManager::Save();
}

std::optional<AdInfo> AdInfo::GetLastAdInfoWithProblem()
{
    auto text = PersistenceManager::GetString(AdStateKey, "");
    if(text.empty()) return {};
    try { return FromJson<AdInfo>(text); }
    catch(const std::exception&) { return {}; }
}

// ---- Loading waits its turn behind the game's own

class AdRequest : public IResourceRequest {
public:
    AdRequest(Ref<AdProvider> provider, AdProvider::Kind kind, std::string placement)
        : provider(provider), kind(kind), placement(std::move(placement)), name(std::string(AdProvider::Name) + Word(kind)) {}
    const std::string& Name() const override { return name; }
    void Send() override { Run().Forget(); }

private:
    Task<> Run()
    {
        // Finished has to follow in any case, as the queue learns from it that this request is
        // over. Load helps by turning a failed attempt into a call of OnLoadFailed instead of
        // throwing it on.
        if(provider) co_await provider->Load(kind, placement);
        Finished();
    }
    Ref<AdProvider> provider;
    AdProvider::Kind kind;
    std::string placement, name;
};

std::optional<AdProvider::Kind> AdProvider::KindOf(std::string_view adType)
{
    if(adType == "RewardedVideo") return Kind::Rewarded;
    return adType == "Interstitial" ? std::optional(Kind::Interstitial) : std::nullopt;
}

AdProvider::AdProvider(Held<Advertising> service, Ref<AnrManager> anrManager, Ref<ResourcesQueue> adQueue, const PrivacyData& privacyData)
    : service(std::move(service)), anrManager(anrManager), adQueue(adQueue), lastPrivacyData(privacyData)
{
    if(anrManager) anrManager->AdStatusChanged.Add(this, &AdProvider::OnAdStatusChanged);
}

Task<> AdProvider::Start()
{
    LogMessage("AppLovinMax: Start");
    // The service gets the consent before it is initialized, so that it starts out with the
    // player's choice.
    ConfirmConsent();
    try { co_await service->Initialize(); }
    catch(const std::exception& failure) {
        Logger::LogErrorFormat("Failed to initialize ad Provider {0} error {1}", AdPlugins, {Name, failure.what()});
        isStarted = false; // the next configuration tries again
        co_return;
    }
    LogMessage("AppLovinMax: SDK Initialized");
    // This has to be set before CacheAllAd, because Cache ignores all requests until then. The
    // member placements is read only now, so a list that arrived during the initialization is the
    // one that gets loaded.
    isInitialized = true;
    CacheAllAd(placements);
}

void AdProvider::UpdatePlacements(std::vector<PlacementData> newPlacements)
{
    auto former = std::exchange(placements, std::move(newPlacements));
    if(!isInitialized) {
        // isStarted is touched only if there are placements, so an empty configuration doesn't use
        // up the single start. While the start is running, a further call just replaces the list.
        if(!placements.empty() && !std::exchange(isStarted, true)) Start().Forget();
        return;
    }
    // Gives the elements of the first list that the second lacks. If the former list was A, B and
    // the new one is B, C, then C is loaded, A is forgotten, and B keeps its state.
    auto without = [](auto all, const auto& others) {
        std::erase_if(all, [&](auto& one) { return std::ranges::find(others, one) != others.end(); });
        return all;
    };
    CacheAllAd(without(placements, former));
    for(auto& removed : without(former, placements)) {
        loadedByName.erase(removed.Name);
        retries.erase(removed.Name);
    }
}

// ---- Consent

void AdProvider::ConfirmConsent()
{
    auto& [gdpr, us] = lastPrivacyData;
    // The service is told of a consent only where the law applies to the player; otherwise its
    // setting isn't touched. The same goes for the American rule below.
    if(gdpr.GDPRApplies) {
        bool isGiven = gdpr.ApplovinConsent && gdpr.CanUseId;
        service->SetConsent(isGiven);
        LogMessage(fmt::format("AppLovinMax: GDPR Consent = {}", isGiven));
    }
    if(us.Applies) {
        service->SetDoNotSell(us.DoNotSell);
        LogMessage(fmt::format("AppLovinMax: DoNotSell = {}", us.DoNotSell));
    }
}

void AdProvider::UpdateConsent(const PrivacyData& privacyData)
{
    auto former = std::exchange(lastPrivacyData, privacyData);
    bool isCritical = former.Us.DoNotSell != privacyData.Us.DoNotSell || former.Gdpr.GDPRApplies != privacyData.Gdpr.GDPRApplies
        || former.Gdpr.ApplovinConsent != privacyData.Gdpr.ApplovinConsent;
    // Before the initialization it is enough to have stored the data, since Start confirms it by
    // itself.
    if(!isCritical || !isInitialized) return;
    ConfirmConsent();
    // Cache skips placements that are listed here. Clearing the set lets those be requested again
    // under the new consent, even if a request is already on its way.
    loadingAds.clear();
    CacheAllAd(placements);
}

// ---- Loading

bool AdProvider::MayShow() const { return !anrManager || anrManager->CanShowAd(); }
// Cache drops requests while MayShow is false, so they are made up for here once showing is
// allowed again.
void AdProvider::OnAdStatusChanged() { if(isInitialized && MayShow()) CacheAllAd(placements); }

void AdProvider::CacheAllAd(const std::vector<PlacementData>& all)
{
    for(auto& placement : all) if(auto kind = KindOf(placement.AdType)) Cache(*kind, placement.Name);
}

void AdProvider::Cache(Kind kind, const std::string& placement)
{
    if(!isInitialized || !MayShow() || placement.empty() || loadingAds.contains(placement)) return;
    // The old entry goes at once, so IsReady answers no while the request still waits in the
    // queue.
    loadedByName.erase(placement);
    retries.erase(placement);
    // Marked when queued, not when sent, so that a second call in the meantime doesn't queue the
    // placement twice.
    loadingAds.insert(placement);
    auto request = New<AdRequest>(this, kind, placement);
    if(adQueue) adQueue->AddAdRequest(request);
    else request->Send();
}

Task<> AdProvider::Load(Kind kind, std::string placement)
{
    auto start = clocks.Real();
    loadedByName[placement] = false;
    // A placement without failures has no entry yet; the lookup creates one with 0.
    Reporter::AdRequest(AdOf(kind, placement), retryAttempts[placement]);
    try {
        CancelSource end;
        auto loading = service->Load(kind, placement);
        // A result other than 0 means that the timer was first. It is thrown as a failure with
        // code 0, so it takes the same path as an error of the service.
        if(co_await WhenAny(loading, Delay(RealSeconds(LoadPatienceSeconds), end.Token()))) throw Advertising::Failure(0, "there was no answer");
        // The task has already ended here. Awaiting it gives the network's name, or throws the
        // service's failure into the handlers below.
        OnLoaded(kind, placement, clocks.Real() - start, co_await loading);
    }
    catch(const Advertising::Failure& failure) { OnLoadFailed(kind, placement, failure); }
    catch(const std::exception& failure) { OnLoadFailed(kind, placement, Advertising::Failure(0, failure.what())); }
    AdLoaded(placement);
}

void AdProvider::OnLoaded(Kind kind, const std::string& placement, double seconds, const std::string& network)
{
    LogMessage(fmt::format("AppLovinMax: {} loaded {}", Word(kind), placement));
    loadingAds.erase(placement);
    loadedByName[placement] = true;
    // A success ends the row of failures, so the next failure begins again with the shortest
    // pause.
    retryAttempts.erase(placement);
    retries.erase(placement);
    // The report takes whole milliseconds: 1.234 seconds become 1234.
    Reporter::AdLoadSuccess(AdOf(kind, placement), int(std::lrint(seconds * 1000)), network);
}

void AdProvider::OnLoadFailed(Kind kind, const std::string& placement, const Advertising::Failure& failure)
{
    LogMessage(fmt::format("AppLovinMax: {} load failed {} - {}: {}", Word(kind), placement, failure.code, failure.what()));
    loadingAds.erase(placement);
    loadedByName[placement] = false;
    // Taken before the increase below, so the first failure in a row counts as attempt 0.
    int attempt = retryAttempts[placement];
    Reporter::AdLoadFailed(AdOf(kind, placement), failure.code, failure.what(), attempt, failure.isFinal);
    // No retry is planned, but the placement has left loadingAds, so a later call of Cache can
    // still request it.
    if(failure.isFinal) return LogErrorMessage(fmt::format("AppLovinMax: {} {} terminal error {}, no retry", Word(kind), placement, failure.code));
    // Before the random factor, attempt 0 waits 1 second, attempt 3 waits 8, and attempt 6 or
    // later waits 64. With the factor, the longest pause lies between 51.2 and 76.8 seconds.
    double delay = std::exp2(std::min(attempt, BackoffCapExponent)) * MathUtility::GetRandom(1 - BackoffJitter, 1 + BackoffJitter);
    ++retryAttempts[placement];
    LogMessage(fmt::format("AppLovinMax: Retry {} {} in {:.1f}s (attempt {})", Word(kind), placement, delay, attempt + 1));
    auto& retry = retries[placement] = std::make_unique<CancelSource>();
    Retry(kind, placement, delay, retry->Token()).Forget();
}

// The placement is passed by value because this coroutine outlives the caller, whose reference
// would be gone after the pause.
Task<> AdProvider::Retry(Kind kind, std::string placement, double seconds, CancelToken token)
{
    co_await Delay(Seconds(seconds), token);
    // Cache checks everything anew. If showing is forbidden at this moment, it does nothing, and
    // OnAdStatusChanged requests the placement later.
    Cache(kind, placement);
}

// ---- Showing

bool AdProvider::IsReady(Kind kind, const std::string& placement) const
{
    auto loaded = loadedByName.find(placement);
    // Both the entry kept here and the service have to agree. A placement with no entry, for
    // instance one still queued, isn't ready.
    return !adBlocked && MayShow() && loaded != loadedByName.end() && loaded->second && service->IsReady(kind, placement);
}

void AdProvider::Check(Kind kind, const std::string& placement)
{
    LogMessage(fmt::format("AppLovinMax: has {} {}", Word(kind), IsReady(kind, placement)));
}

bool AdProvider::CanShow(Kind kind, const std::string& placement) const
{
    // Only interstitials keep the distance, and the first has none to keep. With 2 minutes and the
    // last one at 300 seconds, 419 is too early and 420 is allowed.
    bool isTooEarly = kind == Kind::Interstitial && lastAdTime && clocks.Game() - *lastAdTime < minIntervalBetweenAdSeconds;
    return !isTooEarly && IsReady(kind, placement);
}

Task<AdClosedEventArgs> AdProvider::Show(Kind kind, std::string placement)
{
    // Show is a plain function and not a coroutine, so the time is taken at the call, whenever the
    // returned task is awaited.
    if(kind == Kind::Interstitial) lastAdTime = clocks.Game(); // also if it is refused
    return ShowNow(kind, placement);
}

Task<AdClosedEventArgs> AdProvider::ShowNow(Kind kind, std::string placement)
{
    if(!IsReady(kind, placement)) co_return Refuse(kind, placement);
    AudioManager::PauseSound();
    Reporter::AdShow(AdOf(kind, placement), true, adBlocked, !adBlocked);
    // This is the answer if the service throws: a video then counts as closed early and earns
    // nothing, while an interstitial is merely unpaid.
    AdClosedEventArgs result{.WasTerminated = kind == Kind::Rewarded};
    try {
        auto outcome = co_await service->Show(kind, placement);
        result = {.WasPay = outcome.wasPaid, .WasTerminated = kind == Kind::Rewarded && !outcome.isRewardEarned};
        ReportRevenue(placement, outcome);
        LogMessage(fmt::format("AppLovinMax: {} hidden {}", Word(kind), placement));
    }
    catch(const std::exception& failure) { LogMessage(fmt::format("AppLovinMax: {} display failed {}: {}", Word(kind), placement, failure.what())); }
    // Placed after the handler, so the sound also comes back when the display has failed.
    AudioManager::ResumeSound();
    // The advertisement has been used up, so the next one is requested right away.
    Cache(kind, placement);
    Reporter::AdClosed(AdOf(kind, placement), result.WasPay, result.WasTerminated);
    co_return result;
}

AdClosedEventArgs AdProvider::Refuse(Kind kind, const std::string& placement)
{
    // The first cause that applies is named. "Unknown" is left for the rest, such as a placement
    // that hasn't loaded.
    auto reason = adBlocked ? "AdBlocked (lowMemory)" : MayShow() ? "Unknown" : "AnrBlocked";
    LogErrorMessage(fmt::format("AdProvider: {} show suppressed for {} — reason: {}", Word(kind), placement, reason));
    Reporter::AdShowBlocked(AdOf(kind, placement), reason);
    // Here an interstitial counts as terminated too, unlike after a failed display in ShowNow.
    AdClosedEventArgs result{.WasTerminated = true};
    Reporter::AdClosed(AdOf(kind, placement), result.WasPay, result.WasTerminated);
    return result;
}

void AdProvider::ReportRevenue(const std::string& placement, const Advertising::Outcome& outcome) const
{
    if(outcome.wasPaid && outcome.revenue > 0)
        Analytic::LogAdRevenue(outcome.network.empty() ? Name : outcome.network, Mediation::AppLovinMax, outcome.revenue, "USD", placement);
}

void AdProvider::SetAdBlocked(bool value)
{
    // Listeners hear only of real changes; setting the same value again raises nothing.
    if(std::exchange(adBlocked, value) != value) AdBlockedChanged(value);
}

void AdProvider::LogErrorMessage(const std::string& text)
{
    LogMessage(text);
    Logger::LogError(text, AdPlugins);
}

std::string AdProvider::GetPlacementState(const std::string& placement) const
{
    // No entry at all means that nothing has been tried since the last request or use; an entry
    // tells how the latest attempt stands.
    auto loaded = loadedByName.find(placement);
    return loaded == loadedByName.end() ? "ReadyToShow false" : fmt::format("IsLoaded {}", loaded->second ? "True" : "False");
}

}
