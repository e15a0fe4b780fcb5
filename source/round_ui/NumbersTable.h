#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/BingoRound.h"

namespace bingo {

// One number of the table. It lights up when it is called.
class TableNumber : public Component {
public:
    void Initialize(int number) { label->SetText(std::to_string(number)); }
    void SetActiveState(bool isActive);

private:
    Ref<Sprite> face;
    Ref<Label> label;
    BOOST_DESCRIBE_CLASS(TableNumber, (Component), (), (), (face, label))
};

// All numbers of the round, beside or below the cards. When the player closes the table, the cards get its space.
class TableOfNumbers : public Component {
public:
    Event<> StateChanged; // by the player
    void BeginGame(BingoRound& round);
    void Begin(bool isOpened); // the player's own choice comes first
    bool IsOpened() const { return panel->IsActiveSelf(); }

    // ---- Placement
    Rect LeftBy(Rect room, bool lies) const; // the rest of the room, for the cards
    void StandIn(Rect room, bool lies);

    void OnOpenClick() { Remember(true); }
    void OnCloseClick() { Remember(false); }

protected:
    void OnCreated() override;

private:
    void OnNumberWasCalled(int number) { numbers[std::size_t(number) - 1]->SetActiveState(true); }
    void Remember(bool isOpened);
    void Show(bool isOpened);
    static float ScaleIn(const Rect& room); // for the upright table

    Ref<SceneObject> panel, openButton, closeButton;
    Ref<Sprite> board;
    std::vector<Ref<SceneObject>> letters;
    Template<TableNumber> numberPrefab;
    std::vector<Ref<TableNumber>> numbers;
    float scale = 1;

    BOOST_DESCRIBE_CLASS(TableOfNumbers, (Component), (OnOpenClick, OnCloseClick), (), (panel, openButton, closeButton, board, letters, numberPrefab))
};

}
