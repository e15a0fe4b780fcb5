#pragma once
#include "engine/Component.h"

namespace bingo {

// Runs an action on the main thread, in a later frame: a count of 0 is the next update, 1 the one after it.
class Dispatcher : public engine::Component {
public:
    static void Initialize(); // creates the only one
    static void ExecuteInUpdate(std::function<void()> action, int waitUpdatesCount); // from any thread, at any time

protected:
    void Update() override;
    void OnDisabled() override;

private:
    std::vector<std::function<void()>> due;
};

}
