#include "lobby/VIPButton.h"
#include "content/DownloadManager.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/VIPManager.h"
#include "monetization/VIPPopups.h"

namespace bingo {

REGISTER(VIPButton);
REGISTER(MembershipView);

// ---- The way there and back

void VIPButton::OnCreated()
{
    DownloadManager::Instance()->AssetBundlePreloaded.Add(this, &VIPButton::OnPackPreloaded);
    Show();
}

void VIPButton::Show()
{
    auto& places = GameContext::BingoConfig->GameFlowConfig;
    auto isHere = [](const std::string& pack) { return pack.empty() || DownloadManager::Instance()->IsFileCachedOrLocal(pack); };
    auto isReady = [&](auto& place) { return !place || isHere(place->Url); };
    SetActive(VIPManager::Instance()->IsGameSupportVIP() && isReady(places.VIPLobbyScene) && isReady(places.VIPOffersBundle) && isReady(places.KittyGiftShopScene));
}

void VIPButton::OnVIPClick() { ScenesManager::Instance()->LoadLobby(Scene::LobbyVIP); }
void VIPButton::OnBackToLobbyClick() { ScenesManager::Instance()->LoadLobby(); }

// ---- Members and guests

void MembershipView::OnCreated()
{
    Player::Instance()->EntitiesChanged.Add(this, &MembershipView::OnPlayerChanged);
    Show();
}

void MembershipView::Show() { SetActive(VIPManager::Instance()->InVIPClub() == forMembers); }
void MembershipView::OnOfferClick() { OfferVIPClub(); }

}
