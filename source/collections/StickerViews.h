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

// The empty place of a sticker, with its name and rarity.
class StickerViewEmpty : public Component {
public:
    Event<StickerViewEmpty*> Clicked;
    void Initialize(const StickerConfig& newSticker);
    const StickerConfig& Sticker() const { return sticker; }
    void OnStickerClick() { Clicked(this); }

protected:
    virtual void ShowRarity(int stars); // shows no stars for an unknown rarity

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

// The template for a set's stickers. It ships with the game, or comes in the album's pack.
Template<StickerView> FrameOf(const StickerAlbumConfig& album, const StickerSetConfig& set);

// A set's tile, with the number of stickers that the player has.
class StickerSetView : public Component {
public:
    Event<StickerSetView*> Clicked;
    void Initialize(const StickerSetConfig& newSet, int count);
    void UpdateCount(int count);
    void SetGlow(bool isNew); // it has new stickers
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

// An open double page of the album, with one set: the player's stickers, and empty places for the others.
class BingoAlbumPageView : public Component {
public:
    Event<const StickerSetConfig&, int> StickerClicked; // also for empty places

    void Initialize(const StickerAlbumConfig& newAlbum) { album = newAlbum; }
    void ShowSet(const StickerSetConfig& newSet); // does nothing if the set is showing already
    void InvalidateSet() { lastSet.clear(); }     // the next ShowSet draws it again

protected:
    void OnDisabled() override { InvalidateSet(); } // the page may have been left half drawn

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
