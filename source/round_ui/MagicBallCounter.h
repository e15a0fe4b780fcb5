#pragma once
#include "engine/DragItem.h"
#include "engine/Label.h"

namespace bingo {

using namespace engine;
class PlayerFields;

// A magic ball under the player's finger. Let go, it lands on a cell or flies home.
class MagicBallFlyItem : public DragItem {
public:
    Event<MagicBallFlyItem*, Ref<SceneObject>> DragDropFinished; // over what, or nothing
    bool IsDroppedOnCell() const { return isDroppedOnCell; }
    void PlayDropOnCellAnimation(SceneObject& cell);
    void FlyHome();

    void OnDrag(Vector2) override; // its middle stays under the finger

protected:
    void OnCreated() override { home = Owner().Position(); }
    void OnDragDropStart() override;
    void OnDragDropRelease(Ref<SceneObject> surface) override { DragDropFinished(this, surface); }

private:
    void Vanish() { Owner().Destroy(); }
    float dropOnCellTweenDuration = 0.3f;
    Vector3 home;
    bool isDroppedOnCell = false;

    BOOST_DESCRIBE_CLASS(MagicBallFlyItem, (DragItem), (), (), (dropOnCellTweenDuration))
};

// Gives a new ball to the finger that drags it.
class DragItemCreator : public DragItem {
public:
    Event<Ref<MagicBallFlyItem>> ItemCreated;
    std::size_t ItemIndex = 0; // of the balls that there are
    Ref<MagicBallFlyItem> CreateItem() { return AddChild(itemPrefabs.at(ItemIndex), Ref(&Owner())); }

protected:
    void OnDragDropStart() override;

private:
    std::vector<Template<MagicBallFlyItem>> itemPrefabs;
    BOOST_DESCRIBE_CLASS(DragItemCreator, (DragItem), (), (), (itemPrefabs))
};

// How many magic balls the player has. He drags one from here onto a cell; whoever knows the rules says where it lands.
class MagicBallsCounter : public Component {
public:
    void StartRound() { SetRoundActive(true); }
    void StopRound() { SetRoundActive(false); }
    void ToProgressGameMode() { dragItemCreator->ItemIndex = 1; } // there the ball wears the rooms' medal
    void LandOn(SceneObject& cell); // the ball that was just let go; on further cells, copies of it
    void DropOn(SceneObject& cell) { OnDragDropFinished(dragItemCreator->CreateItem().Get(), &cell); } // without the player's hand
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
    Ref<MagicBallFlyItem> released; // while it is being decided what comes of it
    Vector3 releasedAt;
    bool isRoundActive = false;

    BOOST_DESCRIBE_CLASS(MagicBallsCounter, (Component), (OnHintClick), (), (counterLabel, hint, dragItemCreator, hintGroup))
};

}
