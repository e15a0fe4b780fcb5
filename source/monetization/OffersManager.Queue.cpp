/*
 * Plays offers one at a time and reports how each ended. Begin stores the first offer with its
 * queue and starts Play, a coroutine that shows an offer, waits for its answer and then either
 * takes the next one or ends the queue. The window and its actions report through OnProcessed,
 * which fills the shared answer that ShowOfferUI waits for. Listeners hear of results through
 * RaiseFinished, and the game clock may stand still meanwhile.
 */
#include "analytics/Analytic.h"
#include "content/DownloadManager.h"
#include "content/LoadAssetBundlesAction.h"
#include "core/AudioManager.h"
#include "core/Logger.h"
#include "engine/Clocks.h"
#include "engine/World.h"
#include "model/Player.h"
#include "monetization/AdProvider.h"
#include "monetization/GameLogicAdapter.h"
#include "monetization/OfferPopup.h"
#include "monetization/OffersManager.h"
#include "monetization/PurchaseSuccessfulPopup.h"
#include "ui/LoadingScreen.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

// Offers on the screen, one after the other, each until its first answer.
namespace bingo {

namespace {

// References to packs are taken and given back under this one key, so both sides must use the
// same.
constexpr auto DownloadKey = "Offers";
constexpr auto OffersProviderGroup = "OFFERS_PROVIDER";

// After an advertisement, a popup tells the player what it has brought.
bool IsConfirmed(const OfferItem& offer, const OfferActionEventArgs& result)
{
    return result.Successful() && !result.AdType.empty() && !result.Reward.empty() && offer.Data.confirm_popup;
}

// A failure is reported, but stops neither the next offer nor those who wait.
template<class Step> void Guard(const Step& step)
{
    try { step(); }
    catch(...) { Analytic::ReportError("offer_error_step", "an offer's step has failed:", OffersProviderGroup); }
}

bool IsLoading()
{
    auto loading = LoadingScreen::Instance();
    return loading && loading->IsShowing();
}

}

// ---- The queue

void OffersManager::Begin(OfferItem offer, OffersProvider::Queue others)
{
    currentOffer = std::move(offer);
    currentOffersQueue = std::move(others);
    // Play reads currentOffer, so the fields are set first. It runs on by itself, and the outcome
    // arrives through OfferFinished.
    Play().Forget();
}

bool OffersManager::SelectNextOffer()
{
    if(currentOffersQueue.empty()) {
        // When this returns false, the queue has been closed and currentOffer is empty, so the
        // caller must not touch the offer again.
        EndQueue();
        return false;
    }
    currentOffer = std::move(currentOffersQueue.front());
    currentOffersQueue.pop_front();
    return true;
}

void OffersManager::EndQueue()
{
    currentOffersQueue.clear();
    currentOffer.reset();
    actionsFactory.RewardContext = {}; // it belonged to the place
    actionsFactory.InterstitialInSeparateScene = false;
    AudioManager::ResumeSound();
    UnblockInput();
    TryToShowTimerIcon();
}

void OffersManager::RaiseFinished(const OfferActionEventArgs& result, bool restores)
{
    // The context is taken out before it is restored, so one advertisement context is restored at
    // most once.
    if(auto context = restores ? std::exchange(currentAdContext, {}) : nullptr) Guard([&] { context->Restore(); });
    // Stored before the event is raised, because ShowOfferAsync reads it as soon as it wakes.
    lastFinishOfferEventArgs = {currentLocation, result.Successful(), result.Reward};
    OfferFinished.RaiseGuarded([](const std::exception_ptr& failure) { Guard([&] { std::rethrow_exception(failure); }); }, lastFinishOfferEventArgs);
}

Task<std::optional<OfferActionEventArgs>> OffersManager::Answer(Task<std::optional<OfferActionEventArgs>> showing)
{
    // Any failure but a cancellation becomes no answer, which lets Play go on with the next offer.
    // The report needs currentOffer, so the queue may end only after this.
    try { co_return co_await showing; }
    catch(const Cancelled&) { throw; } // the game ends
    catch(...) {
        Analytic::ReportError("offer_error_" + EnumName(currentLocation), "the offer " + currentOffer->Id + " can't be shown:", OffersProviderGroup);
    }
    co_return std::nullopt;
}

Task<> OffersManager::Play()
{
    co_await NextFrame(); // the caller returns first
    if(IsLoading()) co_await Until([] { return !IsLoading(); });
    for(bool goesOn = true; goesOn;) {
        auto offer = *currentOffer;
        auto result = co_await Answer(ShowOffer(offer));
        if(!result) {
            // An offer that couldn't be shown is passed over without an event, unless it was the
            // last.
            goesOn = SelectNextOffer();
            if(!goesOn) RaiseFinished({}, true); // nobody is left waiting
            continue;
        }
        CheckCurrentTimeOfferClosing(offer, *result);
        // Skipping an advertisement ends the queue just as a success does; any other failure moves
        // on to the next offer.
        if(!result->Successful() && !result->UserSkipAd) {
            // The next offer is chosen before the event is raised, so that a listener can tell
            // from IsOfferShowing whether another attempt follows. The context is restored when
            // the queue is over or when the failed offer had an advertisement.
            goesOn = SelectNextOffer();
            RaiseFinished(*result, !goesOn || !result->AdType.empty());
            continue;
        }
        goesOn = false;
        if(IsConfirmed(offer, *result)) {
            // The actions of the confirming popup are made by this factory, so the reward must be
            // there before the popup opens. Its own answer is ignored.
            actionsFactory.Reward = result->Reward;
            co_await Answer(ShowOfferUI(*offer.Data.confirm_popup, true));
        }
        // The queue ends before the event, so a listener may enter a new place from its handler.
        EndQueue();
        RaiseFinished(*result, true);
        // The bonus is taken out only after the event, because WaitOffersAsync, woken by it, looks
        // at bonus to learn that a window of thanks will follow.
        if(auto drawn = std::exchange(bonus, nullptr))
            thanks = ShowPurchasePopup("PurchaseSuccessful", result->Reward, result->Context, std::move(*drawn));
    }
}

// ---- One offer

Task<std::optional<OfferActionEventArgs>> OffersManager::ShowOffer(OfferItem offer)
{
    auto popup = offer.CurrentUIData();
    if(!popup) co_return std::nullopt;
    // Kept from before the offer, since OnOfferDisplay records it only after the answer, when the
    // balance may have changed.
    gameBalance = GameLogicAdapter::GameBalance();
    auto [ad, placement] = TryGetAdProvider(offer.Data.ad_data);
    actionsFactory.OfferName = offer.Id;
    actionsFactory.AdProvider = ad;
    actionsFactory.AdPlacement = placement;
    actionsFactory.SetProducts(offer.Products, offer.ProductExpirationTime);
    // Offers other than advertisements stop the game without a time limit. An advertisement in the
    // same scene stops it for at most blockInputAdTimeOut seconds, and Update then lets go.
    // Without a provider, or with a separate scene, the game isn't held.
    if(offer.CategoryType != OfferCategory::Ad) BlockInput({});
    else if(ad && !actionsFactory.InterstitialInSeparateScene) BlockInput(blockInputAdTimeOut);
    else UnblockInput();
    co_return co_await ShowOfferUI(*popup, false);
}

Task<std::optional<OfferActionEventArgs>> OffersManager::ShowOfferUI(OfferUIData popup, bool isConfirming)
{
    Mould mould;
    bool hasView = popup.prefabData && !popup.prefabData->prefabName.empty();
    // Without a mould, FindTemplate has already given back its reference to the pack, so nothing
    // is left to clean up.
    if(hasView && !(mould = co_await FindTemplate(*popup.prefabData))) co_return std::nullopt;

    // Cleared before the new actions exist, so an answer to the previous popup can't end this one.
    answer = {};
    Shown shown;
    // A coroutine can't await inside a catch block, so the failure is kept until the window and
    // the pack are released, and is thrown again after that.
    std::exception_ptr failure;
    try {
        ShowPopup(shown, popup, mould);
        // Shown only after ShowPopup has linked Processed, so an action that answers at once is
        // still heard.
        for(auto& action : actions) action->Show();
        if(!isConfirming && currentOffer->Data.time > 0 && shown.popup) shown.popup->StartCountdown(StartTimeOffer(*currentOffer));
        if(actions.empty() && !shown.popup) answer.Set(OfferActionEventArgs()); // else there would never be an answer
    }
    catch(...) { failure = std::current_exception(); }
    if(!failure) {
        auto result = co_await answer.Answer();
        if(!isConfirming) Guard([&] { OnOfferDisplay(result); }); // saved together with the reward
    }
    co_await DestroyOffer(shown);
    // The window is made from the pack, so the pack is released only after the window has gone.
    if(hasView && !popup.prefabData->assetBundleUrl.empty())
        DownloadManager::Instance()->RemoveReferenceFromAssetBundle(popup.prefabData->assetBundleUrl, DownloadKey);
    if(failure) std::rethrow_exception(failure);
    co_return answer.Answer().Result();
}

Task<Mould> OffersManager::FindTemplate(PrefabData view)
{
    // A local popup needs no reference. For a pack, a returned mould leaves one reference with the
    // caller, who must give it back, while a failure gives it back here.
    if(view.assetBundleUrl.empty()) {
        auto found = TryGetLocalPopup(view.prefabName);
        if(!found) Logger::LogErrorFormat("Failed to find local popup {0}", OffersProviderGroup, {view.prefabName});
        co_return found ? *found : Mould();
    }
    auto loading = New<CheckAssetBundleAction>(view.assetBundleUrl, DownloadKey);
    loading->Execute();
    if(!loading->Finished()) co_await Until([loading] { return loading->Finished(); });
    Mould mould;
    if(loading->Error().empty()) mould = DownloadManager::Instance()->LoadAssetFromAssetBundle(view.prefabName, view.assetBundleUrl);
    else Logger::LogError("Failed to load offer " + view.assetBundleUrl + " with error " + loading->Error(), OffersProviderGroup);
    if(!mould) DownloadManager::Instance()->RemoveReferenceFromAssetBundle(view.assetBundleUrl, DownloadKey);
    co_return mould;
}

void OffersManager::ShowPopup(Shown& shown, const OfferUIData& popup, const Mould& mould)
{
    // Results go into shown step by step, so that after an exception halfway DestroyOffer still
    // finds what was made. Without a mould, a plain object carries the actions.
    if(mould) {
        shown.popup = PopupsManager::Instance()->OpenTemplate<OfferPopup>(mould, PopupMode::Default,
            [&](OfferPopup& made) { made.Initialize(popup); });
        shown.popup->Hidden.Add(this, &OffersManager::OnPopupHidden);
        shown.popup->TimeIsUp.Add(this, &OffersManager::OnTimeIsUp);
        shown.view = &shown.popup->Owner();
    } else shown.view = world.Create("offer", &Owner());
    actions = actionsFactory.CreateActions(shown.view, popup);
    for(auto& action : actions) action->Processed.Add(this, &OffersManager::OnProcessed);
}

// What comes on top of a purchase is drawn and saved with it, however long the window takes to go.
void OffersManager::OnProcessed(const OfferActionEventArgs& result)
{
    // Only the first answer counts; a second action or a late time-out changes nothing.
    if(answer.IsDone()) return;
    try {
        if(result.Successful() && currentOffer->Data.purchase_successful_popup && !IsConfirmed(*currentOffer, result))
            bonus = std::make_shared<PurchaseBonus>(result.Reward, result.Product.value_or(OfferProduct()).Price);
    }
    catch(...) { Analytic::ReportError("error_purchase_popup", "Error showing purchase success popup:", OffersProviderGroup); }
    // Set even if drawing the bonus has failed, so the purchase itself still gets its answer.
    answer.Set(result);
}

void OffersManager::OnTimeIsUp()
{
    // Goes over a copy, because a time-out can give the answer, after which DestroyOffer empties
    // actions.
    for(auto& action : std::vector(actions)) if(action) action->TimeOut();
}

Task<> OffersManager::DestroyOffer(Shown shown)
{
    // The actions go first, so that nothing can be taken twice while the window closes.
    for(auto& action : std::exchange(actions, {})) if(action) action->DestroyComponent();
    if(!shown.popup) {
        if(shown.view) shown.view->Destroy();
        co_return;
    }
    if(!shown.popup->IsShowing()) co_return; // the player has closed it himself
    // The wait is set up before hiding starts, so the event isn't missed if the window hides at
    // once.
    auto hidden = WaitHiddenEventAsync(Held<OfferPopup>(shown.popup));
    shown.popup->HideInternal(true);
    try { co_await hidden; }
    catch(const Cancelled&) {} // it went with its scene
}

void OffersManager::OnOfferDisplay(const OfferActionEventArgs& result)
{
    auto& offer = *currentOffer;
    // The product named by the action comes first, then the only one on offer. With two products
    // and none named it stays null, and the event carries the advertisement fields instead.
    auto product = result.Product ? &*result.Product : offer.Products.size() == 1 ? &offer.Products[0] : nullptr;
    provider->OnOfferDisplay(offer, currentLocation, product, gameBalance, result.UserAction, result.Converted);

    EventParameters parameters{{"item_id", offer.Id}, {"sequence", offer.Sequence}, {"item_category", offer.Category},
        {"location", EnumName(currentLocation)}, {"user_action", result.UserAction}, {"converted", result.Converted}};
    if(product) {
        parameters["product"] = product->Price;
        if(!product->State.empty()) parameters["state"] = product->State;
        if(!product->Layout.empty()) parameters["layout"] = product->Layout;
    } else {
        parameters["ad_provider"] = result.AdProvider;
        parameters["ad_placement"] = result.AdPlacement;
        parameters["ad_type"] = result.AdType;
        parameters["ad_response_id"] = result.AdResponseId;
    }
    Analytic::SendEvent("present_offer", parameters);
}

// ---- The game stands still

void OffersManager::BlockInput(std::optional<double> seconds)
{
    isBlocked = true;
    // Without seconds the block lasts until UnblockInput is called.
    blockInputTime = seconds;
    clocks.SetScale(0);
    if(waitIcon) waitIcon->SetActive(true);
}

void OffersManager::UnblockInput()
{
    // Does nothing unless BlockInput came before, so the clock's scale isn't reset for somebody
    // else.
    if(!std::exchange(isBlocked, false)) return;
    blockInputTime.reset();
    clocks.SetScale(1);
    if(waitIcon) waitIcon->SetActive(false);
}

void OffersManager::OnPopupShown(PopupController*)
{
    if(waitIcon) waitIcon->SetActive(false); // there is something to see, and to touch
}

void OffersManager::OnDestroyed()
{
    // Ends a wait in ShowOfferUI, so that Play isn't left suspended on a manager that is going
    // away.
    answer.Cancel();
    Singleton::OnDestroyed();
}

void OffersManager::Update()
{
    // Counts unscaled time, as the scale is 0 during a block. A limit of 5 seconds at 0.02 a frame
    // lasts about 250 frames.
    if(blockInputTime && (*blockInputTime -= clocks.UnscaledDelta()) <= 0) UnblockInput();
}

}
