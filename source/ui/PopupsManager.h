#pragma once
#include "core/CardType.h"
#include "core/RewardDictionary.h"
#include "core/Singleton.h"
#include "ui/PopupController.h"
#include "ui/PopupPathProvider.h"
#include <deque>

namespace bingo {

class CameraController;
class BingoAlbumCompletedPopupController; class BingoAlbumMarketPopupController; class BingoAlbumPopupController;
class BingoAlbumStickerInfoPopupController; class BingoAlbumStickersPackPopupController; class BingoConfig; class BonusWheelPopupController;
class CardInfoPopupController; class CombinationsPopupController; class CompanionChoicePopupController;
class ConfirmGameExitPopupController; class ConsentRequiredPopupController; class CuePopupController; class DailyBonusPopupController;
class DailyTaskCompletedPopupController; class DailyTasksPopupController; class DeleteAccountPopupController; class ExoticBingoController;
class ExoticGame; class Game; class GameSpeedPopupController; class HowToPlayExoticBingoPopupController; class LetsPlayPopupController;
class MessagePopupController; class MissedYesterdayPopupController; class NewCardPowerUnlockedController; class NewLevelPopupController;
class NotEnoughDiskSpacePopupController; class NotEnoughStarsPopupController; class NotificationPopupController;
class PatternInfoPopupController; class Player; class PortalInfoPopupController; class PracticeAdvertPopupController;
class PrivacyPolicyAndTermsOfUsePopupController; class ProfilePopupController; class PurchaseSuccessfulPopupController;
class PuzzleInfoPopupController; class QuestMissionPopupController; class QuestOverController; class QuestPromoController;
class QuestRoomPopupController; class RateUsPopupController; class RewardPopupController; class RoomLoadingPopupController;
class RoundOverExtraTimePopupController; class RoundRewardsPopupController; class SelectCountryPopupController;
class SettingsPopupController; class ShopBestSellersPopupController; class SpecialBonusPopupController;
class SpecialCombinationPopupController; class SupportPopupController; class TutorialPopup; class UnlockLocationPopupController;
class UpdatePopupController; class VIPOfferPopupController; class WatchAdToPlayExoticPopupController;
class WatchVideoAdToContinuePopupController; class YouNeedMoreBingoChipsPopupController; class YouNeedMoreExtraTimePopupController;
class YouNeedMoreKeysPopupController;
struct CardInfoModel; struct CompanionChoicePlan; struct GameEvent; struct RewardItems; struct RoundRewardsData; struct StickerAlbumConfig; struct StickerConfig;
struct StickerPackResult; struct TaskInfo; struct TutorialStep;
enum class ShopTab;

// How a popup joins the screen: always a new one; the open one of the same kind again; or a new one that waits its turn in
// the queue. While the game loads, all but those on the layer "LoadingScreen" wait until it has.
enum class PopupMode { Default, Unique, WaitingInQueue };

// Opens every popup of the game, over each other or one after the other. Who wants one calls its operation here and needs
// nothing of the feature behind it.
class PopupsManager : public Singleton<PopupsManager> {
public:
    Event<PopupController*> PopupShown, PopupHidden;
    Event<> BackKeyReleased; // and no popup is there to be closed by it: the player wants to leave the place

    // Makes the popup of that name, or finds the open one of a unique kind, lets the caller set it up, and shows it. One
    // that can't be made is a line in the log, and nothing comes back.
    template<class T, class SetUp> Ref<T> Open(const std::string& popupName, PopupMode mode, const SetUp& setUp);
    template<class T, class SetUp> Ref<T> OpenTemplate(const std::string& path, PopupMode mode, const SetUp& setUp); // a failure is the caller's

    // ---- What is open
    bool HasPopup() const { return bool(GetCurrentPopup()); }
    Ref<PopupController> GetCurrentPopup() const; // the topmost
    template<class T> Ref<T> FindPopup(const std::string& path = "") const; // the lowest
    std::vector<std::string> AllPopups() const { return pathProvider.AllPaths(); }
    XPMode CurrentMode() const { return pathProvider.CurrentMode; }
    void SetCurrentMode(XPMode value) { pathProvider.CurrentMode = value; }

    // ---- Hiding. What has not been shown yet never will be.
    void HidePopup(Ref<PopupController> popup, bool animate);
    void HideAllPopups(bool animate);

    // ---- The queue. Who waits in it sleeps, and comes when the one before it has gone. While the queue is held, none
    // comes up that isn't already following another.
    void HoldPopupsQueue() { isQueueHeld = true; }
    void ReleasePopupsQueue();

    // ---- The scene behind a full-screen popup
    void RegisterCamera(CameraController* camera) { cameras.push_back(camera); }
    void UnRegisterCamera(CameraController* camera) { std::erase(cameras, camera); }
    void EnableCameras(bool isEnable);

    void OnPopupShow(PopupController* popup) { PopupShown(popup); }

    // ---- The popups. Each gives its controller, or nothing when it isn't shown: it can't be made, or now is not the time.
    // Their operations stand with the features that own them.
    // Messages
    Ref<MessagePopupController> ShowErrorMessagePopup(const std::string& message, const std::string& button, const std::string& title);
    Ref<MessagePopupController> ShowStorePurchaseErrorPopup();
    Ref<MessagePopupController> TryShowCheckInternetConnectionPopup(bool immediately);
    Ref<NotificationPopupController> ShowNotificationMessageBox(const std::string& message, const std::string& button, const std::string& title,
        const RewardDictionary& reward = {}, PopupMode mode = PopupMode::Default);
    Ref<NotificationPopupController> ShowUpdateBonusPopup(std::int64_t coins);
    Ref<MessagePopupController> ShowConfirmationPopupBig(const std::string& message, const std::string& button, const std::string& title,
        const std::string& cancelButton);
    Ref<MessagePopupController> ShowWelcomeBonusDaubHintsPopup(int daubHintsSeconds);

    // The device, the law, and help
    Ref<MessagePopupController> ShowLowDiskSpacePopup(bool immediately);
    Ref<NotEnoughDiskSpacePopupController> ShowNotEnoughDiskSpacePopup();
    Ref<UpdatePopupController> ShowUpdatePopup(std::int64_t coinsReward);
    Ref<RateUsPopupController> ShowRateUsPopup();
    Ref<SupportPopupController> ShowSupportPopup();
    Ref<ConfirmGameExitPopupController> ShowConfirmGameExitPopup(const std::string& description, const std::string& optionalTitle = "");
    Ref<GameSpeedPopupController> ShowGameSpeedPopup();
    Ref<MessagePopupController> ShowCantChangeGameSpeed();
    Ref<SettingsPopupController> ShowSettingsPopup(const std::string& wayOut = ""); // with a way out, it has a button of these words
    Ref<ConsentRequiredPopupController> ShowConsentRequiredPopup();
    Ref<MessagePopupController> ShowConsentRestartRequiredPopup();
    Ref<PrivacyPolicyAndTermsOfUsePopupController> ShowPrivacyPolicyAndTermsOfUsePopup();
    Ref<PrivacyPolicyAndTermsOfUsePopupController> ShowTermsAndPrivacyUpdatePopup();
    Ref<DeleteAccountPopupController> ShowDeleteAccountPopup();

    // The player and his friends
    Ref<ProfilePopupController> ShowProfilePopup();
    Ref<SelectCountryPopupController> ShowSelectCountryPopup(const std::string& countryCode);

    // Shop and VIP club
    Ref<ShopBestSellersPopupController> ShowShopBestSellersPopup(ShopTab tab); // the open one turns to that tab
    Ref<YouNeedMoreBingoChipsPopupController> ShowYouNeedMoreBingoChipsPopup();
    Ref<YouNeedMoreExtraTimePopupController> ShowYouNeedMoreExtraTimePopup(int rewardValue);
    Ref<YouNeedMoreKeysPopupController> ShowYouNeedMoreKeysPopup();
    Ref<PurchaseSuccessfulPopupController> ShowPurchaseSuccessfulPopup(const RewardItems& reward, const std::string& product);
    Ref<PurchaseSuccessfulPopupController> ShowPurchaseRestoredPopup(const RewardItems& reward);
    Ref<VIPOfferPopupController> ShowVIPOffer();
    Ref<PracticeAdvertPopupController> ShowPracticeAdvert();
    Ref<MessagePopupController> ShowWelcomeToVipClub(std::int64_t bonus);
    Ref<NotEnoughStarsPopupController> ShowNotEnoughStarsPopup(std::int64_t yourStars, std::int64_t neededStars);

    // A new player
    Ref<MessagePopupController> ShowTutorialStartPopup(); // Ok: he would like to be shown around
    Ref<MessagePopupController> ShowTutorialCompletePopup();
    Ref<TutorialPopup> GetTutorialPopup(const TutorialStep& step, const std::string& words, Ref<SceneObject> target, Ref<SceneObject> destination);

    // Rooms
    Ref<PortalInfoPopupController> ShowPortalInfoPopup(Ref<Game> game, PopupMode mode, int keysCountToUnlock);
    Ref<RoomLoadingPopupController> ShowRoomLoadingPopup(Ref<Game> game, PopupMode mode);
    Ref<WatchAdToPlayExoticPopupController> ShowWatchAdToPlayExotic(Ref<Game> game, PopupMode mode);
    Ref<ExoticBingoController> ShowExoticBingo();
    Ref<HowToPlayExoticBingoPopupController> ShowHowToPlayExoticBingoPopup(const ExoticGame& room, const std::string& rules);
    Ref<MessagePopupController> ShowUnlockRoomWithKeys(Ref<Game> game, int keysCountToUnlock);
    Ref<CuePopupController> ShowUnlockSuccessful(Ref<Game> game);
    Ref<UnlockLocationPopupController> ShowUnlockedLocationPopup(Ref<Game> unlockedGame, PopupMode mode);

    // Before a round
    Ref<LetsPlayPopupController> ShowLetsPlayPopup(Ref<Game> game, const BingoConfig& config);
    Ref<CardInfoPopupController> ShowCardInfoPopup(const std::vector<CardInfoModel>& models, CardType currentCardType);
    Ref<NewCardPowerUnlockedController> ShowNewCardPowerUnlocked(CardType cardType, PopupMode mode);
    Ref<PuzzleInfoPopupController> ShowPuzzleInfo(Ref<Game> game);
    Ref<PatternInfoPopupController> ShowPatternInfo(Ref<Game> game, int count, int maxCount);

    // In a round
    Ref<CuePopupController> ShowReadyPopup(float duration);
    Ref<CuePopupController> ShowGoMessagePopup(float duration);
    Ref<CuePopupController> ShowDoubleXpMessagePopup(float duration, int multiplier);
    Ref<CuePopupController> ShowDoublePayoutMessagePopup(float duration, int multiplier);
    Ref<CuePopupController> ShowCantUseBoosterPopup();
    Ref<CuePopupController> ShowExtraTimeMessage();
    Ref<CuePopupController> ShowRoundOverPopup(float duration);
    Ref<RoundOverExtraTimePopupController> ShowRoundOverExtraTimePopup();
    Ref<CombinationsPopupController> ShowCombinationsPopup();
    Ref<SpecialCombinationPopupController> ShowSpecialCombinationPopup(Ref<Game> game);
    Ref<SpecialBonusPopupController> ShowSpecialBonusPopup(const GameEvent& gameEvent, const std::vector<int>& roundProgress, PopupMode mode);
    Ref<WatchVideoAdToContinuePopupController> ShowWatchVideoAdToContinuePopup();

    // After a round
    Ref<RoundRewardsPopupController> ShowRoundRewards(const RoundRewardsData& data, PopupMode mode);
    Ref<NewLevelPopupController> ShowLevelUpPopup(const RewardItems& reward);
    Ref<RewardPopupController> ShowClaimedRewardPopup(const RewardDictionary& reward, int multiplier, PopupMode mode);
    Ref<RewardPopupController> ShowThankYouForWatchingAdPopup(const RewardDictionary& reward);
    Ref<CompanionChoicePopupController> ShowCompanionChoicePopup(const CompanionChoicePlan& plan);

    // Tasks and quests
    Ref<DailyTasksPopupController> ShowDailyTasksPopup();
    Ref<DailyTaskCompletedPopupController> ShowTaskCompletePopup(const std::vector<TaskInfo>& tasks, const RewardItems& reward);
    Ref<QuestMissionPopupController> ShowQuestMissionPopup(Ref<ExoticGame> game, const std::vector<TaskInfo>& tasks, PopupMode mode);
    Ref<QuestOverController> ShowQuestOverPopup();
    Ref<CuePopupController> ShowQuestStarMessage(); // in a round
    Ref<CuePopupController> ShowQuestAmazingCompletedPopup();
    Ref<QuestRoomPopupController> ShowQuestRoomUnlockedPopup(Ref<ExoticGame> game);
    Ref<QuestRoomPopupController> ShowQuestRoomCompletedPopup(Ref<ExoticGame> game);
    Ref<RewardPopupController> ShowQuestRewardPopup(const RewardDictionary& reward, const std::string& title);
    Ref<QuestPromoController> ShowQuestPromoPopup();

    // Stickers and daily gifts
    Ref<BingoAlbumPopupController> ShowBingoAlbumPopup(const StickerAlbumConfig& album);
    Ref<AnimatedPopupController> ShowBingoAlbumInfoPopup();
    Ref<BingoAlbumMarketPopupController> ShowBingoAlbumMarketPopup(const StickerAlbumConfig& album);
    Ref<BingoAlbumStickerInfoPopupController> ShowBingoAlbumStickerInfoPopup(const StickerConfig& sticker);
    Ref<BingoAlbumStickersPackPopupController> ShowBingoAlbumStickersPackPopup(const StickerPackResult& result, const StickerAlbumConfig& album);
    Ref<BingoAlbumCompletedPopupController> ShowBingoAlbumCompletedPopup(const std::string& title, const std::string& text, const RewardItems& reward);
    Ref<DailyBonusPopupController> ShowDailyBonusPopup();
    Ref<AnimatedPopupController> ShowDailyBonusInfoPopup();
    Ref<MissedYesterdayPopupController> ShowMissedYesterdayPopup();
    Ref<BonusWheelPopupController> ShowBonusWheelPopup();

protected:
    void UniqueAwake() override;
    void OnFirstFrame() override;

private:
    static constexpr double Never = -std::numeric_limits<double>::infinity();
    static bool IsTimeForNotice(double last); // nobody wants to read the same trouble again and again

    Ref<PopupController> Make(const std::string& path);
    void Report(const std::string& popupName);
    void OnBackKey();
    void Join(Ref<PopupController> popup, PopupMode mode);
    void ShowOnTop(Ref<PopupController> popup);
    void ShowNextWaiting();
    void OnLoadingScreenHidden();
    void OnHidden(PopupController* popup);

    Ref<SceneObject> popupsParent;
    int startPopupDepth = 100;
    PopupPathProvider pathProvider;
    std::vector<Ref<PopupController>> popupsStack;
    std::deque<Ref<PopupController>> waitingPopups;
    Ref<PopupController> shownFromQueue;
    std::vector<Ref<PopupController>> coveredPopups; // on the stack, asleep until the game has loaded
    std::vector<CameraController*> cameras;
    int lastPopupDepth = 0;
    bool isQueueHeld = false;
    double lastCheckInternetConnectionPopupTime = Never, lastCheckDiskSpacePopupTime = Never; // game time

    BOOST_DESCRIBE_CLASS(PopupsManager, (Component), (), (), (popupsParent, startPopupDepth))
};

// ---------------------------------------------------------------------------------------------

template<class T> Ref<T> PopupsManager::FindPopup(const std::string& path) const
{
    for(auto& popup : popupsStack)
        if(auto found = dynamic_cast<T*>(popup.Get()); found && (path.empty() || found->Path() == path)) return found;
    return {};
}

template<class T, class SetUp> Ref<T> PopupsManager::Open(const std::string& popupName, PopupMode mode, const SetUp& setUp)
{
    try { return OpenTemplate<T>(pathProvider.GetPath(popupName), mode, setUp); }
    catch(...) { Report(popupName); }
    return {};
}

template<class T, class SetUp> Ref<T> PopupsManager::OpenTemplate(const std::string& path, PopupMode mode, const SetUp& setUp)
{
    if(auto open = mode == PopupMode::Unique ? FindPopup<T>(path) : nullptr) {
        setUp(*open);
        return open;
    }
    auto made = Make(path);
    try {
        auto popup = As<T>(made);
        if(!popup) throw std::runtime_error("its template has another controller");
        setUp(*popup);
        Join(made, mode);
        return popup;
    }
    catch(...) {
        made->Destroy();
        throw;
    }
}

}
