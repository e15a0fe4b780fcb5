/*
 * Reads the lobby scenes, bundles and promoted games from the tags, and picks a default picture.
 * GameFlowConfig needs Initialize before SetServer, because the server is handed on to the objects
 * that were read.
 */
#include "core/PresentationConfig.h"
#include "core/ITagConfigProvider.h"
#include "core/MathUtility.h"
#include "engine/Format.h"

namespace bingo {

std::string ImagesConfiguration::GetDefaultImage() const
{
    return engine::Format(defaultImageUrlTemplate, {MathUtility::GetRandom(1, defaultImagesCount)});
}

void GameFlowConfig::Initialize(const ITagConfigProvider& tags)
{
    // A tag that isn't found leaves the optional empty, and SetServer then skips that place.
    // LobbyPrefabs is no optional and gets the server in either case.
    VIPLobbyScene = tags.TryGetObjectByTag<Scene>("vip_lobby_scene");
    tags.Read("lobby_prefabs", LobbyPrefabs);
    VIPOffersBundle = tags.TryGetObjectByTag<AssetBundleObject>("vip_offers_bundle");
    KittyGiftShopScene = tags.TryGetObjectByTag<Scene>("kitty_gift_shop_scene");
}

void GameFlowConfig::SetServer(const std::string& server)
{
    if(VIPLobbyScene) VIPLobbyScene->SetServer(server);
    LobbyPrefabs.SetServer(server);
    if(VIPOffersBundle) VIPOffersBundle->SetServer(server);
    if(KittyGiftShopScene) KittyGiftShopScene->SetServer(server);
}

void ApplicationGames::Initialize(const ITagConfigProvider& tags)
{
    auto games = tags.TryGetObjectByTag<std::vector<ApplicationGame>>("application_games");
    // Asked before the list is moved out. A list that is present but empty still gives true, a
    // missing one gives false and no games.
    HasGames = games.has_value();
    Games = std::move(games).value_or(std::vector<ApplicationGame>());
    for(auto& game : Games) game.Portal.SetServer(""), game.Splash.SetServer(""); // their addresses are whole
    if(auto reward = tags.TryGetObjectByTag<std::int64_t>("application_games_coins_reward")) CoinsReward = *reward;
}

}
