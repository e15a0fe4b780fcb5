/*
 * Finds the offers for a place in the game, judges whether they can be shown now and starts them.
 * Initialize links the manager to sessions, payments, scenes, popups and the timer icon, and
 * SetTags builds the provider from the configuration; advertising joins later through
 * InitializeAdProviders. Entering a place asks the provider for a queue, fills the shared actions
 * factory and hands over to Begin. The remaining methods pass purchases, VIP status, consent and
 * advertising blocks on to the database and the advertising provider.
 */
#include "monetization/OffersManager.h"
#include "analytics/Analytic.h"
#include "analytics/BugsnagBreadcrumbReporter.h"
#include "content/DownloadManager.h"
#include "content/ScenesManager.h"
#include "core/Application.h"
#include "core/ITagConfigProvider.h"
#include "core/Logger.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Platform.h"
#include "model/Player.h"
#include "monetization/AdProvider.h"
#include "monetization/PaymentManager.h"
#include "monetization/TimerView.h"
#include "services/Store.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(OffersManager);

namespace { constexpr auto OffersManagerGroup = "OFFERS_MANAGER"; }

// ---- The start

void OffersManager::Initialize(OffersMode newMode, const ITagConfigProvider& tags)
{
    mode = newMode;
    // Nothing is linked in this mode and isInitialized isn't set here, so places offer nothing.
    if(mode == OffersMode::Disabled) return;
    // Only the full mode has a database. The session and purchase handlers use it without a check,
    // so they are linked only when it exists.
    if(mode == OffersMode::Full) database = New<Database>(*TimeManager::Instance());
    if(auto application = Application::Instance(); application && database) {
        application->SessionStart.Add(this, &OffersManager::OnSessionStart);
        application->SessionEnd.Add(this, &OffersManager::OnSessionEnd);
    }
    if(auto payment = PaymentManager::Instance(); payment && database) {
        payment->PurchaseSucceeded.Add(this, &OffersManager::OnPurchaseSucceeded);
        payment->PurchaseError.Add(this, &OffersManager::OnPurchaseError);
    }
    if(auto scenes = ScenesManager::Instance()) {
        scenes->LevelStartLoading.Add(this, &OffersManager::HideTimerIcon);
        scenes->LevelLoaded.Add(this, &OffersManager::TryToShowTimerIcon);
    }
    if(auto popups = PopupsManager::Instance()) popups->PopupShown.Add(this, &OffersManager::OnPopupShown);
    if(timerIcon) {
        timerIcon->ButtonClick.Add(this, &OffersManager::OnTimerClick);
        timerIcon->TimerFinished.Add(this, &OffersManager::OnTimerFinished);
    }
    Player::Instance()->EntitiesChanged.Add(this, &OffersManager::OnPlayerChanged);
    SetTags(tags);
    // Set after SetTags, because methods that pass this flag go on to use the provider without a
    // check.
    isInitialized = true;
    Initialized();
    LoadCurrentTimeOffer();
    ReportAdProblem();
}

void OffersManager::SetTags(const ITagConfigProvider& tags)
{
    if(mode == OffersMode::Disabled) return;
    // A later call with new tags replaces the provider but keeps the same database.
    provider = New<OffersProvider>(tags, mode, database, engine::Platform::Locale(), *this, *TimeManager::Instance(), Player::Instance());
    // The starting point for OnPlayerChanged, which reports only a state that differs from this
    // one.
    smartOfferState = Player::Instance()->Statistic().SmartOfferState;
    // A status that came before there was a provider has only been remembered. Force passes it on
    // now, although its value hasn't changed.
    if(vipStatus) SetVipStatus(*vipStatus, true);

    auto seconds = [&](const char* tag, double otherwise) { return tags.TryGetObjectByTag<double>(tag).value_or(otherwise); };
    actionsFactory.AdInterstitialTimeOutSeconds = seconds("ad_interstitial_max_duration_seconds", 120);
    actionsFactory.AdRewardedTimeOutSeconds = seconds("ad_rewarded_max_duration_seconds", 120);
    blockInputAdTimeOut = seconds("ad_block_input_timeout_seconds", 5);
    minInterstitialMinutes = seconds("min_interstitial_interval_minutes", 0);
    UpdatePlacements();
}

void OffersManager::InitializeAdProviders(Held<Advertising> service, Ref<ResourcesQueue> newAdQueue, Ref<AnrManager> anrManager,
    const PrivacyData& privacyData)
{
    // Needs Initialize first, as the placements come from the provider. Once there is an
    // advertising provider, further calls do nothing.
    if(!isInitialized || adProvider) return;
    adQueue = newAdQueue;
    adProvider = New<bingo::AdProvider>(std::move(service), anrManager, adQueue, privacyData);
    // SetTags ran before adProvider existed and could not set the placements, so they are set now.
    UpdatePlacements();
}

void OffersManager::UpdatePlacements()
{
    if(!adProvider) return;
    adProvider->SetMinInterval(minInterstitialMinutes);
    adProvider->UpdatePlacements(provider->GetAdPlacementsByProviders()[bingo::AdProvider::Name]);
}

// An advertisement on the screen when the game ended may have been what ended it.
void OffersManager::ReportAdProblem()
{
    auto info = AdInfo::GetLastAdInfoWithProblem();
    if(info) Analytic::SendEvent("ad_problem_adv", {{"provider", info->Provider}, {"placement", info->Placement}, {"ad_type", info->AdType},
        {"adapter", info->Adapter}, {"response_id", info->ResponseId}});
    // Removed whether or not there was something to report, so the same problem isn't sent again
    // at the next start.
    AdInfo::RemoveLastState();
}

void OffersManager::OnSessionStart()
{
    auto& statistic = Player::Instance()->Statistic();
    database->RecordStartSession(statistic.GetCurrentDay(), statistic.LaunchNumber);
}

// The second value tells a success, 1, from a failure, 0; both are recorded.
void OffersManager::OnPurchaseSucceeded(const PurchaseArgs& purchase) { database->RecordPurchase(purchase.ProductId, 1); }
void OffersManager::OnPurchaseError(const std::string& productId) { database->RecordPurchase(productId, 0); }

void OffersManager::OnPlayerChanged(const PlayerFields& fields, bool)
{
    if(!fields.Contains(PlayerField::Statistic)) return;
    auto& state = Player::Instance()->Statistic().SmartOfferState;
    // The exchange keeps the new state and compares the old one with it, so other changes to the
    // statistic raise nothing.
    if(std::exchange(smartOfferState, state) != state) SmartOfferStateChanged();
}

// ---- A place

bool OffersManager::CanShowOffer(ScenarioLocation location) const
{
    OfferItem first;
    return CanShowOffer(location, first);
}

bool OffersManager::CanShowOffer(ScenarioLocation location, OfferItem& first) const
{
    // Only looks: it starts nothing and leaves the running queue alone. When the answer is false,
    // first is left as it was.
    if(BlockOffers || !isInitialized || IsOfferShowing()) return false;
    auto offers = FindOffers(location);
    if(offers.empty()) return false;
    first = std::move(offers.front());
    return true;
}

OffersProvider::Queue OffersManager::FindOffers(ScenarioLocation location) const
{
    try { return provider->GetLocationScenario(location); }
    catch(...) {
        // A failed search counts as a place without offers, so the game goes on and the error is
        // only reported.
        Analytic::ReportError("offer_error_" + EnumName(location), "the offers of " + EnumName(location) + " can't be found:", OffersManagerGroup);
    }
    return {};
}

bool OffersManager::EnterToOfferLocation(ScenarioLocation location, const RewardDictionary& rewardContext)
{
    return Enter(location, {}, rewardContext, false);
}

bool OffersManager::EnterToOfferLocationInSeparateScene(ScenarioLocation location, Held<IAdContext> adContext, const RewardDictionary& rewardContext)
{
    return Enter(location, std::move(adContext), rewardContext, true);
}

bool OffersManager::Enter(ScenarioLocation location, Held<IAdContext> adContext, const RewardDictionary& rewardContext, bool inSeparateScene)
{
    // Checked on its own, so a call during a block leaves the waiting queue as it is.
    if(BlockOffers) return false;
    if(!isInitialized || IsOfferShowing()) {
        // Entering a place during an offer drops the offers still waiting, while the one on the
        // screen stays until it is answered.
        currentOffersQueue.clear();
        return false;
    }
    auto offers = FindOffers(location);
    if(offers.empty()) return false;
    // Kept only once there is an offer to show. After an earlier return of false nobody calls
    // Restore, so the caller has to carry on by himself.
    currentAdContext = std::move(adContext);
    actionsFactory.RewardContext = rewardContext;
    actionsFactory.InterstitialInSeparateScene = inSeparateScene;
    currentLocation = location;
    HideTimerIcon();
    auto first = std::move(offers.front());
    offers.pop_front();
    Begin(std::move(first), std::move(offers));
    return true;
}

// When a video can't be shown, the next one may follow at once. Watching that one earns the promised reward, too.
Task<bool> OffersManager::ShowOfferAsync(ScenarioLocation location)
{
    // Play lets a frame pass before it shows anything, so no result is missed between entering and
    // the wait below.
    if(!EnterToOfferLocation(location)) co_return false;
    auto& last = lastFinishOfferEventArgs;
    // Keeps waiting while the event belongs to another place, or while an attempt has failed and
    // another offer of this place is showing. With A and B queued, A fails, B is already current
    // when the event comes, and the wait goes on; if B succeeds, the queue is over and the result
    // is true.
    do co_await OfferFinished.Next(DestroyToken());
    while(last.Location != location || (!last.SuccessfulResult && IsOfferShowing() && currentLocation == location));
    co_return last.SuccessfulResult;
}

Task<bool> OffersManager::WaitOffersAsync(CancelToken token)
{
    // False means that there was nothing to wait for, not that an offer failed.
    if(!IsOfferShowing()) co_return false;
    while(IsOfferShowing()) co_await Under(token, OfferFinished.Next(DestroyToken()));
    if(bonus) co_await Delay(Until([this] { return !thanks; }), token); // the thanks open in this very step
    co_return true;
}

// ---- What can be shown now

bool OffersManager::IsOfferValidToShow(const OfferItem& offer) const
{
    TimeOffer own{offer};
    // An offer that can wait behind the icon is refused while a different one is still waiting
    // there. The same offer may come again, as StartTimeOffer lets its time run on.
    if(offer.Data.time > 0 && own.IsSupportTray() && HasValidTimeOffer() && currentTimeOffer->Offer.Id != offer.Id) return false;

    auto isReady = [&](auto& popup) { return IsPopupReady(popup); };
    auto popup = offer.CurrentUIData();
    // Without a chosen layout every popup must be ready; with one, only its own. If the pack of
    // "b" is missing, an offer on layout "a" still passes, but one without a layout doesn't.
    bool hasViews = offer.Layout.empty() ? std::ranges::all_of(offer.Data.ui_data, [&](auto& one) { return isReady(one.second); })
        : !popup || isReady(*popup);
    if(!hasViews || (offer.Data.confirm_popup && !isReady(*offer.Data.confirm_popup))) return false;

    switch(offer.CategoryType) {
    case OfferCategory::Monetization: return PaymentManager::Instance() && PaymentManager::Instance()->IsInitialized();
    // Asks for a placement that can show at this moment, so the same offer may be refused now and
    // accepted later.
    case OfferCategory::Ad: return bool(TryGetAdProvider(offer.Data.ad_data).first);
    case OfferCategory::Social: return true;
    }
    return false;
}

bool OffersManager::IsPopupReady(const OfferUIData& popup) const
{
    auto& view = popup.prefabData;
    // Without a view there is nothing to load, and the actions run on a plain object.
    if(!view || (view->assetBundleUrl.empty() && view->prefabName.empty())) return true;
    if(view->assetBundleUrl.empty()) return TryGetLocalPopup(view->prefabName);
    // A pack that still has to be loaded ahead makes the offer invalid, so the player isn't left
    // waiting for a download.
    return !DownloadManager::Instance()->IsNeedToPreloadAssetBundle(view->assetBundleUrl);
}

bool OffersManager::IsSubscription(const std::string& productId) const
{
    // The catalogue isn't consulted before payments are ready, so false can also mean not known
    // yet.
    if(!PaymentManager::Instance()->IsInitialized()) return false;
    auto products = CatalogueProduct::ReadAll();
    return std::ranges::any_of(products, [&](auto& product) { return product.id == productId && product.type == Store::ProductType::Subscription; });
}

OffersManager::AdChoice OffersManager::TryGetAdProvider(const std::optional<AdData>& data) const
{
    auto kind = data ? bingo::AdProvider::KindOf(data->adType) : std::nullopt;
    if(!kind || !adProvider) return {};
    // A player who has bought something never has to look at an advertisement.
    auto player = Player::Instance();
    // This applies to interstitials only; other kinds stay available to buyers and club members.
    if(*kind == bingo::AdProvider::Kind::Interstitial && (player->Statistic().PurchaseCount > 0 || player->InVIPClub())) return {};
    // Entries are tried in their configured order and the first that can show wins. If p1 isn't
    // ready and p2 is, p2 is returned; if none is, both parts stay empty.
    for(auto& entry : data->adProviders) {
        auto& placement = provider->GetPlacementByData(entry);
        if(entry.provider == bingo::AdProvider::Name && adProvider->CanShow(*kind, placement)) return {adProvider, placement};
    }
    return {};
}

const Mould* OffersManager::TryGetLocalPopup(const std::string& name) const
{
    // The result points into localPopups, so it must not be kept across a change to that list.
    // Null means that no popup has this name.
    auto found = std::find_if(localPopups.begin(), localPopups.end(), [&](auto& popup) { return popup.Object().Name() == name; });
    return found == localPopups.end() ? nullptr : &*found;
}

ActionsFactory OffersManager::CreateActionsFactory(PurchaseSource source) const
{
    // Takes over only the two time limits. Reward, products and advertisement of the running offer
    // stay with the manager's own factory.
    ActionsFactory factory(source);
    factory.AdInterstitialTimeOutSeconds = actionsFactory.AdInterstitialTimeOutSeconds;
    factory.AdRewardedTimeOutSeconds = actionsFactory.AdRewardedTimeOutSeconds;
    return factory;
}

// ---- The store of offers

void OffersManager::SetVipStatus(int state, bool force)
{
    // The state is remembered before the provider is checked, so one that comes too early isn't
    // lost: SetTags passes it on later. An unchanged state is dropped unless forced.
    if(mode == OffersMode::Disabled || (std::exchange(vipStatus, state) == state && !force)) return;
    if(!provider) Logger::LogError("Failed to SetVipStatus provider is null", OffersManagerGroup);
    else if(database) database->MarkSubscription(state);
}

std::optional<DatabaseStatistic> OffersManager::CleanUp(int minimum, int kept)
{
    // Without a database the result is none.
    return database ? database->CleanUp(minimum, kept) : std::nullopt;
}

// ---- Advertising

void OffersManager::UpdateConsent(const PrivacyData& privacyData)
{
    if(adProvider) adProvider->UpdateConsent(privacyData);
}

void OffersManager::BlockAd(bool blocked, const std::string& reason, float plannedDurationSeconds)
{
    if(!adProvider) return;
    adProvider->SetAdBlocked(blocked);
    if(adQueue) adQueue->SetIsAdBlocked(blocked);
    if(blocked) {
        // Keeps the start and the reason until the block ends. A second block replaces both, so
        // the length counts from the latest call: blocked at 10 and again at 15, then freed at 25,
        // it reports 10 seconds. Ending a block that never began reports nothing.
        adBlock = {clocks.Real(), reason.empty() ? "unknown" : reason};
        BugsnagBreadcrumbReporter::AdBlocked(adBlock->second, plannedDurationSeconds);
    } else if(auto ended = std::exchange(adBlock, {}))
        BugsnagBreadcrumbReporter::AdUnblocked(ended->second, float(clocks.Real() - ended->first));
}

// ---- For developers

Ref<bingo::AdProvider> OffersManager::AdProvider() const { return adProvider; }

std::vector<OfferItem> OffersManager::GetDebugOffers() const
{
    std::vector<OfferItem> offers;
    if(!provider) return offers;
    for(auto& [id, data] : provider->OffersConfig().Items) {
        // An offer sells if it lists products itself or if one of its popups has a Purchase
        // action; otherwise it is listed as an advertisement.
        bool sells = !data.products.empty() || std::ranges::any_of(data.ui_data, [](auto& popup) {
            return std::ranges::find(popup.second.actionsData, "Purchase", &ActionData::name) != popup.second.actionsData.end();
        });
        OfferItem offer{.Id = id, .Category = "Test", .CategoryType = sells ? OfferCategory::Monetization : OfferCategory::Ad,
            .Sequence = "Test", .Data = data};
        // A selling offer with several popups is listed once for each price state, with that
        // state's layout and products, so three states give three entries. Other offers are listed
        // once.
        if(sells && data.ui_data.size() > 1)
            for(auto& [state, price] : provider->PricePolicyConfig()) {
                offer.Layout = price.Layout;
                offer.Products = price.Products;
                // Counted from the moment the list is made, not from when the offer is shown.
                offer.ProductExpirationTime = TimeManager::UnixTime() + price.ExpirationDelay;
                offers.push_back(offer);
            }
        else {
            if(sells) offer.Products = data.products;
            offers.push_back(std::move(offer));
        }
    }
    return offers;
}

void OffersManager::ShowTestOffer(const OfferItem& offer)
{
    // Neither BlockOffers nor IsOfferValidToShow is asked, so an offer can be tried here that a
    // real place would refuse.
    if(!isInitialized || IsOfferShowing()) return;
    currentLocation = ScenarioLocation::Test;
    // The queue is empty, so a failure ends the test instead of leading to another offer.
    Begin(offer, {});
}

}
