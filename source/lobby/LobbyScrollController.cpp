/*
 * Builds the street of booths and scrolls it. CreatePortals sets up one booth for each room and,
 * in the classic lobby, possibly one for another game and one for rooms to come; then Span fits
 * the street to their number. When the room list changes, RecreatePortals does it all anew.
 * portals holds only the rooms, while boothsCount counts everything that takes up a place.
 */
#include "lobby/LobbyScrollController.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/BrivoBridge.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Panel.h"
#include "engine/Screen.h"
#include "lobby/GameLoader.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/VIPManager.h"
#include "monetization/VIPPopups.h"
#include "ui/FitToScreen.h"

namespace bingo {

REGISTER(LobbyScrollController);

void LobbyScrollController::OnCreated()
{
    GameContext::GameFlow->Changed.Add(this, &LobbyScrollController::RecreatePortals);
    screen.Resized.Add(this, &LobbyScrollController::Span);
}

void LobbyScrollController::OnFirstFrame()
{
    if(portals.empty()) CreatePortals();
    CenterOn(CurrentPortal());
}

// ---- The booths

template<class Booth> Ref<Booth> LobbyScrollController::AddBooth(const Template<Booth>& prefab)
{
    auto booth = AddChild(prefab, portalsGrid);
    booth->Owner().SetPosition({float(boothsCount++) * portalsApart, 0});
    return booth;
}

void LobbyScrollController::CreatePortals()
{
    auto& flow = *GameContext::GameFlow;
    auto& prices = GameContext::BingoConfig->RoomsConfig.UnlockKeysConfig;
    int locked = 0; // the price in keys rises with each locked room
    for(auto& game : mode == XPMode::VIP ? flow.GamesVIP() : flow.Games()) {
        auto portal = AddBooth(portalPrefab);
        // Open rooms cost 0 keys. The count rises only for locked rooms, so the first of them gets
        // GetPrice(1), wherever it stands.
        portal->Setup(game, Player::Instance()->IsRoomLocked(*game, flow) ? prices.GetPrice(++locked) : 0);
        portal->Click.Add(this, &LobbyScrollController::OnPortalClick);
        portals.push_back(portal);
    }
    if(mode == XPMode::Classic) {
        TryToCreateApplicationPortal();
        CreateComingSoonPortalAsync().Forget();
    }
    Span();
}

void LobbyScrollController::TryToCreateApplicationPortal()
{
    auto& ours = GameContext::BingoConfig->ApplicationGames;
    // Picks the first game that isn't installed yet; with all of them installed, the booth is left
    // out.
    auto next = std::ranges::find_if_not(ours.Games, [](auto& game) { return BrivoBridge::Instance()->IsAppInstalled(game.BundleId); });
    if(next != ours.Games.end()) AddBooth(applicationPortalPrefab)->Setup(*next, ours.CoinsReward);
}

Task<> LobbyScrollController::CreateComingSoonPortalAsync()
{
    // The plain booth takes its place before any wait, so Span already counts it. The downloaded
    // one replaces it at the same position and needs no place of its own.
    auto shipped = AddBooth(comingSoonPrefab);
    auto pack = GameContext::BingoConfig->GameFlowConfig.LobbyPrefabs.Url;
    if(pack.empty()) co_return;
    auto dressed = co_await GetAbove<AssetBundlesLoadersQueue>()->LoadGameObjectAsync("LobbyPortalComingSoon", pack, shipped->DestroyToken());
    if(!dressed || !shipped) co_return;
    AddChild(dressed, portalsGrid)->SetPosition(shipped->Owner().Position());
    shipped->Owner().Destroy();
}

void LobbyScrollController::RecreatePortals()
{
    DestroyPortals();
    CreatePortals();
    CenterOn(CurrentPortal());
    PortalsRecreated();
}

void LobbyScrollController::DestroyPortals()
{
    portals.clear();
    boothsCount = 0;
    for(auto& booth : portalsGrid->Children()) {
        booth->SetActive(false); // Destroy takes effect later; hides them until then
        booth->Destroy();
    }
}

Ref<Portal> LobbyScrollController::CurrentPortal() const
{
    auto& flow = *GameContext::GameFlow;
    int level = Player::Instance()->Level();
    int open = mode == XPMode::VIP ? flow.GetUnlockedGamesAmountVIP(level) : flow.GetUnlockedGamesAmount(level);
    // The open rooms are taken to come first: with 5 open, this is the fifth booth. The clamp
    // covers none open and more open than there are booths.
    return portals.empty() ? nullptr : portals[std::size_t(std::clamp(open - 1, 0, int(portals.size()) - 1))];
}

void LobbyScrollController::OnPortalClick(Portal* portal)
{
    if(ScenesManager::Instance()->IsLoading()) return;
    if(mode == XPMode::VIP && !VIPManager::Instance()->InVIPClub()) return OfferVIPClub();
    ProcessPortalClick(*portal);
}

void LobbyScrollController::ProcessPortalClick(Portal& portal)
{
    GameLoader::Create()->Load(portal.PortalGame(), mode, portal.KeysCountToUnlock(), true).Forget();
    PortalClicked(&portal);
}

// ---- The street

void LobbyScrollController::Span()
{
    constexpr float Beyond = 80; // keeps the soft edge outside the screen
    float half = std::max(FitToScreen::LaidOutFor, screen.Size().x) / 2;
    lobbyScrollView->GetPanel().SetBaseClipRegion({0, 40}, {2 * half + 2 * Beyond, 1100});
    // The last booth stands at boothsCount - 1 steps, so the street goes on for 0.55 of a step
    // past it, plus Beyond.
    float begin = -half - Beyond, end = portalsGrid->Position().x + (float(boothsCount) - 0.45f) * portalsApart + Beyond;
    street->SetSize({end - begin, 1000});
    street->Owner().SetPosition({(begin + end) / 2, 40});
    // The bounds were measured with the old street and must be taken anew before the view is
    // pushed back into them.
    lobbyScrollView->ForgetBounds();
    lobbyScrollView->RestrictWithinBounds(true);
}

void LobbyScrollController::CenterOn(const Ref<Portal>& portal)
{
    if(!portal) return;
    lobbyScrollView->DisableSpring();
    // The view has to stand at minus the booth's place; its present place is subtracted because
    // MoveBy takes a distance. With the grid at 100, the booth at 900 and the view at -200, it
    // moves by -800 to -1000.
    lobbyScrollView->MoveBy({-portalsGrid->Position().x - portal->Owner().Position().x - lobbyScrollView->Owner().Position().x, 0});
    lobbyScrollView->RestrictWithinBounds(true);
}

void LobbyScrollController::ScrollToFirstPortal() { CenterOn(FirstPortal()); }
// The view moves left as the player goes right, hence the sign.
float LobbyScrollController::ScrolledBy() const { return -lobbyScrollView->Owner().Position().x; }

}
