#include "round_ui/NewLevelPopup.h"
#include "analytics/Vocabulary.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(NewLevelPopupController);

Ref<NewLevelPopupController> ShowLevelUpPopup(const RewardItems& reward, int oldPlayerLevel)
{
    return PopupsManager::Instance()->Open<NewLevelPopupController>("NewLevel", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(reward, oldPlayerLevel); });
}

void NewLevelPopupController::Initialize(const RewardItems& newReward, int)
{
    player = Player::Instance();
    reward = newReward;
    levelCounterUILabel->SetText(std::to_string(player->Level()));
    rewardView->Initialize(reward);
    if(collectX2Button) collectX2Button->SetActive(OffersManager::Instance()->CanShowOffer(ScenarioLocation::NewLevelCollectX2));
    AudioManager::PlaySound("LevelUp");
}

void NewLevelPopupController::Show()
{
    AnimatedPopupController::Show();
    counters->Pay(*rewardView);
}

// Doubles the reward once, however quickly the player taps. If he leaves the advertisement early, he can try again.
Task<> NewLevelPopupController::CollectX2()
{
    if(!IsShowing() || std::exchange(isAdShowing, true)) co_return;
    isAdShowing = co_await OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::NewLevelCollectX2);
    if(!isAdShowing) co_return;
    player->AddReward(reward, false, TransactionContext::NewLevelCollectX2);
    HideInternal(true);
}

}
