#pragma once
#include "collections/StickerViews.h"
#include "engine/Animator.h"
#include "model/PlayerField.h"
#include "ui/PopupController.h"

namespace bingo {

// A speech bubble that shows for a moment, unless it is hidden before.
class AlbumBubble : public Component {
public:
    void ShowFor(float seconds); // starts again if the bubble is showing already
    void Hide();

private:
    Routine Show(float seconds);
    RoutineHandle showing;
    BOOST_DESCRIBE_CLASS(AlbumBubble, (Component), (), (), ())
};

// The album: an overview with all sets, the progress and the reward, and a page for each set.
class BingoAlbumPopupController : public AnimatedPopupController {
public:
    void Initialize(const StickerAlbumConfig& newAlbum, const std::optional<StickerAlbumConfig>& next);
    const StickerAlbumConfig& Album() const { return album; }
    void ShowNew(const std::set<std::string>& setNames); // makes the sets with new stickers glow

    void OnMarketClick();
    void OnInfoClick();
    void OnAllAlbumsClick();
    void OnRewardClick() { rewardBubble->ShowFor(BubbleSeconds); }
    void OnSetRewardClick() { setRewardBubble->ShowFor(BubbleSeconds); }
    void OnBackClick();
    void OnPreviousClick() { Leaf(-1); }
    void OnNextClick() { Leaf(1); }

protected:
    void OnFirstFrame() override;
    void OnCloseClicked() override; // on a page, this leads back to the sets

private:
    enum class PopupState { Content, Page };
    static constexpr float BubbleSeconds = 2, PromoDelaySeconds = 2, PromoSeconds = 3;

    void OnPlayerChanged(const PlayerFields& fields, bool);
    void ShowContent();
    Routine CreateSets(); // one a frame
    void OnSetClicked(StickerSetView* set);
    void OnStickerClicked(const StickerSetConfig& set, int index);
    void ShowState(PopupState next);
    void ShowSet(int index);
    void Leaf(int sets); // not beyond the first or the last
    void HideBubbles();
    Task<> ShowCover();
    bool NeedToShowPromo() const;
    Task<> LoadPromo();
    Routine WaitAndShowPromo();

    StickerAlbumConfig album;
    std::optional<StickerAlbumConfig> nextAlbum;
    PopupState state = PopupState::Content;
    int shownSet = 0;
    std::vector<Ref<StickerSetView>> sets;
    std::set<std::string> newSets;
    Ref<SceneObject> content, pages, cover, setsParent, albumCompleted, previousButton, nextButton, promoAnchor;
    Ref<Label> starsLabel, progressLabel, promoCounter;
    Ref<ProgressBar> progressBar;
    Ref<RewardView> rewardView, setRewardView;
    Ref<Sprite> paper, chest, setChest;
    Ref<AlbumBubble> rewardBubble, setRewardBubble, promoBubble;
    Ref<BingoAlbumPageView> page;
    Template<StickerSetView> stickerSet;
    BOOST_DESCRIBE_CLASS(BingoAlbumPopupController, (AnimatedPopupController),
        (OnMarketClick, OnInfoClick, OnAllAlbumsClick, OnRewardClick, OnSetRewardClick, OnBackClick, OnPreviousClick, OnNextClick), (),
        (content, pages, cover, setsParent, albumCompleted, previousButton, nextButton, promoAnchor, starsLabel, progressLabel,
        promoCounter, progressBar, rewardView, setRewardView, paper, chest, setChest, rewardBubble, setRewardBubble, promoBubble, page, stickerSet))
};
Ref<BingoAlbumPopupController> ShowBingoAlbumPopup(const StickerAlbumConfig& album, const std::optional<StickerAlbumConfig>& next = {},
    const Mould& loaded = {});

}
