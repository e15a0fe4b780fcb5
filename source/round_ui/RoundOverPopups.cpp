/*
 * Runs a short countdown in which the player can accept extra balls. Both the end of the countdown
 * and the close button go through OnCloseClicked, which hides the popup once. Accepting sets the
 * result before it closes the popup the same way, so any other ending leaves NoExtraTime.
 */
#include "round_ui/RoundOverPopups.h"
#include "analytics/Analytic.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/YouNeedMorePopups.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(RoundOverExtraTimePopupController);

Ref<RoundOverExtraTimePopupController> ShowRoundOverExtraTimePopup()
{
    return PopupsManager::Instance()->Open<RoundOverExtraTimePopupController>("RoundOverGetExtraTime", PopupMode::Unique, [](auto& popup) {
        popup.Initialize(*Player::Instance(), GameContext::BingoConfig->BingoGameConfig.ExtraTimeBalls);
    });
}

void RoundOverExtraTimePopupController::Initialize(const Player& player, int balls)
{
    text->SetText(fmt::format("Your cards are still open.\nHave {} more balls?", balls));
    stock->SetText(player.InVIPClub() ? "∞" : std::to_string(player.ExtraTimes()));
}

void RoundOverExtraTimePopupController::Show()
{
    AnimatedPopupController::Show();
    Analytic::SendEvent("extra_time_timer_show");
    countdown = StartRoutine(HideInTime());
}

Routine RoundOverExtraTimePopupController::HideInTime()
{
    // Rounds up to whole seconds: a duration of 2.5 counts 3, 2, 1.
    for(int left = int(std::ceil(duration)); left > 0; --left) {
        timeLeft->SetText(std::to_string(left));
        AudioManager::PlaySound(left > 1 ? "CountDown" : "CountDownLast");
        co_await Seconds(1);
    }
    OnCloseClicked();
}

void RoundOverExtraTimePopupController::OnCloseClicked()
{
    if(!std::exchange(isAnswered, true)) HideInternal(true);
}

void RoundOverExtraTimePopupController::OnAddTimeClick()
{
    if(!isAnswered && !isAtShop) AddTime().Forget();
}

Task<> RoundOverExtraTimePopupController::AddTime()
{
    // Stops the clock first, or it would close the popup while the player is in the shop.
    countdown->Stop();
    auto hasExtraTime = [] { return Player::Instance()->ExtraTimesOrVIPInfinity() > 0; };
    if(!hasExtraTime()) {
        isAtShop = true;
        co_await Closed(ShowYouNeedMoreExtraTimePopup(1), DestroyToken());
    }
    // The popup may have been closed during the wait, and its answer must not change after that.
    if(isAnswered) co_return;
    // Asks again, because the player may leave the shop without buying. The extra time isn't used
    // up here.
    if(hasExtraTime()) result = RoundOverResult::HasExtraTime;
    OnCloseClicked();
}

}
