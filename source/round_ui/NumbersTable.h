#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/BingoRound.h"

namespace bingo {

// One number of the table: it shines once it was called.
class TableNumber : public Component {
public:
    void Initialize(int number) { label->SetText(std::to_string(number)); }
    void SetActiveState(bool isActive);

private:
    Ref<Sprite> face;
    Ref<Label> label;
    BOOST_DESCRIBE_CLASS(TableNumber, (Component), (), (), (face, label))
};

// All numbers of the round with who has a bingo, over the cards. It stays as the player left it, in the next round too.
class TableOfNumbers : public Component {
public:
    void BeginGame(BingoRound& round, int playersCount);
    void Open(bool animated);
    void Close(bool animated);
    void SetCompact(bool value); // only its button: the table is the same
    void OnOpenClick() { Open(true); }
    void OnCloseClick() { Close(true); }

protected:
    void OnCreated() override;

private:
    void OnNumberWasCalled(int number) { numbers[std::size_t(number) - 1]->SetActiveState(true); }
    void Remember(bool isOpened);
    void Hide() { window->SetActive(false); }

    Ref<SceneObject> window, panel, grid, openButton;
    Ref<Label> gameStatistic;
    Template<TableNumber> numberPrefab;
    std::vector<Ref<TableNumber>> numbers;

    BOOST_DESCRIBE_CLASS(TableOfNumbers, (Component), (OnOpenClick, OnCloseClick), (), (window, panel, grid, openButton, gameStatistic, numberPrefab))
};

}
