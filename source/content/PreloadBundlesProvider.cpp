/*
 * Decides which content packs the game knows and in which order they are downloaded ahead of need.
 * UpdateBundles runs when levels, rooms, offers or the local day change: it finds the rooms near
 * the player, rebuilds the table of packs by address and then the ordered list of addresses.
 * GetAssetBundleToPreload hands out the next pack from that list, passing over those without
 * consent and those that failed a short while ago. Screens can push a room or certain packs to the
 * front.
 */
#include "content/PreloadBundlesProvider.h"
#include "analytics/Analytic.h"
#include "content/AssetBundlesStatistic.h"
#include "content/DownloadManager.h"
#include "core/BingoConfig.h"
#include "core/TimeManager.h"
#include "engine/Clocks.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "monetization/OffersBundlesProvider.h"
#include "monetization/OffersManager.h"
#include "monetization/ShopConfig.h"
#include "system/PrivacyPolicyManager.h"

namespace bingo {

namespace {

constexpr double RestSeconds = 30; // of a pack that has failed
constexpr int NextAlbumMargin = 10; // the announcement of an album is loaded this many stickers before it is needed

AssetBundleData DataOf(const AssetBundleObject& bundle, bool required)
{
    return {bundle.Url, bundle.GetFileName(), bundle.Crc, bundle.Size, required};
}

// The room in which the player is at home, and the next one.
void AddRoomsAround(int level, const GameFlow::Games_& rooms, std::vector<Ref<Game>>& into)
{
    if(rooms.empty()) return;
    // The rooms must be sorted by level. With rooms at levels 1, 5 and 10, level 7 finds 10 as the
    // first locked one, so 5 is current and 10 is next. At level 12 none is locked, and the last
    // room is taken alone. Below level 1 the first room counts as current.
    auto locked = std::find_if(rooms.begin(), rooms.end(), [&](auto& room) { return room->Level() > level; });
    auto current = locked == rooms.begin() ? locked : std::prev(locked);
    into.push_back(*current);
    if(auto next = std::next(current); next != rooms.end()) into.push_back(*next);
}

}

PreloadBundlesProvider::PreloadBundlesProvider(const BingoConfig& config, Ref<GameFlow> gameFlow)
    : config(&config), gameFlow(gameFlow), player(Player::Instance())
{
    player->EntitiesChanged.Add(this, &PreloadBundlesProvider::OnPlayerChanged);
    gameFlow->Changed.Add(this, &PreloadBundlesProvider::UpdateBundles);
    TimeManager::Instance()->LocalDayChanged.Add(this, &PreloadBundlesProvider::UpdateBundles);
    OffersManager::Instance()->SmartOfferStateChanged.Add(this, &PreloadBundlesProvider::UpdateBundles);
    DownloadManager::Instance()->AssetBundlePreloadFailed.Add(this, &PreloadBundlesProvider::OnPreloadFailed);
}

void PreloadBundlesProvider::OnPlayerChanged(const PlayerFields& fields, bool isFromOutside)
{
    auto& experience = player->Experience();
    // Experience can change without a new level. The rebuild goes through every pack, so it is
    // done just for a new level or for data that came from outside.
    if(fields.Contains(PlayerField::Experience) && (isFromOutside || experience.Level != xpLevel || experience.LevelVIP != xpLevelVIP))
        UpdateBundles();
}

// The order matters: registering a room asks whether it is near, which needs the current games,
// and filling the list drops addresses that aren't registered yet. The levels are stored first, so
// that OnPlayerChanged can compare with them next time.
void PreloadBundlesProvider::UpdateBundles()
{
    xpLevel = player->Experience().Level;
    xpLevelVIP = player->Experience().LevelVIP;
    FindCurrentGames();
    RegisterAllBundles();
    FillPreloadList();
}

void PreloadBundlesProvider::FindCurrentGames()
{
    currentGames.clear();
    AddRoomsAround(xpLevel, gameFlow->Games(), currentGames);
    AddRoomsAround(xpLevelVIP, gameFlow->GamesVIP(), currentGames);
    // The wish is kept as a name and looked up at each update, so the reference belongs to the
    // current list of rooms.
    firstPriorityGame = firstPriorityGameName.empty() ? nullptr : gameFlow->GetGameByName(firstPriorityGameName);
}

// ---- All packs that there are. What is required never leaves the device to make room.

void PreloadBundlesProvider::RegisterAllBundles()
{
    bundlesByUrl.clear();
    // Where an address is registered twice, the later entry replaces the earlier one, along with
    // its required flag. Offers come first, so what the configuration says about the same pack
    // below wins over them.
    RegisterOffers();
    for(auto& game : config->ApplicationGames.Games) Register({&game.Portal, &game.Splash}, true);
    for(auto rooms : {&gameFlow->Games(), &gameFlow->GamesVIP()})
        for(auto& game : *rooms) RegisterRoom(*game);
    for(auto rooms : {&gameFlow->QuestGames(), &gameFlow->ExoticGames()})
        for(auto& game : *rooms) {
            RegisterRoom(*game);
            Register({&game->Portal2, &game->Portal4, &game->LobbyPortal}, true);
        }
    for(auto& bundle : additionalBundles) Register(bundle);

    auto& places = config->GameFlowConfig;
    Register(places.LobbyPrefabs, true);
    if(places.VIPLobbyScene) Register(*places.VIPLobbyScene, true);
    if(places.KittyGiftShopScene) Register(*places.KittyGiftShopScene, true);
    if(places.VIPOffersBundle) Register(*places.VIPOffersBundle, true);
    Register({&config->DailyBonusConfig.Bundle, &config->DaubersConfig.AssetBundle, &config->FlagsConfig.AssetBundle,
        &config->ApplicationConfig.AICompanionBundle}, true);
    for(auto& album : config->StickersConfig.Albums) Register({&album.AssetBundle, &album.IconAssetBundle, &album.PromoAssetBundle}, true);

    std::map<std::string, AssetBundleData> bundlesByFileName;
    // The download manager knows packs by file name. If two addresses share a name, the one
    // visited last is kept.
    for(auto& [url, bundle] : bundlesByUrl) bundlesByFileName[bundle.FileName] = bundle;
    DownloadManager::Instance()->RegisterAllAssetBundles(bundlesByFileName);
}

// The views of shop items and offers can also lie in packs.
void PreloadBundlesProvider::RegisterOffers()
{
    for(auto item : config->Get<ShopConfig>().All())
        if(auto& view = item->uiData.prefabData; view && !view->assetBundleUrl.empty()) Register(OffersBundlesProvider::DataOf(*view, true));
    // Cleared before the early return, so that no offers of an earlier update remain when there is
    // no configuration.
    offersToPreload.clear();
    auto offers = OffersManager::Instance();
    if(!offers->OffersConfig()) return;
    for(auto& bundle : OffersBundlesProvider::GetBundles(*offers->OffersConfig(), TimeManager::Instance()->GetTimeMD(),
        offers->GetCurrentSmartOffersLayout())) {
        Register(bundle);
        // Offers are registered in any mode, but are put on the preload list just when they are
        // required and the mode is full.
        if(bundle.Required && offers->Mode() == OffersMode::Full) offersToPreload.push_back(bundle.Url);
    }
}

void PreloadBundlesProvider::RegisterRoom(const Game& game)
{
    // Compares addresses of objects, not names, so the room must be the same object that
    // FindCurrentGames collected.
    bool isNear = firstPriorityGame == &game || std::find(currentGames.begin(), currentGames.end(), &game) != currentGames.end();
    Register({&game.Portal, &game.PortalQuest}, true);
    // These are protected on the device for the rooms near the player; for the others they may be
    // removed to make room. The portals above are protected for each room.
    Register({&game.Splash, &game.Puzzle, &game.Scene}, isNear);
    // Registering it again could undo a protection: if the logo of a distant room lies in the
    // portal's pack, the flag would change from true to false.
    if(!bundlesByUrl.contains(game.Logo.Url)) Register(game.Logo, isNear); // the logo often lies in another of the room's packs
}

void PreloadBundlesProvider::Register(const AssetBundleObject& bundle, bool required)
{
    if(!bundle.Url.empty()) Register(DataOf(bundle, required));
}

// A pack needs a plain file name on the device. One without is reported and left out.
void PreloadBundlesProvider::Register(AssetBundleData bundle)
{
    if(AssetBundlesStatistic::IsPlainName(bundle.FileName)) bundlesByUrl[bundle.Url] = std::move(bundle);
    else Analytic::ReportError("error_register_asset_bundle", fmt::format("Failed to Register assetBundle {}: it names no file", bundle.Url));
}

// ---- The order in which they come

void PreloadBundlesProvider::FillPreloadList()
{
    // The list is read from the front, so the order of these calls is the priority. An address may
    // be appended several times, for instance as a wanted pack and as part of a room; its first
    // place counts.
    bundlesToPreload.clear();
    for(auto& url : highPriorityBundles) Append(url);
    if(firstPriorityGame) AppendRoom(*firstPriorityGame);
    for(auto& game : currentGames) AppendRoom(*game);

    auto& places = config->GameFlowConfig;
    if(places.VIPLobbyScene) Append(*places.VIPLobbyScene);
    Append(places.LobbyPrefabs);
    if(places.KittyGiftShopScene) Append(*places.KittyGiftShopScene);
    if(places.VIPOffersBundle) Append(*places.VIPOffersBundle);
    for(auto& game : config->ApplicationGames.Games) Append(game.Splash);
    for(auto& url : offersToPreload) Append(url);
    for(auto& url : additionalPreloadBundles) Append(url);
    AppendStickers();
    Append(config->ApplicationConfig.AICompanionBundle);
    for(auto& game : gameFlow->ExoticGames()) AppendRoom(*game);
    for(auto bundle : {&config->DailyBonusConfig.Bundle, &config->DaubersConfig.AssetBundle, &config->FlagsConfig.AssetBundle}) Append(*bundle);
}

void PreloadBundlesProvider::Append(const std::string& url)
{
    // Keeps the rule that each listed address is in bundlesByUrl, on which the lookup with at() in
    // GetAssetBundleToPreload relies.
    if(bundlesByUrl.contains(url)) bundlesToPreload.push_back(url);
}

void PreloadBundlesProvider::AppendRoom(const Game& game)
{
    for(auto& url : game.GetAllAssetBundles()) Append(url);
}

// The next album comes when the player has nearly filled the one before it.
void PreloadBundlesProvider::AppendStickers()
{
    const StickerAlbumConfig* previous = nullptr;
    for(auto& album : config->StickersConfig.Albums) {
        // For the first album both numbers are 0, so it is always appended. If the album before
        // has a threshold of 5, the icon and the announcement follow when 15 or fewer of its
        // stickers are missing, and the album itself when 5 or fewer are.
        int missing = previous ? player->StickerInventory().GetOrCreateAlbum(previous->Name).GetRemainingStickersCount(*previous) : 0;
        int threshold = previous ? previous->NextAlbumPromoThreshold : 0;
        if(missing <= threshold + NextAlbumMargin) Append(album.IconAssetBundle), Append(album.PromoAssetBundle);
        if(missing <= threshold) Append(album.AssetBundle);
        previous = &album;
    }
}

// When all packs have failed, as they do without a connection, the first one is tried again at once.
std::optional<AssetBundleData> PreloadBundlesProvider::GetAssetBundleToPreload()
{
    // Removes what needs no preloading any more, with all its repetitions, so the list shrinks as
    // downloads succeed.
    std::erase_if(bundlesToPreload, [](auto& url) { return !DownloadManager::Instance()->IsNeedToPreloadAssetBundle(url); });
    std::optional<AssetBundleData> resting;
    for(auto& url : bundlesToPreload) {
        auto& bundle = bundlesByUrl.at(url);
        // Skipped but left in the list, so the pack gets its turn once the player has given
        // consent.
        if(bundle.NeedConsentForDownload() && !PrivacyPolicyManager::Instance()->HasFileConsent(bundle.FileName)) continue;
        if(!IsResting(url)) return bundle;
        // Remembers the first resting pack in order of priority, not the one that has rested
        // longest. If A and B rest and C doesn't, C is returned; if all three rest, it is A.
        if(!resting) resting = bundle;
    }
    return resting;
}

// A further failure overwrites the time, so the rest starts anew.
void PreloadBundlesProvider::OnPreloadFailed(const std::string& url) { failedAt[url] = clocks.Game(); }

bool PreloadBundlesProvider::IsResting(const std::string& url) const
{
    auto failed = failedAt.find(url);
    // A pack that failed at 100 seconds rests up to, but not including, 130.
    return failed != failedAt.end() && clocks.Game() < failed->second + RestSeconds;
}

// ---- What a screen wants first

void PreloadBundlesProvider::SetCurrentGame(Ref<Game> game)
{
    firstPriorityGameName = game ? game->Name : "";
    highPriorityBundles.clear();
    failedAt.clear(); // the player wants it now
    // A full update, because the chosen room also counts as near, which changes the required flags
    // of its packs. Without a game, the name is empty and the wish is withdrawn.
    UpdateBundles();
}

void PreloadBundlesProvider::SetHighPriorityBundles(const std::vector<AssetBundleObject>& bundles)
{
    highPriorityBundles.clear();
    failedAt.clear();
    for(auto& bundle : bundles) highPriorityBundles.push_back(bundle.Url);
    // Refilling the order is enough here, as no required flag depends on these packs. Those that
    // aren't registered are dropped by Append. A room chosen earlier stays, but comes after them.
    FillPreloadList();
}

void PreloadBundlesProvider::MoveBundleToPreloadTop(const std::string& url)
{
    // A listed pack is rotated to the front and the others keep their order: moving C in A, B, C
    // gives C, A, B. This lasts until the list is filled again.
    auto found = std::find(bundlesToPreload.begin(), bundlesToPreload.end(), url);
    if(found == bundlesToPreload.end()) Append(url);
    else std::rotate(bundlesToPreload.begin(), found, std::next(found));
}

// ---- What no configuration names

void PreloadBundlesProvider::AddAdditionalBundle(const AssetBundleObject& bundle, bool required)
{
    // Kept in a list of its own, because each update clears the table of packs and registers these
    // again. The pack becomes known with the next update.
    if(!bundle.Url.empty()) additionalBundles.push_back(DataOf(bundle, required));
}

void PreloadBundlesProvider::RemoveAdditionalBundle(const AssetBundleObject& bundle)
{
    // Removes one entry per call, so a pack that was added twice stays until it has been removed
    // twice.
    auto found = std::find_if(additionalBundles.begin(), additionalBundles.end(), [&](auto& one) { return one.Url == bundle.Url; });
    if(found != additionalBundles.end()) additionalBundles.erase(found);
}

void PreloadBundlesProvider::AddAdditionalBundleToPreload(const AssetBundleObject& bundle)
{
    // This sets just the place in the order. The pack must also be registered, for instance by
    // AddAdditionalBundle, or Append leaves it out.
    if(!bundle.Url.empty()) additionalPreloadBundles.push_back(bundle.Url);
}

}
