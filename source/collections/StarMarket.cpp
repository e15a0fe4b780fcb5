/*
 * Shows a shop in which stars buy an album's offers, and the message for a player who has too few.
 * The market follows the player's sticker inventory: a change updates the star count, and once no
 * album lacks stickers, the offers are rebuilt without sticker packs. Both popups pass requests
 * for further explanation to the album manager.
 */
#include "collections/StarMarket.h"
#include "collections/AlbumPopups.h"
#include "collections/BingoAlbumManager.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(BingoAlbumMarketPopupController);
REGISTER(NotEnoughStarsPopupController);

Ref<BingoAlbumMarketPopupController> ShowBingoAlbumMarketPopup(const StickerAlbumConfig& album, const Mould& loaded)
{
    return PopupsManager::Instance()->Open<BingoAlbumMarketPopupController>("BingoAlbumMarket", PopupMode::Unique,
        [&](auto& popup) { popup.Initialize(album); }, loaded);
}

Ref<NotEnoughStarsPopupController> ShowNotEnoughStarsPopup(std::int64_t yourStars, std::int64_t neededStars)
{
    return PopupsManager::Instance()->Open<NotEnoughStarsPopupController>("NotEnoughStars", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(yourStars, neededStars); });
}

// ---- The market

void BingoAlbumMarketPopupController::OnCreated()
{
    Player::Instance()->EntitiesChanged.Add(this, &BingoAlbumMarketPopupController::OnPlayerChanged);
    ShowStars();
}

void BingoAlbumMarketPopupController::Initialize(const StickerAlbumConfig& newAlbum)
{
    // Opening the market again for the same album leaves the offers on show as they are.
    if(album.Name == newAlbum.Name) return; // it is open already
    album = newAlbum;
    SetSource(PurchaseSource::StickerMarket);
    ShowOffers();
}

void BingoAlbumMarketPopupController::ShowStars()
{
    starsLabel->SetText(FormatUtility::FormatWithThousandsSeparator(Player::Instance()->StickerInventory().Stars));
}

void BingoAlbumMarketPopupController::OnPlayerChanged(const PlayerFields& fields, bool)
{
    if(!fields.Contains(PlayerField::StickerInventory)) return;
    ShowStars();
    // ShowOffers clears sellsStickers, so later changes don't rebuild the list again.
    if(sellsStickers && !BingoAlbumManager::Instance()->GetActiveAlbum()) ShowOffers(); // the last album has just become full
}

void BingoAlbumMarketPopupController::ShowOffers()
{
    // A copy, because the filter below must not remove offers from the album's own list.
    auto items = album.Market;
    sellsStickers = BingoAlbumManager::Instance()->GetActiveAlbum();
    // An offer goes if its reward names a sticker pack. Other rewards stay on sale even when all
    // albums are full.
    if(!sellsStickers) std::erase_if(items, [](auto& item) { return !RewardUtility::GetStickerPack(ShopOffer::Read(item).reward).empty(); });
    ShowItems(items);
}

void BingoAlbumMarketPopupController::OnInfoClick() { BingoAlbumManager::Instance()->ShowBingoAlbumInfo(album, AlbumInfoPage::Default).Forget(); }

// ---- Too dear

void NotEnoughStarsPopupController::Initialize(std::int64_t yourStars, std::int64_t neededStars)
{
    starsLabel->SetText(fmt::format("{} / {}", FormatUtility::FormatWithThousandsSeparator(yourStars),
        FormatUtility::FormatWithThousandsSeparator(neededStars)));
}

void NotEnoughStarsPopupController::OnOkClick()
{
    // The help is started without waiting for it, so this message can close right away.
    BingoAlbumManager::Instance()->ShowHowToGetStars().Forget();
    HideInternal(true);
}

}
