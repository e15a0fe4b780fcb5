#include "collections/BingoAlbumManager.h"
#include "analytics/Analytic.h"
#include "collections/AlbumPopups.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/Logger.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/GameLogicAdapter.h"
#include "ui/PopupExtensions.h"

namespace bingo {

REGISTER(BingoAlbumManager);

void BingoAlbumManager::UniqueAwake() { GameLogicAdapter::StickerPackGranted.Add(this, &BingoAlbumManager::OnStickerPackGranted); }

void BingoAlbumManager::OnStickerPackGranted(const std::string& packName, const std::string& context) { ShowStickerPackPopupSequence(packName, context).Forget(); }

const StickerAlbumConfig* BingoAlbumManager::GetActiveAlbum() const
{
    for(auto& album : GameContext::BingoConfig->StickersConfig.Albums)
        if(Player::Instance()->StickerInventory().GetAlbumStickersCount(album.Name) < album.GetTotalStickerCount()) return &album;
    return nullptr;
}

const StickerAlbumConfig* BingoAlbumManager::GetActiveOrLastAlbum() const
{
    auto& albums = GameContext::BingoConfig->StickersConfig.Albums;
    auto active = GetActiveAlbum();
    return active || albums.empty() ? active : &albums.back();
}

Ref<BingoAlbumPopupController> BingoAlbumManager::ShowBingoAlbum()
{
    auto album = GetActiveOrLastAlbum();
    if(!album || album->StickerSets.empty()) return {};
    return ShowBingoAlbumPopup(*album);
}

std::optional<OpenedStickerPack> BingoAlbumManager::GiveStickerPack(const std::string& packName, const std::string& source)
{
    auto album = GetActiveAlbum();
    auto result = album ? OpenStickerPack(*album, packName) : std::nullopt;
    if(!result) return {};
    SendStickerPackAnalytics(*album, packName, *result, source);
    return OpenedStickerPack{*album, *result, UnseenPrize(result->TotalRewards.value_or(RewardItems()))};
}

Task<> BingoAlbumManager::ShowStickerPackPopupSequence(std::optional<OpenedStickerPack> opened)
{
    if(!opened) co_return;
    auto& [album, result, prize] = *opened;
    auto pack = co_await Closed(ShowBingoAlbumStickersPackPopup(result, album), DestroyToken());
    for(auto& set : result.CompletedSets) {
        prize.Show(set.CompletionReward);
        co_await Closed(ShowBingoAlbumCompletedPopup("Set complete!", fmt::format("Every sticker of {} is yours!", set.Title), set.CompletionReward), DestroyToken());
    }
    prize.Show();
    if(result.IsAlbumCompleted)
        co_await Closed(ShowBingoAlbumCompletedPopup("Album complete!", "Not a single place is empty. This is for a true collector:", album.CompletionReward), DestroyToken());
    if(pack && pack->NeedToOpenAlbum()) co_await Closed(ShowBingoAlbum(), DestroyToken());
}

std::optional<StickerPackResult> BingoAlbumManager::OpenStickerPack(const StickerAlbumConfig& album, const std::string& packName)
{
    if(packName.empty()) return {};
    if(auto pack = GameContext::BingoConfig->StickersConfig.GetPackByName(packName)) return Player::Instance()->OpenStickerPack(*pack, album);
    Logger::LogError("Cannot open sticker pack: pack configuration not found for '" + packName + "'", "ALBUM");
    return {};
}

void BingoAlbumManager::SendStickerPackAnalytics(const StickerAlbumConfig& album, const std::string& packName, const StickerPackResult& result, const std::string& source)
{
    auto player = Player::Instance();
    auto& owned = player->StickerInventory().GetOrCreateAlbum(album.Name);
    int level = player->Level(), day = player->Statistic().GetCurrentDay();
    Analytic::SendEvent("get_stickers", {{"album_name", album.Name}, {"sticker_pack", packName}, {"total_stickers", int(result.AllStickers.size())},
        {"unique_stickers", int(std::ranges::count(result.AllStickers, true, &StickerPackItem::IsNew))}, {"level", level}, {"day", day},
        {"collected_stickers", owned.GetCollectedStickersCount()}, {"source", source}});
    for(auto& set : result.CompletedSets)
        Analytic::SendEvent("album_set_completed", {{"album_name", album.Name}, {"set_number", album.GetSetIndex(set.Name)}, {"level", level}, {"day", day},
            {"completed_sets", owned.GetCompletedSetsCount()}});
    if(result.IsAlbumCompleted) Analytic::SendEvent("album_completed", {{"album_name", album.Name}, {"level", level}, {"day", day}});
}

}
