#pragma once
#include "core/StickersConfig.h"
#include "engine/Animator.h"
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/Sprite.h"
#include "ui/RewardViews.h"

namespace bingo {

struct StickerAlbum;

// A sticker's place: what belongs there, and how rare it is.
class StickerViewEmpty : public Component {
public:
    Event<StickerViewEmpty*> Clicked;
    void Initialize(const StickerConfig& newSticker);
    const StickerConfig& Sticker() const { return sticker; }
    void OnStickerClick() { Clicked(this); }

protected:
    virtual void ShowRarity(int stars); // none for a rarity that there isn't

private:
    StickerConfig sticker;
    Ref<Label> titleLabel;
    Optional<SceneObject> stars;
    BOOST_DESCRIBE_CLASS(StickerViewEmpty, (Component), (OnStickerClick), (), (titleLabel, stars))
};

// A sticker that the player has: its picture, in the frame of its rarity.
class StickerView : public StickerViewEmpty {
public:
    void Initialize(const StickerConfig& newSticker, bool isNew);

protected:
    void ShowRarity(int stars) override;

private:
    Ref<Sprite> icon, frame;
    Ref<SceneObject> newBadge;
    BOOST_DESCRIBE_CLASS(StickerView, (StickerViewEmpty), (), (), (icon, frame, newBadge))
};

// The frame in which a set shows its stickers: one that ships, or one that the album's own pack brings.
Template<StickerView> FrameOf(const StickerAlbumConfig& album, const StickerSetConfig& set);

// A set on a tile of its own, with how many of its stickers are there.
class StickerSetView : public Component {
public:
    Event<StickerSetView*> Clicked;
    void Initialize(const StickerSetConfig& newSet, int count);
    void UpdateCount(int count);
    void SetGlow(bool isNew); // something has just come to it
    const StickerSetConfig& StickerSet() const { return set; }
    void OnSetClick() { Clicked(this); }

private:
    StickerSetConfig set;
    Ref<Sprite> icon;
    Ref<Label> title, countLabel;
    Ref<SceneObject> completed;
    Optional<Animator> glow;
    BOOST_DESCRIBE_CLASS(StickerSetView, (Component), (OnSetClick), (), (icon, title, countLabel, completed, glow))
};

// An open double page of the album: a set, with what is there, what is missing, and what it brings.
class BingoAlbumPageView : public Component {
public:
    Event<const StickerSetConfig&, int> StickerClicked; // there or not

    void Initialize(const StickerAlbumConfig& newAlbum) { album = newAlbum; }
    void ShowSet(const StickerSetConfig& newSet); // the one that is shown stays as it is
    void InvalidateSet() { lastSet.clear(); }     // until it is shown anew

protected:
    void OnDisabled() override { InvalidateSet(); } // he may have left before its last sticker was there

private:
    Routine CreateStickers(); // one a frame
    void OnStickerClicked(StickerViewEmpty* sticker);

    StickerAlbumConfig album;
    StickerSetConfig set;
    std::string lastSet;
    RoutineHandle creating;
    Ref<Sprite> background, icon;
    Ref<Label> title, progressLabel;
    Ref<ProgressBar> progressBar;
    Ref<SceneObject> progressView, completedView, stickerParents;
    Template<StickerViewEmpty> emptySticker;
    BOOST_DESCRIBE_CLASS(BingoAlbumPageView, (Component), (), (),
        (background, icon, title, progressLabel, progressBar, progressView, completedView, stickerParents, emptySticker))
};

}
