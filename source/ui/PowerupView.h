#pragma once
#include "engine/Button.h"
#include "model/PlayerField.h"
#include "ui/TimerController.h"

namespace bingo {

class Player;

// How many of something the player has: a number, or a sign that there is none.
class PowerupView : public Component {
public:
    Event<> Clicked;
    void OnClicked() { Clicked(); }
    virtual void SetValue(std::int64_t value); // the largest number means unlimited

protected:
    void OnFirstFrame() override;

    Ref<SceneObject> enabledView, disabledView;
    Ref<Label> valueLabel;

private:
    void ShowInfinity(bool isInfinite);

    Optional<SceneObject> infinityView;
    Optional<Button> button;
    BOOST_DESCRIBE_CLASS(PowerupView, (Component), (OnClicked), (enabledView, disabledView, valueLabel), (infinityView, button))
};

// Shows how long a booster still runs.
class PowerupViewWithTimer : public PowerupView {
public:
    void Initialize(Ref<ITimeProvider> timeProvider, Ref<Component> host);
    void SetValue(std::int64_t endTime) override { timer->SetTime(endTime); }

private:
    Held<TimerController> timer;
    BOOST_DESCRIBE_CLASS(PowerupViewWithTimer, (PowerupView), (), (), ())
};

// The shop's header: all that helps the player in a round, always up to date.
class ShopPowerupsView : public Component {
public:
    void Initialize(Ref<ITimeProvider> timeProvider, Ref<Component> host);

private:
    void OnEntitiesChanged(const PlayerFields& fields, bool fromServer);
    void SetValues();

    Ref<PowerupViewWithTimer> daubHintsView, autoDaubsView, doublePuzzleView, doubleXpView;
    Ref<PowerupView> keysView, extraTimeView, magicBallsView;
    Ref<Player> player;
    BOOST_DESCRIBE_CLASS(ShopPowerupsView, (Component), (), (),
        (daubHintsView, autoDaubsView, keysView, extraTimeView, doublePuzzleView, doubleXpView, magicBallsView))
};

}
