#pragma once
#include "core/ApplicationModes.h"
#include "core/Singleton.h"
#include "engine/Template.h"
#include "monetization/ActionsFactory.h"
#include "monetization/OffersProvider.h"
#include "monetization/TimeOffer.h"

namespace engine { class Advertising; }

namespace bingo {

class AdProvider;
class AnrManager;
class OfferPopup;
class PopupController;
class PlayerFields;
class ResourcesQueue;
class TimerView;
struct PrivacyData;
struct PurchaseBonus;
struct PurchaseArgs;

// How an offer ended. Successful: the player did something, and has what was offered.
struct OfferFinishedEventArgs {
    ScenarioLocation Location = {};
    bool SuccessfulResult = false;
    RewardDictionary Reward = {};
};

// Brings the player back after an advertisement that had a scene of its own.
class IAdContext : public Object {
public:
    virtual void Restore() = 0;
};

// The one door to offers and advertisements. A screen names the place where one may come up; the configuration says what
// there is for this player now. What it has there is shown one after the other, until he takes something. In its disabled
// mode there is nothing at all.
class OffersManager : public Singleton<OffersManager>, public IOffersChecker {
public:
    void Initialize(OffersMode mode, const ITagConfigProvider& tags);
    void InitializeAdProviders(Held<Advertising> service, Ref<ResourcesQueue> adQueue, Ref<AnrManager> anrManager, const PrivacyData& privacyData); // once
    void SetTags(const ITagConfigProvider& tags); // with each new configuration
    Event<> Initialized;
    OffersMode Mode() const { return mode; }

    // ---- A place. Asking draws at random and may move the prices on: not in every frame, and what comes then can be another offer.
    bool BlockOffers = false; // nothing comes between a new player and what he is being shown
    virtual bool CanShowOffer(ScenarioLocation location) const;
    bool CanShowOffer(ScenarioLocation location, OfferItem& first) const;

    // Show what there is, and say whether there is anything. While an offer is on the screen nothing else begins, and those
    // that wait behind it are dropped. The context is the reward of a video that has none of its own.
    bool EnterToOfferLocation(ScenarioLocation location, const RewardDictionary& rewardContext = {});
    bool EnterToOfferLocationInSeparateScene(ScenarioLocation location, Held<IAdContext> adContext, const RewardDictionary& rewardContext = {});
    virtual Task<bool> ShowOfferAsync(ScenarioLocation location); // true: one of the offers there was successful

    bool IsOfferShowing() const { return currentOffer || !currentOffersQueue.empty(); }
    Task<bool> WaitOffersAsync(CancelToken token = {}); // until none shows any more, and he was thanked; false: there was none
    Event<const OfferFinishedEventArgs&> OfferFinished; // one of them; the next can be there already. Never inside the call that began it

    bool IsOfferValidToShow(const OfferItem& offer) const override;
    bool IsSubscription(const std::string& productId) const override;

    // ---- All there is. None in the disabled mode.
    const bingo::OffersConfig* OffersConfig() const { return provider ? &provider->OffersConfig() : nullptr; }
    std::string GetCurrentSmartOffersLayout() const { return provider ? provider->GetCurrentSmartOffersLayout() : ""; }
    Event<> SmartOfferStateChanged; // the player has another layout, or other prices
    bool KnowsLocalPopups() const { return !localPopups.empty(); }
    const Mould* TryGetLocalPopup(const std::string& name) const; // of those that ship
    ActionsFactory CreateActionsFactory(PurchaseSource source) const; // for offers, and for each shop

    // ---- What the store of offers knows of the player
    void SetVipStatus(int state, bool force);
    int GetDaysFromLastActivity() const { return database ? database->GetDaysFromLastActivity() : -1; } // -1: unknown
    std::optional<DatabaseStatistic> CleanUp(int minimum, int kept);
    void ForgetPlayer() { if(database) database->Forget(); }

    // ---- Advertising
    void UpdateConsent(const PrivacyData& privacyData);
    void BlockAd(bool blocked, const std::string& reason, float plannedDurationSeconds);

    // ---- For developers
    void ToDebugPriceFlow() { if(provider) provider->ForceShortDelayMode(); }
    std::vector<OfferItem> GetDebugOffers() const; // each of them, in each layout
    void ShowTestOffer(const OfferItem& offer);
    Ref<bingo::AdProvider> AdProvider() const;

protected:
    void Update() override;
    void OnDestroyed() override;

private:
    using AdChoice = std::pair<Ref<bingo::AdProvider>, std::string>; // and the placement
    bool IsPopupReady(const OfferUIData& popup) const;
    AdChoice TryGetAdProvider(const std::optional<AdData>& data) const;
    OffersProvider::Queue FindOffers(ScenarioLocation location) const;
    bool Enter(ScenarioLocation location, Held<IAdContext> adContext, const RewardDictionary& rewardContext, bool inSeparateScene);
    void UpdatePlacements();
    void ReportAdProblem();
    void OnSessionStart();
    void OnSessionEnd() { database->RecordEndSession(); }
    void OnPurchaseSucceeded(const PurchaseArgs& purchase);
    void OnPurchaseError(const std::string& productId);
    void OnPlayerChanged(const PlayerFields& fields, bool isFromOutside);

    // ---- The queue on the screen
    struct Shown { // an offer's window with its actions. Without a window they stand on an object of their own
        Ref<OfferPopup> popup;
        Ref<SceneObject> view;
    };
    void Begin(OfferItem offer, OffersProvider::Queue others);
    Task<> Play();
    Task<std::optional<OfferActionEventArgs>> Answer(Task<std::optional<OfferActionEventArgs>> showing); // none: it can't be shown
    Task<std::optional<OfferActionEventArgs>> ShowOffer(OfferItem offer);
    Task<std::optional<OfferActionEventArgs>> ShowOfferUI(OfferUIData popup, bool isConfirming);
    Task<Mould> FindTemplate(PrefabData view);
    void ShowPopup(Shown& shown, const OfferUIData& popup, const Mould& mould);
    Task<> DestroyOffer(Shown shown);
    void OnProcessed(const OfferActionEventArgs& result);
    void OnPopupHidden(PopupController*) { answer.Set(OfferActionEventArgs()); } // left without a word
    void OnTimeIsUp();
    void OnOfferDisplay(const OfferActionEventArgs& result);
    bool SelectNextOffer();
    void EndQueue();
    void RaiseFinished(const OfferActionEventArgs& result, bool restores);

    // ---- While an offer plays, the game stands still
    void BlockInput(std::optional<double> seconds);
    void UnblockInput();
    void OnPopupShown(PopupController*);

    // ---- An offer that ends
    bool HasValidTimeOffer() const { return currentTimeOffer && currentTimeOffer->IsValid(); }
    void LoadCurrentTimeOffer();
    void SaveCurrentTimeOffer() const;
    const TimeOffer& StartTimeOffer(const OfferItem& offer);
    void CheckCurrentTimeOfferClosing(const OfferItem& offer, const OfferActionEventArgs& result);
    void TryToShowTimerIcon();
    void HideTimerIcon();
    void OnTimerClick();
    void OnTimerFinished();

    std::vector<Template<>> localPopups;
    Optional<TimerView> timerIcon;
    Optional<SceneObject> waitIcon;

    OffersMode mode = OffersMode::Disabled;
    bool isInitialized = false;
    Held<Database> database;
    Held<OffersProvider> provider;
    Held<bingo::AdProvider> adProvider;
    Ref<ResourcesQueue> adQueue;
    std::optional<int> vipStatus;
    SmartOfferState smartOfferState;
    std::optional<std::pair<double, std::string>> adBlock; // since when, and why
    double minInterstitialMinutes = 0;

    ActionsFactory actionsFactory{PurchaseSource::Offer};
    ScenarioLocation currentLocation = {};
    OffersProvider::Queue currentOffersQueue; // after the one on the screen
    std::optional<OfferItem> currentOffer;
    Held<IAdContext> currentAdContext;
    OfferFinishedEventArgs lastFinishOfferEventArgs;
    Completion<OfferActionEventArgs> answer;
    std::vector<Ref<OfferPopupAction>> actions;
    std::shared_ptr<PurchaseBonus> bonus; // none: he hasn't bought anything that he is thanked for
    Ref<PopupController> thanks;
    std::int64_t gameBalance = 0; // when it came
    std::optional<TimeOffer> currentTimeOffer;

    double blockInputAdTimeOut = 5;
    bool isBlocked = false;
    std::optional<double> blockInputTime; // seconds left

    BOOST_DESCRIBE_CLASS(OffersManager, (Component), (), (), (localPopups, timerIcon, waitIcon))
};

}
