#pragma once
#include "collections/StickerViews.h"
#include "model/StickerShop.h"
#include "ui/PopupController.h"

namespace bingo {

// Tears a pack open and deals its stickers, the new ones first. Then each new one flies to its set, and each double to the stars.
// The player owns all of it already: the counters start at their former values, and catch up.
class BingoAlbumStickersPackPopupController : public AnimatedPopupController {
public:
    void Initialize(const StickerPackResult& result, const StickerAlbumConfig& newAlbum, const Mould& albumIcon);
    bool NeedToOpenAlbum() const { return needToOpenAlbum; }
    void OnOpenAlbumClick();

protected:
    void OnFirstFrame() override;

private:
    struct TitleTemplate {
        std::string Text, Voiceover;
        BOOST_DESCRIBE_CLASS(TitleTemplate, (), (Text, Voiceover), (), ())
    };
    struct Card {
        const StickerPackItem* item;
        Ref<StickerView> view;
        Template<StickerView> frame;
    };

    void ShowPackIcon(const std::string& name);
    void ShowSets();
    const StickerConfig* Find(const StickerPackItem& item) const;
    Routine OpenPack();
    Routine Deal();
    Routine Fly(Card card);
    void Land(const StickerPackItem& item);
    void ShowStars(int added);

    StickerAlbumConfig album;
    std::vector<StickerPackItem> sortedStickers;
    std::vector<Card> cards;
    std::size_t landed = 0;
    std::map<std::string, int> stickersCount; // by set, as its tile shows it now
    std::map<std::string, Ref<StickerSetView>> tiles;
    std::int64_t marketBalance = 0;
    bool needToOpenAlbum = false;

    Ref<Sprite> pack;
    Ref<Label> titleLabel, messageLabel, albumProgressLabel, marketBalanceLabel, marketAdditionalStarsLabel;
    Ref<SceneObject> rays, buttons, stickers, stickerSetViews, marketAnimationTarget, albumIconParent, confetti;
    std::vector<TitleTemplate> titleTemplates;
    std::string oneSticker, manyStickers; // {0} is the number
    BOOST_DESCRIBE_CLASS(BingoAlbumStickersPackPopupController, (AnimatedPopupController), (OnOpenAlbumClick), (),
        (pack, titleLabel, messageLabel, albumProgressLabel, marketBalanceLabel, marketAdditionalStarsLabel, rays, buttons, stickers, stickerSetViews,
        marketAnimationTarget, albumIconParent, titleTemplates, oneSticker, manyStickers, confetti))
};
Ref<BingoAlbumStickersPackPopupController> ShowBingoAlbumStickersPackPopup(const StickerPackResult& result, const StickerAlbumConfig& album,
    const Mould& albumIcon = {}, const Mould& loaded = {});

}
