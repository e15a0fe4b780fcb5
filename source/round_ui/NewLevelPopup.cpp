#include "round_ui/NewLevelPopup.h"
#include "analytics/Vocabulary.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "model/Reward.h"
#include "monetization/OffersManager.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(NewLevelPopupController);

Ref<NewLevelPopupController> ShowLevelUpPopup(const RewardItems& reward, int oldPlayerLevel)
{
    return PopupsManager::Instance()->Open<NewLevelPopupController>("NewLevel", PopupMode::Default, [&](auto& popup) { popup.Initialize(reward, oldPlayerLevel); });
}

void NewLevelPopupController::Initialize(const RewardItems& newReward, int)
{
    player = Player::Instance();
    reward = newReward;
    levelCounterUILabel->SetText(std::to_string(player->Level()));
    rewardView->Initialize(reward);
    for(auto& counter : counters) {
        bool isCoins = counter->Type() == EntityType::money;
        counter->Begin((isCoins ? player->Coins() : player->Bingo()) - (isCoins ? reward.Coins : reward.Bingos));
    }
    if(collectX2Button) collectX2Button->SetActive(OffersManager::Instance()->CanShowOffer(ScenarioLocation::NewLevelCollectX2));
    AddChild(effect, front);
    AudioManager::PlaySound("LevelUp");
}

void NewLevelPopupController::Show()
{
    AnimatedPopupController::Show();
    StartRoutine(Pay());
}

Routine NewLevelPopupController::Pay()
{
    co_await Seconds(1.1);
    auto parts = PartsOf(reward);
    for(std::size_t i = 0; i < parts.size(); ++i) {
        auto counter = std::ranges::find(counters, parts[i].Type, [](auto& one) { return one->Type(); });
        if(counter == counters.end()) continue;
        auto flying = RewardFlight::Begin(flyPrefab, front, {parts[i].Amount, parts[i].Type}, rewardView->Items()[i]->WorldPosition(), (*counter)->Target());
        co_await Seconds(RewardFlight::Seconds);
        (*counter)->Land(parts[i].Amount);
        AddChild(landingEffect, front)->SetWorldPosition((*counter)->Target());
        AudioManager::PlaySound(parts[i].Type == EntityType::money ? "CoinsLand" : "ChipsLand");
        co_await Seconds(RewardFlight::BetweenPieces * float(flying.size()));
        for(auto& piece : flying) piece->Destroy();
    }
}

// Once, however quickly the button is tapped. Who doesn't see the advertisement to its end can still collect.
Task<> NewLevelPopupController::CollectX2()
{
    if(!IsShowing() || std::exchange(isAdShowing, true)) co_return;
    isAdShowing = co_await OffersManager::Instance()->ShowOfferAsync(ScenarioLocation::NewLevelCollectX2);
    if(!isAdShowing) co_return;
    player->AddReward(reward, false, TransactionContext::NewLevelCollectX2);
    HideInternal(true);
}

}
