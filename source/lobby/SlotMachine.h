#pragma once
#include "engine/Button.h"
#include "engine/Grid.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "ui/PopupController.h"

namespace bingo {

// Parts of the slot machines' screen. There are no reels, bets or wins yet, and players can't open it. The test
// scene tests/play/scenes/slot_machine.xml shows it.

// A tap spins once. A long press starts automatic spins.
class SpinView : public Component, public TouchListener {
public:
    Event<> SpinClicked, AutoSpinClicked;

    void OnPress(bool down) override;
    void OnClick() override { SpinClicked(); }

protected:
    void OnEnabled() override { isPressed = false; }
    void OnDisabled() override { ShowEffect(false); }
    void Update() override;

private:
    void ShowEffect(bool value);

    Ref<SceneObject> effect; // shown during a long press
    float longPressDuration = 2, effectTime = 0.5f; // seconds
    double startPressTime = 0;
    bool isPressed = false, isEffectVisible = false;

    BOOST_DESCRIBE_CLASS(SpinView, (Component), (), (), (effect, longPressDuration, effectTime))
};

// The spin button. During automatic spins, a stop button replaces it.
class SpinButtonController : public Component {
public:
    Event<> Clicked, AutoSpinChanged;

    bool AutoSpin() const { return autoSpin; }
    void StopAutoSpin() { SetAutoSpin(false); }

protected:
    void OnCreated() override;

private:
    void OnSpinClicked() { Clicked(); }
    void OnAutoSpinClicked() { SetAutoSpin(true); }
    void SetAutoSpin(bool value);

    Ref<SpinView> spinView;
    Ref<SceneObject> autoSpinView;
    bool autoSpin = false;

    BOOST_DESCRIBE_CLASS(SpinButtonController, (Component), (StopAutoSpin), (), (spinView, autoSpinView))
};

class FreeSpinsCounter : public Component {
public:
    void EnteringFreeSpins(int count);
    void UpdateAmountOfFreeSpins(int count) { label->SetText(std::to_string(count)); }
    void ExitingFreeSpins();

private:
    Ref<Label> label;
    BOOST_DESCRIBE_CLASS(FreeSpinsCounter, (Component), (), (), (label))
};

// An animation over the reels.
class SlotEffect : public Component {
public:
    Event<> Finished;
    void AnimationFinished() { Finished(); }
    BOOST_DESCRIBE_CLASS(SlotEffect, (Component), (AnimationFinished), (), ())
};

// A line on which equal pictures win. Shows its number, and its row in each column, counted from the top.
class PaytablePaylineView : public Component {
public:
    void Initialize(const std::vector<int>& payline, int index, int rows);

private:
    Ref<Label> indexLabel;
    Ref<Grid> grid;
    Template<Sprite> cell;
    BOOST_DESCRIBE_CLASS(PaytablePaylineView, (Component), (), (), (indexLabel, grid, cell))
};

// A popup above the machine, but below other popups.
class SlotPopupController : public AnimatedPopupController {
public:
    int SetDepth(int depth) override;
    BOOST_DESCRIBE_CLASS(SlotPopupController, (AnimatedPopupController), (), (), ())
};

// The machine's screen. The player leaves it to the lobby that he came from.
class GameUISlot : public Component {
public:
    struct Payline { std::vector<int> places; };

    void OnSettingsClick();
    void OnFreeSpinsClick();

protected:
    void OnCreated() override;

private:
    void OnSpin();
    void OnEffectFinished() { wild->SetActive(false); }
    void ShowFreeSpins(int count);
    void Leave();

    Ref<SpinButtonController> spinButton;
    Ref<FreeSpinsCounter> freeSpinsCounter;
    Ref<SlotEffect> wild;
    std::vector<Ref<SceneObject>> backgrounds; // each looks different during free spins
    Ref<Grid> paytable;
    Template<PaytablePaylineView> payline;
    std::vector<Payline> paylines;
    int rows = 3, freeSpins = 0;

    BOOST_DESCRIBE_CLASS(GameUISlot, (Component), (OnSettingsClick, OnFreeSpinsClick), (),
        (spinButton, freeSpinsCounter, wild, backgrounds, paytable, payline, paylines, rows))
};
BOOST_DESCRIBE_STRUCT(GameUISlot::Payline, (), (places))

}
