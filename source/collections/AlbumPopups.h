#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "model/PlayerField.h"
#include "model/StickerShop.h"
#include "ui/PopupController.h"
#include "ui/RewardViews.h"

namespace bingo {

// A sticker that the player has: its picture in the frame of its rarity. Tapped, it tells its story.
class StickerView : public Component {
public:
    void Initialize(const StickerConfig& sticker);
    void OnStickerClick();

private:
    Ref<Sprite> icon, frame;
    Ref<Label> title;
    StickerConfig sticker;
    BOOST_DESCRIBE_CLASS(StickerView, (Component), (OnStickerClick), (), (icon, frame, title))
};

// The open book: a set on two pages, with the stickers that are there and the places of those that aren't. It can be leafed.
class BingoAlbumPopupController : public AnimatedPopupController {
public:
    void Initialize(const StickerAlbumConfig& album);
    void OnMarketClick();
    void OnInfoClick();
    void OnPreviousClick() { Leaf(-1); }
    void OnNextClick() { Leaf(1); }

private:
    void OnPlayerChanged(const PlayerFields& fields, bool) { if(fields.Contains(PlayerField::StickerInventory)) ShowStars(); }
    void ShowStars();
    void Leaf(int sets);
    void ShowSet();

    StickerAlbumConfig album;
    int shownSet = 0;
    Ref<Label> title, progress, reward, rewardTitle, starsLabel;
    Ref<Sprite> chest, icon;
    Ref<SceneObject> stickers, previousButton, nextButton;
    Template<StickerView> sticker;
    Template<> slot;
    BOOST_DESCRIBE_CLASS(BingoAlbumPopupController, (AnimatedPopupController), (OnMarketClick, OnInfoClick, OnPreviousClick, OnNextClick), (), (previousButton, nextButton, title, progress, reward, rewardTitle, starsLabel, chest, icon, stickers, sticker, slot))
};
Ref<BingoAlbumPopupController> ShowBingoAlbumPopup(const StickerAlbumConfig& album);

// A pack is torn open, and its stickers come out one after the other, the new ones first.
class BingoAlbumStickersPackPopupController : public AnimatedPopupController {
public:
    void Initialize(const StickerPackResult& result, const StickerAlbumConfig& album);
    bool NeedToOpenAlbum() const { return needToOpenAlbum; }
    void OnOpenAlbumClick();

protected:
    void OnFirstFrame() override;

private:
    Routine OpenPack();

    Ref<Sprite> pack;
    Ref<Label> message;
    Ref<SceneObject> rays, buttons, stickers;
    Template<StickerView> sticker;
    Template<> effect;
    std::vector<StickerPackItem> sortedStickers;
    std::vector<StickerConfig> shown; // the same, as they look
    std::string progress;
    bool needToOpenAlbum = false;
    BOOST_DESCRIBE_CLASS(BingoAlbumStickersPackPopupController, (AnimatedPopupController), (OnOpenAlbumClick), (), (pack, message, rays, buttons, stickers, sticker, effect))
};
Ref<BingoAlbumStickersPackPopupController> ShowBingoAlbumStickersPackPopup(const StickerPackResult& result, const StickerAlbumConfig& album);

// A set or a whole album is full, and what that is worth.
class BingoAlbumCompletedPopupController : public AnimatedPopupController {
public:
    void Initialize(const std::string& title, const std::string& text, const RewardItems& reward);

private:
    Ref<Label> title, text;
    Ref<RewardView> rewardView;
    Ref<SceneObject> front;
    Template<> effect;
    BOOST_DESCRIBE_CLASS(BingoAlbumCompletedPopupController, (AnimatedPopupController), (), (), (title, text, rewardView, front, effect))
};
Ref<BingoAlbumCompletedPopupController> ShowBingoAlbumCompletedPopup(const std::string& title, const std::string& text, const RewardItems& reward);

// One sticker, large, with its story.
class BingoAlbumStickerInfoPopupController : public AnimatedPopupController {
public:
    void Initialize(const StickerConfig& sticker);

private:
    Ref<Label> title, text;
    Ref<Sprite> icon, frame;
    Ref<Label> name;
    BOOST_DESCRIBE_CLASS(BingoAlbumStickerInfoPopupController, (AnimatedPopupController), (), (), (title, text, icon, frame, name))
};
Ref<BingoAlbumStickerInfoPopupController> ShowBingoAlbumStickerInfoPopup(const StickerConfig& sticker);

// The lobby's way to the album.
class BingoAlbumIcon : public Component {
public:
    void OnAlbumClick();
    BOOST_DESCRIBE_CLASS(BingoAlbumIcon, (Component), (OnAlbumClick), (), ())
};

}
