#pragma once
#include "core/ITimeProvider.h"
#include "engine/Label.h"

namespace bingo {

using namespace engine;

// A label that counts down to a time, once a real second. One view shows while time remains, another one afterwards. The
// countdown runs on its host, and ends silently with it.
class TimerController : public Object {
public:
    TimerController(Ref<SceneObject> enabledView, Ref<SceneObject> disabledView, Ref<Label> label, Ref<Component> host,
        Ref<ITimeProvider> timeProvider);

    Event<> Stopped; // the time has come
    void SetTime(std::int64_t nextTime); // Unix seconds; a time in the past shows the end, but doesn't stop a running countdown

private:
    Routine CountDown(std::int64_t nextTime);
    void ShowEnabled(bool enabled);
    void ShowTime(std::int64_t now, std::int64_t nextTime);

    Ref<SceneObject> enabledView, disabledView;
    Ref<Label> label;
    Ref<Component> host;
    Ref<ITimeProvider> timeProvider;
    RoutineHandle countdown;
};

}
