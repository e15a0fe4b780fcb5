#pragma once
#include "core/RewardItems.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Sprite.h"
#include "model/StickerShop.h"
#include "ui/PopupController.h"

namespace bingo {

class RewardView;

// The days of the cycle with a special gift.
namespace DailyBonusMilestones {
inline constexpr std::array Milestones{7, 14, 21, 28};
}

// One day of the week with its gift. The last day is shown larger.
class DayView : public Component {
public:
    enum class Mode { Past, Current, Future };
    void Initialize(int day, Mode mode, const RewardItems& reward);

private:
    Ref<Label> dayLabel;
    Ref<SceneObject> checkMark;
    Optional<Label> amount;
    Optional<Sprite> icon, chest; // chest: for the last day of a week
    Optional<RewardView> parts;
    BOOST_DESCRIBE_CLASS(DayView, (Component), (), (), (dayLabel, checkMark, amount, icon, chest, parts))
};

// The daily gift. Shows the current week and the progress of the whole cycle. Today's gift is paid when the player
// collects it, and an advertisement doubles it.
class DailyBonusPopupController : public AnimatedPopupController {
public:
    void Initialize(const std::string& newSource);
    void OnCollectClick();
    void OnCollectX2Click() { CollectX2().Forget(); }
    void OnContinueClick() { Close("collect"); } // after the gift was collected
    void OnInfoClick();

    bool RewardWasCollected() const { return rewardWasCollected; }
    // Came with the gift; the caller shows it.
    std::optional<OpenedStickerPack> TakeStickerPack() { return std::exchange(stickerPack, {}); }

protected:
    void OnCloseClicked() override { Close("cancel"); }

private:
    void ShowGrandBonus();
    void ShowReward();
    Task<> CollectX2();
    void Close(const char* button);

    std::string source; // what has opened the popup, for reports
    int dayIndex = 0;   // 1 to 28
    RewardItems reward;
    std::optional<OpenedStickerPack> stickerPack;
    bool rewardWasCollected = false, x2RewardWasClicked = false, x2RewardWasCollected = false, isWatching = false, isClosed = false;

    Ref<SceneObject> days, milestones, gift, week, buttonsWithAds, buttonWithoutAds;
    Ref<ProgressBar> progressBar;
    Ref<Label> daysLeft;
    Ref<Sprite> openGift;
    Ref<RewardView> rewardView;
    BOOST_DESCRIBE_CLASS(DailyBonusPopupController, (AnimatedPopupController), (OnCollectClick, OnCollectX2Click, OnContinueClick, OnInfoClick), (),
        (days, milestones, gift, week, buttonsWithAds, buttonWithoutAds, progressBar, daysLeft, openGift, rewardView))
};
Ref<DailyBonusPopupController> ShowDailyBonusPopup(const std::string& source, const Mould& loaded = {});

Ref<AnimatedPopupController> ShowDailyBonusInfoPopup(const Mould& loaded = {});
Task<> ShowDailyBonusInfo(CancelToken token); // loads its pack first

// A sentence about the next gift: "Tomorrow's gift: 30 chips."
std::string NextGiftInWords();

// Asks the player to allow notifications, so that the game can remind him of his gifts.
class DailyBonusNotificationPopupController : public AnimatedPopupController {
public:
    void OnNotificationsOnClick();
    BOOST_DESCRIBE_CLASS(DailyBonusNotificationPopupController, (AnimatedPopupController), (OnNotificationsOnClick), (), ())
};
Ref<DailyBonusNotificationPopupController> ShowDailyBonusNotificationPopup(const Mould& loaded = {});

}
