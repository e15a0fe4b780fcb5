#pragma once
#include "content/PackDoor.h"
#include "core/StickersConfig.h"
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "model/GameFlow.h"
#include "ui/PoolableScrollView.h"

namespace bingo {

class PatternView;
class PuzzleView;
enum class CollectionKind { Puzzles, Patterns };

// A room, and the player's progress with its puzzle or special pattern.
struct CollectionModel {
    CollectionKind Kind = CollectionKind::Puzzles;
    Held<bingo::Game> Game;
    int Count = 0, MaxCount = 0;
    bool IsLocked = false;
    bool IsCompleted() const { return !IsLocked && Count >= MaxCount; }
    bool operator==(const CollectionModel& other) const { return Game == other.Game; }
};

// A room's puzzle or pattern. A tap shows more about it.
class CollectionItemView : public PoolableObject {
public:
    void Show(const CollectionModel& shown);
    void OnItemClick();

private:
    CollectionModel model;
    Ref<PuzzleView> puzzleView;
    Ref<PatternView> patternView;
    Ref<Label> title, progressLabel;
    Ref<ProgressBar> progressBar;
    Ref<SceneObject> lockedState, unlockedState, completedState;
    BOOST_DESCRIBE_CLASS(CollectionItemView, (PoolableObject), (OnItemClick), (),
        (puzzleView, patternView, title, progressLabel, progressBar, lockedState, unlockedState, completedState))
};

class CollectionItem : public ScrollItem<CollectionItemView, CollectionModel> {
protected:
    void InitializeView(CollectionItemView& view) override { view.Show(Model()); }
    BOOST_DESCRIBE_CLASS(CollectionItem, (ScrollItem), (), (), ())
};

// The rooms of one kind, below a heading with the number of complete ones. A tap on the heading folds them away.
class CollectionsSubTab : public PoolableScrollView<CollectionItem, CollectionItemView, CollectionModel> {
public:
    Event<> Changed;
    void Initialize(const std::string& newTitle, const std::vector<CollectionModel>& rooms);
    void OnFoldClick();
    void EnableScroll(bool) override {}

protected:
    void InitializeItem(CollectionItem& item, const CollectionModel& room) override { item.Initialize(viewTemplate, viewsPool, room); }
    void LateUpdate() override { if(grid->Owner().IsActiveSelf()) PoolableScrollView::LateUpdate(); }

private:
    Ref<Label> title, progressLabel;
    Ref<Sprite> arrow;
    BOOST_DESCRIBE_CLASS(CollectionsSubTab, (PoolableScrollView), (OnFoldClick), (), (title, progressLabel, arrow))
};

// A sticker album that the player fills, or has filled.
class AlbumCollectionItem : public Component {
public:
    void Initialize(const StickerAlbumConfig& shown, int collected, int total);
    void OnAlbumClick();

private:
    Task<> ShowCover(StickerAlbumConfig shown);

    void OnDownloaded();

    StickerAlbumConfig album;
    Ref<PackDoor> download;
    Ref<Label> progressLabel;
    Ref<ProgressBar> progressBar;
    Ref<SceneObject> albumIconParent, completedState;
    BOOST_DESCRIBE_CLASS(AlbumCollectionItem, (Component), (OnAlbumClick), (),
        (download, progressLabel, progressBar, albumIconParent, completedState))
};

// All albums up to the one that the player fills now.
class AlbumsSubTab : public Component {
public:
    Event<> Changed;
    void Initialize();
    void OnFoldClick() { SetValue(!items->IsActiveSelf()); }
    void SetValue(bool isExpanded);

private:
    Ref<SceneObject> items;
    Ref<Label> progressLabel;
    Ref<Sprite> arrow;
    Template<AlbumCollectionItem> item;
    BOOST_DESCRIBE_CLASS(AlbumsSubTab, (Component), (OnFoldClick), (), (items, progressLabel, arrow, item))
};

// The player's collections: either puzzles and sticker albums, or patterns.
class CollectionsTab : public Component {
public:
    void Show(CollectionKind kind);

protected:
    void OnCreated() override;

private:
    void OnFolded();
    void Arrange(bool fromTheTop);

    CollectionKind shownKind = CollectionKind::Puzzles;
    Ref<ScrollView> window;
    Ref<Table> table;
    Ref<AlbumsSubTab> albumsSubTab;
    Ref<CollectionsSubTab> classicSubTab, vipSubTab, exoticBingoSubTab;
    BOOST_DESCRIBE_CLASS(CollectionsTab, (Component), (), (), (window, table, albumsSubTab, classicSubTab, vipSubTab, exoticBingoSubTab))
};

}
