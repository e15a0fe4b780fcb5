#pragma once
#include "core/StickersConfig.h"
#include "model/PlayerField.h"
#include "monetization/ShopItemsPopup.h"
#include "ui/MessagePopup.h"

namespace bingo {

// The album's market. Each double has given the player stars, which he spends here.
class BingoAlbumMarketPopupController : public ShopItemsPopupController {
public:
    void Initialize(const StickerAlbumConfig& newAlbum);
    void OnInfoClick();

protected:
    void OnCreated() override;
    void OnPurchase(OfferActionEventArgs result) override { if(result.Product) HideInternal(false); } // no thanks for stars

private:
    void OnPlayerChanged(const PlayerFields& fields, bool);
    void ShowStars();
    void ShowOffers();

    StickerAlbumConfig album;
    Ref<Label> starsLabel;
    bool sellsStickers = false; // only while an album lacks some
    BOOST_DESCRIBE_CLASS(BingoAlbumMarketPopupController, (ShopItemsPopupController), (OnInfoClick), (), (starsLabel))
};
Ref<BingoAlbumMarketPopupController> ShowBingoAlbumMarketPopup(const StickerAlbumConfig& album, const Mould& loaded = {});

// The player has too few stars for an item. OK shows him how to get more.
class NotEnoughStarsPopupController : public MessagePopupController {
public:
    void Initialize(std::int64_t yourStars, std::int64_t neededStars);
    void OnOkClick() override;

private:
    Ref<Label> starsLabel;
    BOOST_DESCRIBE_CLASS(NotEnoughStarsPopupController, (MessagePopupController), (), (), (starsLabel))
};
Ref<NotEnoughStarsPopupController> ShowNotEnoughStarsPopup(std::int64_t yourStars, std::int64_t neededStars);

}
