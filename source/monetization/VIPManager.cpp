#include "monetization/VIPManager.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "backend/PlayFabManager.h"
#include "content/PopupFromPack.h"
#include "content/ScenesManager.h"
#include "core/Application.h"
#include "core/BingoConfig.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/GameLogicAdapter.h"
#include "monetization/OffersManager.h"
#include "monetization/PaymentManager.h"
#include "monetization/ShopConfig.h"
#include "monetization/ShopPopup.h"
#include "monetization/VIPPopups.h"
#include "round_ui/GameController.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(VIPManager);

// The membership is checked when a lobby can react to it: with the server's first answer, or without a server in the first lobby.
void VIPManager::Initialize(Ref<BingoConfig> newConfig, Ref<GameFlow> newGameFlow, PlayfabMode mode)
{
    player = Player::Instance();
    config = newConfig;
    gameFlow = newGameFlow;
    if(!IsGameSupportVIP()) return;
    if(auto offers = OffersManager::Instance()) offers->SetVipStatus(int(AdvancedSubscriptionState::Valid), true);
    GameLogicAdapter::VIPGranted.Add(this, &VIPManager::AddManualSubscription);
    TimeManager::Updated.Add(this, &VIPManager::SettleAgain);
    if(auto payment = PaymentManager::Instance()) payment->Initialized.Add(this, &VIPManager::SettleAgain);
    if(mode == PlayfabMode::Enabled) PlayFabManager::Instance()->Connected.Add(this, &VIPManager::Settle);
    else if(auto scenes = ScenesManager::Instance()) scenes->LevelLoaded.Add(this, &VIPManager::OnLobbyLoaded);
}

void VIPManager::OnLobbyLoaded() { if(!statusWasChecked && ScenesManager::Instance()->IsLobby()) Settle(); }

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
    player->Purchases().OnChanged(); // the membership counts even if a listener fails
    SetVipStatus(true, AdvancedSubscriptionState::Valid, "");
}

void VIPManager::AddPurchasedSubscription(const std::string& productId, DateTime time, TimeSpan period, bool isNew)
{
    auto& all = player->Purchases().Subscriptions;
    auto bought = std::ranges::find_if(all, [&](auto& one) { return one.Platform == Platform::Android && one.Purchase.Id == productId; });
    if(bought == all.end()) bought = all.emplace(all.end());
    auto payment = PaymentManager::Instance();
    bought->Purchase = {productId, payment ? payment->StoreIdOf(productId) : productId};
    auto former = bought->ExpireDate.value_or(DateTime());
    bought->ExpireDate = std::max(former, (isNew ? std::max(former, time) : time) + period);
    bought->State = AdvancedSubscriptionState::Valid;
    player->Purchases().OnChanged();
    SetVipStatus(true, AdvancedSubscriptionState::Valid, productId);
}

void VIPManager::SetVipStatus(bool vip, AdvancedSubscriptionState state, const std::string& productId)
{
    if(auto offers = OffersManager::Instance()) offers->SetVipStatus(int(state), false);
    auto& purchases = player->Purchases();
    bool isChanged = std::exchange(purchases.InVIPClub, vip) != vip;
    bool isFirst = isChanged && vip && !std::exchange(purchases.WasInVIPClub, true);
    purchases.CurrentSubscriptionState = state;
    if(isChanged) purchases.OnChanged();
    if(isChanged && vip) {
        int powerups = 0;
        if(isFirst) {
            Analytic::SendUniqueEvent("subscription_start");
            auto gift = config->Get<ShopConfig>().PowerupsVIPRewards.find(productId);
            if(gift != config->Get<ShopConfig>().PowerupsVIPRewards.end()) powerups = gift->second;
            if(powerups > 0) player->AddPowerups(powerups, PowerUpType::Undefined, TransactionContext::Vip, true);
        }
        HideShopPopups();
        ShowWelcomeToVipClubPopup(powerups).Forget();
    }
    if(!std::exchange(statusWasChecked, true)) VipStatusChecked();
}

// The club's pack may bring its own welcome.
Task<> VIPManager::ShowWelcomeToVipClubPopup(int powerups)
{
    auto& pack = config->GameFlowConfig.VIPOffersBundle;
    auto show = [powerups](const Mould& loaded) { return ShowWelcomeToVipClub(powerups, loaded); };
    co_await FromPack(powerups > 0 ? "WelcomeToTheVIPClubBonus" : "WelcomeToTheVIPClub", pack ? pack->Url : "", show, DestroyToken(), true);
}

// Closes the shop, which has done its work.
void VIPManager::HideShopPopups()
{
    auto popups = PopupsManager::Instance();
    popups->HidePopup(popups->FindPopup<ShopPopupController>(), false);
    popups->HidePopup(popups->FindPopup<ShopBestSellersPopupController>(), false);
}

// ---- The members' time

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
    auto runs = [&](auto& one) { return one.ExpireDate && *one.ExpireDate > now; };
    bool isKnown = std::ranges::any_of(all, runs) || Renew(now);
    if(isKnown) for(auto& one : all) one.State = runs(one) ? AdvancedSubscriptionState::Valid : AdvancedSubscriptionState::Invalid;
    auto current = std::ranges::find_if(all, runs);
    bool isMember = isKnown ? current != all.end() : player->InVIPClub(); // until the store has answered, nothing changes
    SetVipStatus(isMember, isMember ? AdvancedSubscriptionState::Valid : AdvancedSubscriptionState::Invalid,
        current != all.end() ? current->Purchase.Id : "");
    if(!isMember && (!suspension || suspension->IsDone())) suspension = StartRoutine(SuspendVipGame());
}

// A bought membership goes on by whole periods as long as the store holds it.
bool VIPManager::Renew(DateTime now)
{
    bool isAnyBought = false;
    for(auto& one : player->Purchases().Subscriptions) {
        if(one.Platform == Platform::Manual || !one.ExpireDate) continue;
        auto payment = PaymentManager::Instance();
        auto isHeld = payment ? payment->IsHeld(one.Purchase.Id) : false;
        if(!isHeld) return false;
        auto period = payment ? payment->PeriodOf(one.Purchase.Id) : TimeSpan();
        if(!*isHeld || period <= TimeSpan()) continue;
        while(*one.ExpireDate <= now) one.ExpireDate = *one.ExpireDate + period;
        isAnyBought = true;
    }
    if(isAnyBought) player->Purchases().OnChanged();
    return true;
}

Routine VIPManager::SuspendVipGame()
{
    auto& scenes = *ScenesManager::Instance();
    co_await Until([&] { return !scenes.IsLoading(); });
    if(InVIPClub() || !GameFlow::GetGameByScene(scenes.LoadedScene(), gameFlow->GamesVIP())) co_return;
    auto isPlaying = [] { // from the moment when the player has paid for his cards
        auto room = GameController::Instance();
        return !Application::Instance()->CanPauseGame() || (room && room->HasBoughtCards());
    };
    co_await Until([&] { return !isPlaying() || InVIPClub(); });
    if(InVIPClub()) co_return;
    PopupsManager::Instance()->HideAllPopups(false);
    scenes.LoadLobby(Scene::LobbyVIP);
    co_await Until([&] { return !scenes.IsLoading(); });
    if(!InVIPClub()) OfferVIPClub();
}

}
