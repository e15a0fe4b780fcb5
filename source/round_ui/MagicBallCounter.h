#pragma once
#include "engine/DragItem.h"
#include "engine/Label.h"

namespace bingo {

using namespace engine;
class PlayerFields;

// A magic ball that the player drags. When he lets it go, it lands on a cell or flies back.
class MagicBallFlyItem : public DragItem {
public:
    Event<MagicBallFlyItem*, Ref<SceneObject>> DragDropFinished; // the object under it, if any
    bool IsDroppedOnCell() const { return isDroppedOnCell; }
    void PlayDropOnCellAnimation(SceneObject& cell);
    void FlyHome();

    void OnDrag(Vector2) override; // keeps its centre under the finger

protected:
    void OnCreated() override { home = Owner().Position(); }
    void OnDisabled() override; // a ball doesn't outlast its round
    void OnDragDropStart() override;
    void OnDragDropRelease(Ref<SceneObject> surface) override { DragDropFinished(this, surface); }

private:
    void Vanish() { Owner().Destroy(); }
    float dropOnCellTweenDuration = 0.3f;
    Vector3 home;
    bool isDroppedOnCell = false;

    BOOST_DESCRIBE_CLASS(MagicBallFlyItem, (DragItem), (), (), (dropOnCellTweenDuration))
};

// Creates a new ball when the player begins to drag.
class DragItemCreator : public DragItem {
public:
    Event<Ref<MagicBallFlyItem>> ItemCreated;
    std::size_t ItemIndex = 0; // in itemPrefabs
    Ref<MagicBallFlyItem> CreateItem() { return AddChild(itemPrefabs.at(ItemIndex), Ref(&Owner())); }

protected:
    void OnDragDropStart() override;

private:
    std::vector<Template<MagicBallFlyItem>> itemPrefabs;
    BOOST_DESCRIBE_CLASS(DragItemCreator, (DragItem), (), (), (itemPrefabs))
};

// The player's stock of magic balls. He drags one from here onto a cell. The room decides whether it lands there.
class MagicBallsCounter : public Component {
public:
    void StartRound() { SetRoundActive(true); }
    void StopRound() { SetRoundActive(false); }
    void ToProgressGameMode() { dragItemCreator->ItemIndex = 1; } // the ball looks different in rooms where cards collect things
    void LandOn(SceneObject& cell); // the released ball lands here; a second call uses a copy
    void DropOn(SceneObject& cell) { OnDragDropFinished(dragItemCreator->CreateItem().Get(), &cell); } // without dragging
    void OnHintClick();

protected:
    void OnCreated() override;

private:
    void SetRoundActive(bool value);
    void ShowCount();
    void OnEntitiesChanged(const PlayerFields& fields, bool);
    void OnItemCreated(Ref<MagicBallFlyItem> item);
    void OnDragDropFinished(MagicBallFlyItem* ball, Ref<SceneObject> surface);

    Ref<Label> counterLabel, hint;
    Ref<DragItemCreator> dragItemCreator;
    Ref<SceneObject> hintGroup;
    Ref<MagicBallFlyItem> released; // until it is decided where it lands
    Vector3 releasedAt;
    bool isRoundActive = false;

    BOOST_DESCRIBE_CLASS(MagicBallsCounter, (Component), (OnHintClick), (), (counterLabel, hint, dragItemCreator, hintGroup))
};

}
