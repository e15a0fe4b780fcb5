/*
 * Shows the current step of a room's event, with one counter for each goal, and lets the player
 * exchange a complete step for its prize. After a round, Setup shows the counters without that
 * round's gains, and Show starts CountUp to add them. A non-empty roundProgress means that this
 * counting is still due, and it blocks the exchange until CountUp clears it. CollectBonus ends in
 * ShowStep, which rebuilds the view from the player's progress.
 */
#include "round_ui/SpecialBonusPopup.h"
#include "core/AudioManager.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(SpecialBonusPopupController);

Ref<SpecialBonusPopupController> ShowSpecialBonusPopup(const GameEvent& gameEvent, const std::vector<int>& roundProgress, PopupMode mode)
{
    return PopupsManager::Instance()->Open<SpecialBonusPopupController>("SpecialBonus", mode,
        [&](auto& popup) { popup.Setup(gameEvent, roundProgress); });
}

void SpecialBonusPopupController::Setup(const GameEvent& newGameEvent, const std::vector<int>& newRoundProgress)
{
    player = Player::Instance();
    gameEvent = newGameEvent;
    roundProgress = newRoundProgress;
    if(auto room = As<ExoticGame>(GameContext::GameFlow->GetGameByName(gameEvent.GameName))) loots = room->Loots;
    title->SetText(gameEvent.Name);
    ShowStep();
}

// Shows the step as it was before the round, if the popup follows one.
void SpecialBonusPopupController::ShowStep()
{
    auto progress = player->Statistic().GetProgressForEvent(gameEvent);
    auto& step = gameEvent.GetStep(progress.Step);
    // Steps count from 0, and the minimum holds the label at the last one: with five steps, both 4
    // and 5 read "Step 5 of 5".
    stepLabel->SetText(fmt::format("Step {} of {}: win a bingo with each of them",
        std::min(progress.Step + 1, int(gameEvent.Steps.size())), gameEvent.Steps.size()));
    rewardView->Initialize(step.Reward);
    for(auto& old : std::exchange(shown, {})) old->Destroy();
    constexpr float Apart = 130;
    for(std::size_t i = 0; i < step.Progresses.size(); ++i) {
        shown.push_back(AddChild(counter, counters));
        if(i < loots.size()) shown.back()->Find("icon")->Get<Sprite>()->SetPicture("loot_" + loots[i]);
        // Centres the column around 0. Three counters stand at 130, 0 and -130.
        shown.back()->SetPosition({0, (float(step.Progresses.size() - 1) / 2 - float(i)) * Apart});
        // Takes off the round's gains, if there are any, to get the earlier value: 4 now with 1
        // from the round shows 3.
        ShowCounter(i, progress.Progress[i] - (i < roundProgress.size() ? roundProgress[i] : 0));
    }
    exchangeButton->SetInteractable(roundProgress.empty() && step.IsCompleted(progress));
}

void SpecialBonusPopupController::ShowCounter(std::size_t index, int progress)
{
    int target = gameEvent.GetStep(player->Statistic().GetProgressForEvent(gameEvent).Step).Progresses[index];
    // The maximum avoids a division by zero when the target is 0. The text below stops at the
    // target, so 7 of 5 reads "5/5".
    shown[index]->GetBelow<ProgressBar>()->SetValue(float(progress) / float(std::max(target, 1)));
    shown[index]->GetBelow<Label>()->SetText(fmt::format("{}/{}", std::min(progress, target), target));
}

void SpecialBonusPopupController::Show()
{
    AnimatedPopupController::Show();
    if(!roundProgress.empty()) StartRoutine(CountUp());
}

Routine SpecialBonusPopupController::CountUp()
{
    co_await Seconds(animationDelay);
    auto progress = player->Statistic().GetProgressForEvent(gameEvent);
    for(std::size_t i = 0; i < shown.size() && i < roundProgress.size(); ++i) {
        // Counters without a gain are skipped without a pause.
        if(roundProgress[i] <= 0) continue;
        ShowCounter(i, progress.Progress[i]);
        shown[i]->SetScale(1.15f);
        ScaleTween::Begin(*shown[i], 0.25f, {1, 1, 1})->SetEase(Ease::Back);
        AudioManager::PlaySound("QuestProgressTick");
        co_await Seconds(timeBetweenAnimations);
    }
    // Cleared only after the loop, which still reads it, and before the button is enabled, because
    // OnExchangeClick refuses while it holds anything.
    roundProgress.clear();
    bool isReady = gameEvent.GetStep(progress.Step).IsCompleted(progress);
    exchangeButton->SetInteractable(isReady);
    if(isReady) AudioManager::PlaySound("QuestProgressFull");
}

void SpecialBonusPopupController::OnExchangeClick()
{
    auto progress = player->Statistic().GetProgressForEvent(gameEvent);
    // isAnimated stops a second tap from completing another step while the prize is still being
    // collected.
    if(isAnimated || !roundProgress.empty() || !gameEvent.GetStep(progress.Step).IsCompleted(progress)) return;
    isAnimated = true;
    // Completed before the animation starts, so the result doesn't depend on the routine running
    // to its end.
    player->CompleteGameEvent(gameEvent);
    StartRoutine(CollectBonus());
}

Routine SpecialBonusPopupController::CollectBonus()
{
    AudioManager::PlaySound("GiftOpen");
    AddChild(effect, front);
    exchangeButton->SetInteractable(false);
    for(auto& item : rewardView->Items()) ScaleTween::Begin(*item, 0.4f, {})->SetEase(Ease::In);
    // Outlasts the 0.4 seconds in which the prizes shrink, before ShowStep replaces them.
    co_await Seconds(0.8);
    isAnimated = false;
    ShowStep();
}

}
