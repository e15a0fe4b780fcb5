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

// All offers and advertisements come from here. A screen names its place, and the configuration says which offers there are for
// this player now. They are shown one after the other, until he takes one. In the disabled mode there are none.
class OffersManager : public Singleton<OffersManager>, public IOffersChecker {
public:
    void Initialize(OffersMode mode, const ITagConfigProvider& tags);
    // Called once.
    void InitializeAdProviders(Held<Advertising> service, Ref<ResourcesQueue> adQueue, Ref<AnrManager> anrManager, const PrivacyData& privacyData);
    void SetTags(const ITagConfigProvider& tags); // with each new configuration
    Event<> Initialized;
    OffersMode Mode() const { return mode; }

    // ---- A place. CanShowOffer chooses at random and may change the prices. So it isn't for every frame, and the offer that is
    // shown later can be another one.
    bool BlockOffers = false; // during a tutorial
    virtual bool CanShowOffer(ScenarioLocation location) const;
    bool CanShowOffer(ScenarioLocation location, OfferItem& first) const;

    // These show the offers of a place, if there are any. While an offer is on the screen they start nothing, and drop the offers
    // that wait behind it. The context is the reward of a video that has none of its own.
    bool EnterToOfferLocation(ScenarioLocation location, const RewardDictionary& rewardContext = {});
    bool EnterToOfferLocationInSeparateScene(ScenarioLocation location, Held<IAdContext> adContext, const RewardDictionary& rewardContext = {});
    virtual Task<bool> ShowOfferAsync(ScenarioLocation location); // true: one of the offers there was successful

    bool IsOfferShowing() const { return currentOffer || !currentOffersQueue.empty(); }
    // Ends when no offer shows any more and the player was thanked. False: there was none.
    Task<bool> WaitOffersAsync(CancelToken token = {});
    // Raised for each offer, never inside the call that began it. The next offer may be there already.
    Event<const OfferFinishedEventArgs&> OfferFinished;

    bool IsOfferValidToShow(const OfferItem& offer) const override;
    bool IsSubscription(const std::string& productId) const override;

    // ---- All there is. None in the disabled mode.
    const bingo::OffersConfig* OffersConfig() const { return provider ? &provider->OffersConfig() : nullptr; }
    std::string GetCurrentSmartOffersLayout() const { return provider ? provider->GetCurrentSmartOffersLayout() : ""; }
    Event<> SmartOfferStateChanged; // the player has another layout, or other prices
    bool KnowsLocalPopups() const { return !localPopups.empty(); }
    const Mould* TryGetLocalPopup(const std::string& name) const; // of those that ship with the game
    ActionsFactory CreateActionsFactory(PurchaseSource source) const; // for offers, and for each shop

    // ---- The database of offers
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
    // None if the offer can't be shown.
    Task<std::optional<OfferActionEventArgs>> Answer(Task<std::optional<OfferActionEventArgs>> showing);
    Task<std::optional<OfferActionEventArgs>> ShowOffer(OfferItem offer);
    Task<std::optional<OfferActionEventArgs>> ShowOfferUI(OfferUIData popup, bool isConfirming);
    Task<Mould> FindTemplate(PrefabData view);
    void ShowPopup(Shown& shown, const OfferUIData& popup, const Mould& mould);
    Task<> DestroyOffer(Shown shown);
    void OnProcessed(const OfferActionEventArgs& result);
    void OnPopupHidden(PopupController*) { answer.Set(OfferActionEventArgs()); } // closed without an answer
    void OnTimeIsUp();
    void OnOfferDisplay(const OfferActionEventArgs& result);
    bool SelectNextOffer();
    void EndQueue();
    void RaiseFinished(const OfferActionEventArgs& result, bool restores);

    // ---- While an offer plays, the game stands still
    void BlockInput(std::optional<double> seconds);
    void UnblockInput();
    void OnPopupShown(PopupController*);

    // ---- An offer that runs for a time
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
    std::optional<std::pair<double, std::string>> adBlock; // the time of the beginning, and the reason
    double minInterstitialMinutes = 0;

    ActionsFactory actionsFactory{PurchaseSource::Offer};
    ScenarioLocation currentLocation = {};
    OffersProvider::Queue currentOffersQueue; // after the one on the screen
    std::optional<OfferItem> currentOffer;
    Held<IAdContext> currentAdContext;
    OfferFinishedEventArgs lastFinishOfferEventArgs;
    Completion<OfferActionEventArgs> answer;
    std::vector<Ref<OfferPopupAction>> actions;
    std::shared_ptr<PurchaseBonus> bonus; // null unless the player is thanked for a purchase
    Ref<PopupController> thanks;
    std::int64_t gameBalance = 0; // when the offer came up
    std::optional<TimeOffer> currentTimeOffer;

    double blockInputAdTimeOut = 5;
    bool isBlocked = false;
    std::optional<double> blockInputTime; // seconds left

    BOOST_DESCRIBE_CLASS(OffersManager, (Component), (), (), (localPopups, timerIcon, waitIcon))
};

}
