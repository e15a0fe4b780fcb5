#include "monetization/VIPManager.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "application/ApplicationManager.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/GameLogicAdapter.h"
#include "monetization/VIPPopups.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(VIPManager);

void VIPManager::Initialize(Ref<BingoConfig> newConfig, Ref<GameFlow> newGameFlow)
{
    player = Player::Instance();
    config = newConfig;
    gameFlow = newGameFlow;
    if(!IsGameSupportVIP()) return;
    GameLogicAdapter::VIPGranted.Add(this, &VIPManager::AddManualSubscription);
    Settle();
}

bool VIPManager::IsGameSupportVIP() const { return gameFlow && gameFlow->ContainsScene(Scene::LobbyVIP); }
bool VIPManager::InVIPClub() const { return IsGameSupportVIP() && player->InVIPClub(); }

void VIPManager::SetXpMode(XPMode mode)
{
    PopupsManager::Instance()->SetCurrentMode(mode);
    player->SetExperienceMode(mode);
}

// ---- Members

void VIPManager::AddManualSubscription(DateTime expireTime)
{
    auto& all = player->Purchases().Subscriptions;
    auto given = std::ranges::find(all, Platform::Manual, &Subscription::Platform);
    if(given != all.end() && given->ExpireDate && *given->ExpireDate > expireTime) return;
    if(given == all.end()) {
        given = all.emplace(all.end());
        given->Platform = Platform::Manual;
    }
    given->ExpireDate = expireTime;
    given->State = AdvancedSubscriptionState::Valid;
    SetVipStatus(true, "");
    player->Purchases().OnChanged();
}

void VIPManager::AddPurchasedSubscription(const std::string& productId, TimeSpan duration)
{
    auto& all = player->Purchases().Subscriptions;
    auto bought = std::ranges::find_if(all, [&](auto& one) { return one.Platform == Platform::Android && one.Purchase.Id == productId; });
    if(bought == all.end()) {
        bought = all.emplace(all.end());
        bought->Purchase = {productId, productId};
    }
    bought->ExpireDate = std::max(bought->ExpireDate.value_or(DateTime()), TimeManager::UtcTime()) + duration;
    bought->State = AdvancedSubscriptionState::Valid;
    SetVipStatus(true, productId);
    player->Purchases().OnChanged();
}

bool VIPManager::SetVipStatus(bool vip, const std::string& productId)
{
    auto& purchases = player->Purchases();
    bool changed = purchases.InVIPClub != vip;
    purchases.InVIPClub = vip;
    if(changed && vip) {
        int powerups = 0;
        if(!std::exchange(purchases.WasInVIPClub, true)) {
            Analytic::SendUniqueEvent("subscription_start");
            auto gift = config->Get<ShopConfig>().PowerupsVIPRewards.find(productId);
            if(gift != config->Get<ShopConfig>().PowerupsVIPRewards.end()) powerups = gift->second;
            if(powerups > 0) player->AddPowerups(powerups, PowerUpType::Undefined, TransactionContext::Vip, true);
        }
        Welcome(powerups);
    }
    if(!std::exchange(statusWasChecked, true)) VipStatusChecked();
    return changed;
}

void VIPManager::Welcome(int powerups)
{
    PopupsManager::Instance()->HideAllPopups(false); // the shop has done its work
    ShowWelcomeToVipClub(powerups);
}

// ---- Their time

void VIPManager::Update()
{
    if(!player || !player->IsInitialized() || !player->InVIPClub()) return;
    auto now = TimeManager::UtcTime();
    if(std::ranges::none_of(player->Purchases().Subscriptions, [&](auto& one) { return one.ExpireDate && *one.ExpireDate > now; })) Settle();
}

void VIPManager::Settle()
{
    auto now = TimeManager::UtcTime();
    auto& all = player->Purchases().Subscriptions;
    auto current = std::ranges::find_if(all, [&](auto& one) { return one.ExpireDate && *one.ExpireDate > now; });
    bool isMember = current != all.end();
    if(!SetVipStatus(isMember, isMember ? current->Purchase.Id : "")) return;
    player->Purchases().OnChanged();
    if(!isMember) StartRoutine(SuspendVipGame());
}

Routine VIPManager::SuspendVipGame()
{
    auto& scenes = *ScenesManager::Instance();
    co_await Until([&] { return !scenes.IsLoading(); });
    if(InVIPClub() || !GameFlow::GetGameByScene(scenes.LoadedScene(), gameFlow->GamesVIP())) co_return;
    co_await Until([&] { return ApplicationManager::Instance()->CanPauseGame() || InVIPClub(); }); // not in the middle of a round
    if(InVIPClub()) co_return;
    PopupsManager::Instance()->HideAllPopups(false);
    scenes.LoadLobby(Scene::LobbyVIP);
    co_await Until([&] { return !scenes.IsLoading(); });
    if(!InVIPClub()) ShowVIPOffer();
}

}
