#pragma once
#include "engine/Label.h"
#include "engine/ProgressBar.h"
#include "engine/ScrollView.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

class Game;
class PatternView;
class PuzzleView;

enum class CollectionKind { Puzzles, Patterns };

// A room, and how far the player is with its picture or its special pattern. A tap tells more.
class CollectionItemView : public Component {
public:
    void Initialize(CollectionKind kind, Ref<Game> game, bool isLocked);
    void OnItemClick();

private:
    CollectionKind kind = CollectionKind::Puzzles;
    Held<Game> game;
    int count = 0, maxCount = 0;
    Ref<PuzzleView> puzzleView;
    Ref<PatternView> patternView;
    Ref<Label> title, progressLabel;
    Ref<ProgressBar> progressBar;
    Ref<SceneObject> lockedState, unlockedState, completedState;
    BOOST_DESCRIBE_CLASS(CollectionItemView, (Component), (OnItemClick), (),
        (puzzleView, patternView, title, progressLabel, progressBar, lockedState, unlockedState, completedState))
};

// What the player gathers in the rooms, of one kind at a time.
class CollectionsTab : public Component {
public:
    void Show(CollectionKind kind);

private:
    Ref<ScrollView> window;
    Ref<SceneObject> items;
    Template<CollectionItemView> item;
    BOOST_DESCRIBE_CLASS(CollectionsTab, (Component), (), (), (window, items, item))
};

}
