#pragma once
#include "collections/StickerViews.h"
#include "content/PackDoor.h"
#include "ui/PopupController.h"

namespace bingo {

// Celebrates a full set, with its reward.
class BingoAlbumStickerSetCompletedPopupController : public AnimatedPopupController {
public:
    void Initialize(const StickerSetConfig& set);

private:
    Ref<Sprite> icon;
    Ref<Label> setTitle;
    Ref<RewardView> rewardView;
    BOOST_DESCRIBE_CLASS(BingoAlbumStickerSetCompletedPopupController, (AnimatedPopupController), (), (), (icon, setTitle, rewardView))
};
Ref<BingoAlbumStickerSetCompletedPopupController> ShowBingoAlbumStickerSetCompletedPopup(const StickerSetConfig& set, const Mould& loaded = {});

// Celebrates a full album, with its reward and the last sticker of each set.
class BingoAlbumCompletedPopupController : public AnimatedPopupController {
public:
    void Initialize(const StickerAlbumConfig& newAlbum);

protected:
    void OnFirstFrame() override;

private:
    Routine ShowStickers(); // one a frame
    StickerAlbumConfig album;
    Ref<SceneObject> stickerAnchors;
    Ref<RewardView> rewardView;
    BOOST_DESCRIBE_CLASS(BingoAlbumCompletedPopupController, (AnimatedPopupController), (), (), (stickerAnchors, rewardView))
};
Ref<BingoAlbumCompletedPopupController> ShowBingoAlbumCompletedPopup(const StickerAlbumConfig& album, const Mould& loaded = {});

// One sticker, large. Its story shows only if the player has it.
class BingoAlbumStickerInfoPopupController : public AnimatedPopupController {
public:
    void Initialize(const StickerAlbumConfig& album, const StickerSetConfig& set, int index, bool isOwned);

private:
    Ref<Label> title, descriptionLabel;
    Ref<SceneObject> stickerViewAnchor, emptyStickerDescriptionView;
    Ref<StickerViewEmpty> stickerViewEmpty;
    BOOST_DESCRIBE_CLASS(BingoAlbumStickerInfoPopupController, (AnimatedPopupController), (), (),
        (title, descriptionLabel, stickerViewAnchor, emptyStickerDescriptionView, stickerViewEmpty))
};
Ref<BingoAlbumStickerInfoPopupController> ShowBingoAlbumStickerInfoPopup(const StickerAlbumConfig& album, const StickerSetConfig& set,
    int index, bool isOwned, const Mould& loaded = {});

// How the album works, in pages to leaf through.
enum class AlbumInfoPage { Default, HowToGetStars };
class BingoAlbumInfoPopupController : public AnimatedPopupController {
public:
    void Initialize(AlbumInfoPage page);
    void OnPreviousClick() { ShowPage(shownPage - 1); }
    void OnNextClick() { ShowPage(shownPage + 1); }

protected:
    void OnFirstFrame() override;

private:
    static constexpr int StarsPage = 3;
    void ShowPage(int page); // does nothing if there is no such page
    int shownPage = 0;
    Ref<SceneObject> pages, previousButton, nextButton, dots;
    Template<Sprite> dot;
    BOOST_DESCRIBE_CLASS(BingoAlbumInfoPopupController, (AnimatedPopupController), (OnPreviousClick, OnNextClick), (),
        (pages, previousButton, nextButton, dots, dot))
};
Ref<BingoAlbumInfoPopupController> ShowBingoAlbumInfoPopup(AlbumInfoPage page = AlbumInfoPage::Default, const Mould& loaded = {});

// Invites the player to an album that isn't on the device yet. After its download, the album opens by itself.
class BingoAlbumPromoPopupController : public AnimatedPopupController {
public:
    void Initialize(const StickerAlbumConfig& newAlbum);
    void OnAlbumClick() { download->Enter(); }
    int SetDepth(int depth) override;

private:
    void OnOpened() { OpenAlbum().Forget(); }
    Task<> OpenAlbum(); // above this popup, which closes after the album
    StickerAlbumConfig album;
    bool isOpening = false;
    Ref<Label> bingoRewardLabel;
    Ref<SceneObject> albumButton;
    Ref<PackDoor> download;
    BOOST_DESCRIBE_CLASS(BingoAlbumPromoPopupController, (AnimatedPopupController), (OnAlbumClick), (), (bingoRewardLabel, albumButton, download))
};
Ref<BingoAlbumPromoPopupController> ShowBingoAlbumPromoPopup(const StickerAlbumConfig& album, const Mould& loaded = {});

}
