#include "lobby/VIPButton.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "engine/Sprite.h"
#include "engine/Template.h"
#include "model/Player.h"
#include "monetization/VIPManager.h"
#include "monetization/VIPPopups.h"

namespace bingo {

REGISTER(VIPButton);
REGISTER(MembershipView);

// ---- The way there and back

void VIPButton::OnCreated()
{
    if(isWayBack) return;
    SetActive(false);
    if(VIPManager::Instance()->IsGameSupportVIP()) Appear().Forget();
}

Task<> VIPButton::Appear()
{
    std::vector<std::string> packs;
    auto& places = GameContext::BingoConfig->GameFlowConfig;
    if(places.VIPLobbyScene) packs.push_back(places.VIPLobbyScene->Url);
    if(places.VIPOffersBundle) packs.push_back(places.VIPOffersBundle->Url);
    if(places.KittyGiftShopScene) packs.push_back(places.KittyGiftShopScene->Url);
    auto queue = GetAbove<AssetBundlesLoadersQueue>();
    for(auto& pack : packs) if(!pack.empty()) co_await queue->WaitForBundleCachedAsync(pack, DestroyToken());
    SetActive(true);
    if(places.LobbyPrefabs.Url.empty()) co_return;
    auto dress = co_await queue->LoadGameObjectAsync("VIPButton", places.LobbyPrefabs.Url, DestroyToken()); // a seasonal look
    if(!dress) co_return;
    AddChild(dress, &Owner());
    Get<Sprite>()->SetFillAmount(0); // invisible, but still touchable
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
