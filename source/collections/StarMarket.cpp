#include "collections/StarMarket.h"
#include "core/FormatUtility.h"
#include "core/StickersConfig.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(BingoAlbumMarketPopupController);
REGISTER(NotEnoughStarsPopupController);

Ref<BingoAlbumMarketPopupController> ShowBingoAlbumMarketPopup(const StickerAlbumConfig& album)
{
    return PopupsManager::Instance()->Open<BingoAlbumMarketPopupController>("BingoAlbumMarket", PopupMode::Unique, [&](auto& popup) { popup.Initialize(album); });
}

Ref<AnimatedPopupController> ShowBingoAlbumInfoPopup()
{
    return PopupsManager::Instance()->Open<AnimatedPopupController>("BingoAlbumInfo", PopupMode::Default);
}

Ref<NotEnoughStarsPopupController> ShowNotEnoughStarsPopup(std::int64_t yourStars, std::int64_t neededStars)
{
    return PopupsManager::Instance()->Open<NotEnoughStarsPopupController>("NotEnoughStars", PopupMode::Default, [&](auto& popup) { popup.Initialize(yourStars, neededStars); });
}

// ---- The market

void BingoAlbumMarketPopupController::OnCreated()
{
    ShopItemsPopupController::OnCreated();
    Player::Instance()->EntitiesChanged.Add(this, &BingoAlbumMarketPopupController::OnPlayerChanged);
    ShowStars();
}

void BingoAlbumMarketPopupController::Initialize(const StickerAlbumConfig& album) { ShowOffers(shop->Offers({&album.Market})); }
void BingoAlbumMarketPopupController::ShowStars() { starsLabel->SetText(FormatUtility::FormatWithThousandsSeparator(Player::Instance()->StickerInventory().Stars)); }
void BingoAlbumMarketPopupController::OnInfoClick() { ShowBingoAlbumInfoPopup(); }

// ---- Too dear

void NotEnoughStarsPopupController::Initialize(std::int64_t yourStars, std::int64_t neededStars)
{
    starsLabel->SetText(fmt::format("{} / {}", FormatUtility::FormatWithThousandsSeparator(yourStars), FormatUtility::FormatWithThousandsSeparator(neededStars)));
}

void NotEnoughStarsPopupController::OnOkClick()
{
    HideInternal(true);
    ShowBingoAlbumInfoPopup();
}

}
