/*
 * Opens and fills the two shop popups and finds out to which source a purchase belongs. ShopDoor
 * leads to the best sellers first, and from there OnMoreOffersClick hands the stored tab and place
 * to the full shop. That one is filled once, in Setup, where items go through AddItem and then,
 * group by group, onto the strip. When the player closes it outside a game, the offers manager is
 * told once it has disappeared.
 */
#include "monetization/ShopPopup.h"
#include "analytics/Analytic.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "monetization/ShopConfig.h"
#include "monetization/ShopStrip.h"
#include "monetization/VIPManager.h"
#include "round_ui/GameController.h"
#include "ui/PopupsManager.h"
#include "ui/PowerupView.h"

namespace bingo {

REGISTER(ShopBestSellersPopupController);
REGISTER(ShopPopupController);
REGISTER(ShopDoor);

namespace {

const ShopConfig& Config() { return GameContext::BingoConfig->Get<ShopConfig>(); }

}

// ---- From where the player buys

PurchaseSource GetPurchaseSource(SpecialShopPlaces place)
{
    using enum PurchaseSource;
    auto& scenes = *ScenesManager::Instance();
    bool isVIP = PopupsManager::Instance()->CurrentMode() == XPMode::VIP;
    // The checks go from the special to the general: a magic ball counts anywhere, the lobby comes
    // before the rooms, and a running round outranks the place where powerups are equipped.
    if(place == SpecialShopPlaces::MagicBall) return MagicBall;
    if(scenes.IsLobby()) return isVIP ? LobbyShopVIP : LobbyShop;
    bool isExotic = bool(As<ExoticGame>(scenes.GetCurrentGame()));
    // Exotic outranks VIP: an exotic game in VIP mode during a round gives RoomShopRoundExotic.
    auto choose = [&](PurchaseSource classic, PurchaseSource vip, PurchaseSource exotic) { return isExotic ? exotic : isVIP ? vip : classic; };
    auto round = GameController::Instance();
    if(round && round->InPlay()) return choose(RoomShopRound, RoomShopRoundVIP, RoomShopRoundExotic);
    if(place == SpecialShopPlaces::EquipPowerups) return choose(RoomShopEquipPowerups, RoomShopVIPEquipPowerups, RoomShopExoticEquipPowerups);
    return choose(RoomShop, RoomShopVIP, RoomShopExotic);
}

// ---- What sells best

Ref<ShopBestSellersPopupController> ShowShopBestSellersPopup(ShopTab tab, SpecialShopPlaces place)
{
    return PopupsManager::Instance()->Open<ShopBestSellersPopupController>("ShopBestSellers", PopupMode::Unique,
        [&](auto& popup) { popup.Initialize(tab, place); });
}

void ShopBestSellersPopupController::OnCreated()
{
    constexpr int Places = 6;
    // The source comes first, since ShowItems creates actions with the factory that it sets.
    SetSource(PurchaseSource::BestSellers);
    ShowItems(Config().BestSellers, Places);
    notificationIcon->SetActive(Player::Instance()->Gifts().SecondsToDailyGift() == 0);
}

void ShopBestSellersPopupController::Initialize(ShopTab tab, SpecialShopPlaces place)
{
    shopTab = tab;
    specialShopPlace = place;
}

void ShopBestSellersPopupController::OnMoreOffersClick()
{
    ShowShopPopup(shopTab, specialShopPlace);
    HideInternal(true);
}

// ---- All of it

Ref<ShopPopupController> ShowShopPopup(ShopTab tab, SpecialShopPlaces place)
{
    Analytic::SendEvent("store_open");
    return PopupsManager::Instance()->Open<ShopPopupController>("Shop", PopupMode::Unique,
        [&](auto& popup) { popup.Setup(tab, GetPurchaseSource(place)); });
}

void ShopPopupController::OnCreated()
{
    stock->Initialize(TimeManager::Instance(), this);
}

void ShopPopupController::Setup(ShopTab tab, PurchaseSource source)
{
    // The first call fills the shop. Later ones only move to the tab, so the first source stays in
    // force.
    if(std::exchange(isInitialized, true)) return strip->ShowTab(tab);
    SetSource(source);
    auto player = Player::Instance();
    auto& items = Config().ShopFor(player->Statistic().PurchaseCount);
    if(!items.title.empty()) title->SetText(items.title);
    bool hasPowerupsForCoins = player->GetLaunchDayTime() <= Config().PowerupsByCoinsMaxLaunchDay;
    auto add = [&](ShopTab kind, const std::vector<ShopItemData>& group) {
        std::vector<Ref<SceneObject>> views;
        for(auto& item : group) {
            bool isPowerupsForCoins = item.uiData.prefabData && item.uiData.prefabData->prefabName == "PowerupsByCoins";
            // With a limit of 3, these items are there on launch day 3 and gone on day 4.
            if(isPowerupsForCoins && !hasPowerupsForCoins) continue;
            if(auto view = AddItem(item, offers)) views.push_back(view);
        }
        strip->Add(kind, views);
    };
    using enum ShopTab;
    // The order here is the order on the strip. Kinds that share a tab, from DaubHints to X2Xp,
    // must stay next to each other, because the strip begins a new block when the tab changes.
    add(Boosters, items.powerups);
    add(Bingos, items.bingos);
    add(Coins, items.coins);
    add(DaubHints, items.daubHints);
    add(AutoDaub, items.autoDaubs);
    add(Keys, items.keys);
    add(ExtraTime, items.extraTime);
    add(MagicBalls, items.magicBalls);
    add(X2Puzzles, items.x2Puzzles);
    add(X2Xp, items.x2Xp);
    auto club = VIPManager::Instance();
    if(club->IsGameSupportVIP() && !club->InVIPClub()) add(Subscriptions, items.subscriptions);
    // Comes last, because the first ShowTab needs all groups to align the strip and hang the tabs.
    strip->ShowTab(tab);
}

void ShopPopupController::OnCloseClicked()
{
    isLeft = !ScenesManager::Instance()->IsGame();
    ShopItemsPopupController::OnCloseClicked();
}

void ShopPopupController::OnDisappearAnimationFinished()
{
    ShopItemsPopupController::OnDisappearAnimationFinished();
    // Clears the mark while reading it. Only OnCloseClicked outside a game sets it, so a shop that
    // is hidden after a purchase brings no offer.
    if(!std::exchange(isLeft, false)) return;
    bool isVIP = PopupsManager::Instance()->CurrentMode() == XPMode::VIP;
    OffersManager::Instance()->EnterToOfferLocation(isVIP ? ScenarioLocation::CloseShopVIP : ScenarioLocation::CloseShop);
}

void ShopDoor::OnShopClick()
{
    auto& popups = *PopupsManager::Instance();
    if(auto bestSellers = popups.FindPopup<ShopBestSellersPopupController>()) {
        // The door's own tab and place must replace the stored ones first, because
        // OnMoreOffersClick opens the shop with them.
        bestSellers->Initialize(tab, place);
        bestSellers->OnMoreOffersClick();
    }
    else if(popups.FindPopup<ShopPopupController>()) ShowShopPopup(tab, place);
    else ShowShopBestSellersPopup(tab, place);
}

}
