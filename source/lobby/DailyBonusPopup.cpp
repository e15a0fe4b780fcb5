/*
 * Shows the gift of the day inside its week, pays it on a tap and pays it a second time after an
 * advertisement. Initialize fixes the day and its reward, and the later steps use these stored
 * values. OnCollectClick pays first and then lets ShowReward swap the week for the opened gift;
 * CollectX2 works only after that. The ways out meet in Close, which sends the closing report
 * once. Flags for collecting, watching and closing guard these steps against repeated taps.
 */
#include "lobby/DailyBonusPopup.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "collections/BingoAlbumManager.h"
#include "content/PopupFromPack.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "lobby/BonusWheelPopup.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/OffersManager.h"
#include "system/NotificationsPermissionConsentManager.h"
#include "ui/PopupsManager.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(DayView);
REGISTER(DailyBonusPopupController);
REGISTER(DailyBonusNotificationPopupController);

using DailyBonusMilestones::Milestones;

namespace {
constexpr int DaysInWeek = 7;
constexpr std::array Chests{"chest_1", "chest_2", "chest_2", "chest_3"}; // for the milestones
const DailyBonusConfig& Config() { return GameContext::BingoConfig->DailyBonusConfig; }
}

Ref<DailyBonusPopupController> ShowDailyBonusPopup(const std::string& source, const Mould& loaded)
{
    return PopupsManager::Instance()->Open<DailyBonusPopupController>("DailyBonus", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(source); }, loaded);
}

Ref<AnimatedPopupController> ShowDailyBonusInfoPopup(const Mould& loaded)
{
    return PopupsManager::Instance()->Open<AnimatedPopupController>("DailyBonusInfo", PopupMode::Default, {}, loaded);
}

Task<> ShowDailyBonusInfo(CancelToken token)
{
    try { co_await FromPack("DailyBonusInfo", Config().Bundle.Url, &ShowDailyBonusInfoPopup, token); }
    catch(const Cancelled&) {}
    catch(...) { Analytic::ReportError("error_daily_bonus_info", "Error showing daily bonus info:", "DAILY_BONUS"); }
}

// ---- The week

void DayView::Initialize(int day, Mode mode, const RewardItems& reward)
{
    dayLabel->SetText(fmt::format("Day {}", day));
    checkMark->SetActive(mode == Mode::Past);
    Get<Sprite>()->SetPicture(mode == Mode::Past ? "day_taken" : mode == Mode::Current ? "day_today" : "day_coming");
    if(amount) amount->SetText(GetBelow<RewardIcons>()->EnableIcon(reward));
    if(icon) icon->SetAlpha(mode == Mode::Past ? 0.5f : 1);
    // Day 14 gives 13 / 7 = 1, the second chest. The day must lie between 1 and 28, since there
    // are four chests.
    if(chest) chest->SetPicture(Chests[std::size_t((day - 1) / DaysInWeek)]);
    if(parts) parts->Initialize(reward);
}

void DailyBonusPopupController::Initialize(const std::string& newSource)
{
    source = newSource;
    dayIndex = Player::Instance()->DailyBonus().GetCurrentDayIndex();
    // A copy, so the amount that is paid and doubled later is the one shown now.
    reward = Config().DailyBonuses.at(std::size_t(dayIndex - 1));
    // Counts the days of the whole weeks before today and adds one: day 10 gives 9 / 7 * 7 + 1 =
    // 8, and day 7 still gives 1.
    int firstDay = (dayIndex - 1) / DaysInWeek * DaysInWeek + 1;
    for(auto& shown : days->Children()) {
        int day = firstDay + shown->Index();
        auto mode = day < dayIndex ? DayView::Mode::Past : day == dayIndex ? DayView::Mode::Current : DayView::Mode::Future;
        shown->Get<DayView>()->Initialize(day, mode, Config().DailyBonuses.at(std::size_t(day - 1)));
    }
    ShowGrandBonus();
    AudioManager::PlayVoice("DailyBonus");
    Analytic::SendEvent("daily_bonus_open", {{"source", source}, {"day", dayIndex}});
}

// Shows the progress of the cycle. A milestone that is reached today is already checked.
void DailyBonusPopupController::ShowGrandBonus()
{
    for(auto& shown : milestones->Children()) {
        bool isReached = Milestones[std::size_t(shown->Index())] <= dayIndex;
        shown->Find("checkMark")->SetActive(isReached);
        shown->Find("prizeIcon")->SetActive(!isReached);
    }
    // Runs from 0 on day 1 to 1 on day 28; day 14 gives 13 / 27, about 0.48.
    progressBar->SetValue(float(dayIndex - 1) / float(Milestones.back() - 1));
    int left = Milestones.back() - dayIndex;
    daysLeft->SetText(left == 0 ? "The great day!" : left == 1 ? "One day to the golden chest" : fmt::format("{} days to the golden chest", left));
}

// ---- Today's

void DailyBonusPopupController::OnCollectClick()
{
    // isClosed comes first, so a tap during the closing doesn't mark the gift as collected. The
    // exchange then lets a single tap through.
    if(isClosed || std::exchange(rewardWasCollected, true)) return;
    auto player = Player::Instance();
    player->DailyBonus().CollectDailyBonusReward();
    player->AddReward(reward, false, TransactionContext::DailyBonus);
    auto& packs = Config().DailyBonusStickerPackByDay;
    // The sticker pack depends on the day of the week, not on the day of the cycle. If the list is
    // too short, the gift stays paid, stickerPack stays empty and an error is reported.
    if(auto day = std::size_t(DateTime::Now().Weekday()); day < packs.size())
        stickerPack = BingoAlbumManager::Instance()->GiveStickerPack(packs[day], "DailyBonus");
    else Analytic::ReportError("error_daily_bonus_show", "Error showing daily bonus: there is no sticker pack for each day of the week",
        "DAILY_BONUS");
    ShowReward();
}

void DailyBonusPopupController::ShowReward()
{
    bool hasAds = OffersManager::Instance()->CanShowOffer(ScenarioLocation::DailyBonusCollectX2);
    buttonsWithAds->SetActive(hasAds);
    buttonWithoutAds->SetActive(!hasAds);
    week->SetActive(false);
    gift->SetActive(true);
    bool isGreatDay = std::ranges::find(Milestones, dayIndex) != Milestones.end();
    // The division works for milestones only: 7 gives chest 0 and 28 gives chest 3, while day 3
    // would give -1. The test before it keeps other days away.
    openGift->SetPicture(isGreatDay ? std::string(Chests[std::size_t(dayIndex / DaysInWeek - 1)]) + "_open" : "gift_open");
    rewardView->Initialize(reward);
    gift->SetScale(0.5f);
    ScaleTween::Begin(*gift, 0.4f, {1, 1, 1})->SetEase(Ease::Back);
    AudioManager::PlaySound(isGreatDay ? "ChestOpen" : "GiftOpen");
}

// If the player hasn't watched the advertisement to its end, he can try again.
Task<> DailyBonusPopupController::CollectX2()
{
    // isWatching is raised last, so a refused tap doesn't leave it set and block Close.
    if(!rewardWasCollected || x2RewardWasCollected || isClosed || std::exchange(isWatching, true)) co_return;
    x2RewardWasClicked = true;
    // A cancelled offer counts as not watched. If the popup itself is gone, the catch throws on,
    // so that the lines below don't touch its members.
    try { x2RewardWasCollected = co_await Under(DestroyToken(), OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::DailyBonusCollectX2)); }
    catch(const Cancelled&) { DestroyToken().ThrowIfCancelled(); }
    catch(...) { Analytic::ReportError("error_daily_bonus_x2", "Error doubling the day's gift:", "DAILY_BONUS"); }
    isWatching = false;
    if(!x2RewardWasCollected) co_return;
    // The plain reward again: together with the first payment this makes the double.
    Player::Instance()->AddReward(reward, false, TransactionContext::DailyBonusCollectX2);
    Close("collectX2");
}

void DailyBonusPopupController::Close(const char* button)
{
    if(isWatching || std::exchange(isClosed, true)) return;
    boost::json::object event{{"source", source}, {"day", dayIndex}, {"ad_reward", x2RewardWasCollected},
        {"button_clicked", x2RewardWasClicked ? "collectX2" : button}};
    AddAmounts(event, x2RewardWasCollected ? reward.Multiply(2) : reward);
    Analytic::SendEvent("daily_bonus_closed", event);
    HideInternal(true);
}

void DailyBonusPopupController::OnInfoClick() { ShowDailyBonusInfo(DestroyToken()).Forget(); }

std::string NextGiftInWords()
{
    auto& bonus = Player::Instance()->DailyBonus();
    auto& gifts = Config().DailyBonuses;
    // The list starts at 0, so a LastDayIndex of 9 picks the gift of day 10. With 28 gifts, 28
    // wraps round to the first one. The list must not be empty.
    auto words = RewardUtility::InWords(gifts[std::size_t(bonus.LastDayIndex) % gifts.size()]);
    return words.empty() ? "" : fmt::format("{} gift: {}.", bonus.IsGiftReady() ? "Today's" : "Tomorrow's", words);
}

// ---- The device's settings

Ref<DailyBonusNotificationPopupController> ShowDailyBonusNotificationPopup(const Mould& loaded)
{
    return PopupsManager::Instance()->Open<DailyBonusNotificationPopupController>("DailyBonusNotification", PopupMode::Default, {}, loaded);
}

void DailyBonusNotificationPopupController::OnNotificationsOnClick() { NotificationsPermissionConsentManager::OpenNotificationSettings(); }

}
