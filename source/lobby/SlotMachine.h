#pragma once
#include "engine/Button.h"
#include "engine/Grid.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "ui/PopupController.h"

namespace bingo {

// The machines of the fair are still being painted. What their screen will be made of stands here; a scene of the developers'
// (tests/play/scenes/slot_machine.xml) shows it. There are no reels, no bets and no wins yet.

// A tap spins once. Held long enough, it goes on by itself.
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

    Ref<SceneObject> effect; // shines while it is held
    float longPressDuration = 2, effectTime = 0.5f; // seconds
    double startPressTime = 0;
    bool isPressed = false, isEffectVisible = false;

    BOOST_DESCRIBE_CLASS(SpinView, (Component), (), (), (effect, longPressDuration, effectTime))
};

// In its place stands, while the machine spins by itself, the button that stops it.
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

// Something that moves over the reels, and says when it has ended.
class SlotEffect : public Component {
public:
    Event<> Finished;
    void AnimationFinished() { Finished(); }
    BOOST_DESCRIBE_CLASS(SlotEffect, (Component), (AnimationFinished), (), ())
};

// A line on which equal pictures win: its number, and the place that it takes in each column, from the top.
class PaytablePaylineView : public Component {
public:
    void Initialize(const std::vector<int>& payline, int index, int rows);

private:
    Ref<Label> indexLabel;
    Ref<Grid> grid;
    Template<Sprite> cell;
    BOOST_DESCRIBE_CLASS(PaytablePaylineView, (Component), (), (), (indexLabel, grid, cell))
};

// Comes up over the machine, but below what else is open.
class SlotPopupController : public AnimatedPopupController {
public:
    int SetDepth(int depth) override;
    BOOST_DESCRIBE_CLASS(SlotPopupController, (AnimatedPopupController), (), (), ())
};

// The machine's screen. Its way out is the last lobby.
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
    std::vector<Ref<SceneObject>> backgrounds; // each has a look for free spins
    Ref<Grid> paytable;
    Template<PaytablePaylineView> payline;
    std::vector<Payline> paylines;
    int rows = 3, freeSpins = 0;

    BOOST_DESCRIBE_CLASS(GameUISlot, (Component), (OnSettingsClick, OnFreeSpinsClick), (), (spinButton, freeSpinsCounter, wild, backgrounds, paytable, payline, paylines, rows))
};
BOOST_DESCRIBE_STRUCT(GameUISlot::Payline, (), (places))

}
