#pragma once
#include "core/RewardItems.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Sprite.h"
#include "model/StickerShop.h"
#include "ui/PopupController.h"

namespace bingo {

class RewardView;

// The great days of the cycle.
namespace DailyBonusMilestones {
inline constexpr std::array Milestones{7, 14, 21, 28};
}

// One day of the week, and what it brings. The last is larger than the others.
class DayView : public Component {
public:
    enum class Mode { Past, Current, Future };
    void Initialize(int day, Mode mode, const RewardItems& reward);

private:
    Ref<Label> dayLabel;
    Ref<SceneObject> checkMark;
    Optional<Label> amount;
    Optional<Sprite> icon, chest; // the chest is that of the week
    Optional<RewardView> parts;
    bool showsMode = true; // by its picture
    BOOST_DESCRIBE_CLASS(DayView, (Component), (), (), (dayLabel, checkMark, amount, icon, chest, parts, showsMode))
};

// A gift for every day that the player comes: a week of the cycle, how far the month is, and today's to take. That is his at
// once; for a look at a poster he gets it twice.
class DailyBonusPopupController : public AnimatedPopupController {
public:
    void Initialize(const std::string& newSource);
    void OnCollectClick();    // the gift
    void OnCollectX2Click() { CollectX2().Forget(); }
    void OnContinueClick() { Close("collect"); } // he has seen it
    void OnInfoClick();

    bool RewardWasCollected() const { return rewardWasCollected; }
    std::optional<OpenedStickerPack> TakeStickerPack() { return std::exchange(stickerPack, {}); } // came with it, and is yet to be shown

protected:
    void OnCloseClicked() override { Close("cancel"); }

private:
    void ShowGrandBonus();
    void ShowReward();
    Task<> CollectX2();
    void Close(const char* button);

    std::string source; // who has opened it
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
Task<> ShowDailyBonusInfo(CancelToken token); // from its pack

// What he gets when he comes again, in a sentence: "Tomorrow's gift: 30 chips."
std::string NextGiftInWords();

// The gifts could call him, if the device let them.
class DailyBonusNotificationPopupController : public AnimatedPopupController {
public:
    void OnNotificationsOnClick();
    BOOST_DESCRIBE_CLASS(DailyBonusNotificationPopupController, (AnimatedPopupController), (OnNotificationsOnClick), (), ())
};
Ref<DailyBonusNotificationPopupController> ShowDailyBonusNotificationPopup(const Mould& loaded = {});

}
