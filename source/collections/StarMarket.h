#pragma once
#include "core/StickersConfig.h"
#include "model/PlayerField.h"
#include "monetization/ShopItemsPopup.h"
#include "ui/MessagePopup.h"

namespace bingo {

// What an album's doubles are good for: each has left the player its stars, and here they buy something.
class BingoAlbumMarketPopupController : public ShopItemsPopupController {
public:
    void Initialize(const StickerAlbumConfig& newAlbum);
    void OnInfoClick();

protected:
    void OnCreated() override;
    void OnPurchase(OfferActionEventArgs result) override { if(result.Product) HideInternal(false); } // stars change hands without a word

private:
    void OnPlayerChanged(const PlayerFields& fields, bool);
    void ShowStars();
    void ShowOffers();

    StickerAlbumConfig album;
    Ref<Label> starsLabel;
    bool sellsStickers = false; // only while he lacks any
    BOOST_DESCRIBE_CLASS(BingoAlbumMarketPopupController, (ShopItemsPopupController), (OnInfoClick), (), (starsLabel))
};
Ref<BingoAlbumMarketPopupController> ShowBingoAlbumMarketPopup(const StickerAlbumConfig& album, const Mould& loaded = {});

// He wanted something dearer. The yes leads to how stars are got.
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
