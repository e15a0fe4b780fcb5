#include "lobby/LobbyScrollController.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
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

void LobbyScrollController::CreatePortals()
{
    auto& flow = *GameContext::GameFlow;
    auto& prices = GameContext::BingoConfig->RoomsConfig.UnlockKeysConfig;
    int locked = 0; // the further away a room is, the more keys it takes
    for(auto& game : mode == XPMode::VIP ? flow.GamesVIP() : flow.Games()) {
        auto portal = AddChild(portalPrefab, portalsGrid);
        portal->Owner().SetPosition({float(portals.size()) * portalsApart, 0});
        portal->Setup(game, Player::Instance()->IsRoomLocked(*game, flow) ? prices.GetPrice(++locked) : 0);
        portal->Click.Add(this, &LobbyScrollController::OnPortalClick);
        portals.push_back(portal);
    }
    comingSoon = AddChild(comingSoonPrefab, portalsGrid);
    comingSoon->Owner().SetPosition({float(portals.size()) * portalsApart, 0});
    comingSoon->Setup(mode);
    Span();
}

void LobbyScrollController::RecreatePortals()
{
    DestroyPortals();
    CreatePortals();
    PortalsRecreated();
}

void LobbyScrollController::DestroyPortals()
{
    auto remove = [](Component& portal) {
        portal.SetActive(false); // not to be seen beside the new ones
        portal.Destroy();
    };
    for(auto& portal : std::exchange(portals, {})) remove(*portal);
    if(comingSoon) remove(*comingSoon);
}

Ref<Portal> LobbyScrollController::CurrentPortal() const
{
    auto& flow = *GameContext::GameFlow;
    int level = Player::Instance()->Level();
    int open = mode == XPMode::VIP ? flow.GetUnlockedGamesAmountVIP(level) : flow.GetUnlockedGamesAmount(level);
    return portals.empty() ? nullptr : portals[std::size_t(std::clamp(open - 1, 0, int(portals.size()) - 1))];
}

Held<GameLoader> LobbyScrollController::CreateGameLoader() const { return New<GameLoader>(); }

void LobbyScrollController::OnPortalClick(Portal* portal)
{
    if(ScenesManager::Instance()->IsLoading()) return;
    if(mode == XPMode::VIP && !VIPManager::Instance()->InVIPClub()) return void(ShowVIPOffer());
    ProcessPortalClick(*portal);
}

void LobbyScrollController::ProcessPortalClick(Portal& portal)
{
    CreateGameLoader()->Load(portal.PortalGame(), mode, portal.KeysCountToUnlock(), true).Forget();
    PortalClicked(&portal);
}

// ---- The street

void LobbyScrollController::Span()
{
    constexpr float Beyond = 80; // no soft edge to be seen
    float half = std::max(FitToScreen::LaidOutFor, screen.Size().x) / 2;
    lobbyScrollView->GetPanel().SetBaseClipRegion({0, 40}, {2 * half + 2 * Beyond, 1100});
    float begin = -half - Beyond, end = portalsGrid->Position().x + (float(portals.size()) + 0.55f) * portalsApart + Beyond;
    street->SetSize({end - begin, 1000});
    street->Owner().SetPosition({(begin + end) / 2, 40});
    lobbyScrollView->ForgetBounds();
    lobbyScrollView->RestrictWithinBounds(true);
}

void LobbyScrollController::CenterOn(const Ref<Portal>& portal)
{
    if(!portal) return;
    lobbyScrollView->DisableSpring();
    lobbyScrollView->MoveBy({-portalsGrid->Position().x - portal->Owner().Position().x - lobbyScrollView->Owner().Position().x, 0});
    lobbyScrollView->RestrictWithinBounds(true);
}

void LobbyScrollController::ScrollToFirstPortal() { CenterOn(FirstPortal()); }
float LobbyScrollController::ScrolledBy() const { return -lobbyScrollView->Owner().Position().x; }

}
