#include "lobby/BonusWheelPopup.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/Label.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "ui/PopupsManager.h"
#include "ui/RewardViews.h"

namespace bingo {

REGISTER(BonusWheelPopupController);

Ref<BonusWheelPopupController> ShowBonusWheelPopup(const Mould& loaded)
{
    return PopupsManager::Instance()->Open<BonusWheelPopupController>("BonusWheel", PopupMode::Default,
        [](auto& popup) { popup.Initialize(GameContext::BingoConfig->DailyBonusConfig.BonusWheel); }, loaded);
}

void BonusWheelPopupController::Initialize(const std::vector<RewardItems>& sectorRewards)
{
    rewards = sectorRewards;
    rewards.resize(SectorsCount);
    for(int i = 0; i < SectorsCount; ++i) {
        auto shown = AddChild(sector, sectorsGroup);
        shown->SetTurn(-SectorAngle * float(i));
        shown->GetBelow<Label>()->SetText(shown->GetBelow<RewardIcons>()->EnableIcon(rewards[std::size_t(i)]));
        prizes.push_back(shown->Find("upright"));
    }
    TurnBy(0);
    prize->SetActive(false);
}

// ---- The spin

void BonusWheelPopupController::OnSpinClick()
{
    if(std::exchange(isSpinning, true) || isWon) return;
    AudioManager::PlaySound("WheelSpin");
    spinButton->Get<Button>()->SetInteractable(false);
    StartRoutine(Spin());
}

Routine BonusWheelPopupController::Spin()
{
    auto& how = animationSettings;
    for(float passed = 0; passed < how.stretchingDuration; passed += clocks.Delta()) {
        TurnBy(how.stretchingSpeed * Eased(Ease::InOut, passed / how.stretchingDuration) * clocks.Delta());
        co_await NextFrame();
    }
    float skip = MathUtility::GetRandom(how.minSkipDuration, how.maxSkipDuration);
    for(float passed = 0; passed < skip; passed += clocks.Delta()) {
        TurnBy(-how.maxSpeed * clocks.Delta());
        co_await NextFrame();
    }
    // It slows down evenly, to the middle of a sector.
    float from = sectorsGroup->Turn();
    float to = (std::floor(from / SectorAngle) - float(MathUtility::GetRandom(how.minDragSectorsCount, how.maxDragSectorsCount))) * SectorAngle;
    float duration = 2 * (from - to) / how.maxSpeed;
    for(float passed = 0; passed < duration; passed += clocks.Delta()) {
        float share = passed / duration;
        TurnBy(from + (to - from) * share * (2 - share) - sectorsGroup->Turn());
        co_await NextFrame();
    }
    TurnBy(to - sectorsGroup->Turn());
    Win();
}

// The pointer jumps over each pin that comes by.
void BonusWheelPopupController::TurnBy(float degrees)
{
    auto pins = [&] { return std::floor(sectorsGroup->Turn() / SectorAngle + 0.5f); };
    float before = pins();
    sectorsGroup->SetTurn(sectorsGroup->Turn() + degrees);
    for(auto& upright : prizes)
        for(auto& part : upright->Children()) part->SetWorldTurn(0);
    if(pins() == before) return;
    AudioManager::PlaySound("WheelTicker");
    pointer->SetTurn(degrees < 0 ? -16 : 16);
    TurnTween::Begin(*pointer, 0.18f, 0)->SetEase(Ease::Out);
}

void BonusWheelPopupController::Win()
{
    int index = int(std::lround(sectorsGroup->Turn() / SectorAngle)) % SectorsCount;
    auto& reward = rewards[std::size_t(index < 0 ? index + SectorsCount : index)];
    isSpinning = false;
    isWon = true;
    won = reward;
    collectX2Button->SetActive(OffersManager::Instance()->CanShowOffer(ScenarioLocation::FinishWheelMinigame));
    Player::Instance()->AddBonusWheelReward(reward, false);
    Analytic::SendEvent("bonus_wheel", {{"reward", reward.Bingos}, {"reward_coins", reward.Coins}, {"reward_powerups", reward.Powerups},
        {"reward_daub_hints", reward.DaubHints}, {"reward_auto_daubs", reward.AutoDaubs}, {"reward_extra_time", reward.ExtraTime}, {"reward_keys", reward.Keys},
        {"reward_magic_balls", reward.MagicBalls}, {"reward_x2_xp", reward.X2Xp}, {"reward_x2_puzzles", reward.X2Puzzles}, {"number", 1}});
    AudioManager::PlaySound("WheelPrize");
    owl->Play("Celebrate");
    rewardView->Initialize(reward);
    invitation->SetActive(false);
    prize->SetActive(true);
    prize->SetScale(0.4f);
    ScaleTween::Begin(*prize, 0.45f, {1, 1, 1})->SetEase(Ease::Back);
}

Task<> BonusWheelPopupController::CollectX2()
{
    collectX2Button->SetActive(false);
    collectButton->SetPosition({0, collectButton->Position().y});
    if(!co_await Under(DestroyToken(), OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::FinishWheelMinigame))) co_return;
    Player::Instance()->AddReward(won, false, TransactionContext::BonusWheelX2Ad);
    rewardView->Initialize(won.Multiply(2));
    AudioManager::PlaySound("WheelPrize");
}

void BonusWheelPopupController::OnCloseClicked()
{
    if(!isSpinning) HideInternal(true);
}

}
