#pragma once
#include "engine/Component.h"

namespace bingo {

// The way back to the main thread, and into a later frame: a count of 0 is the next update, 1 the one after it.
class Dispatcher : public engine::Component {
public:
    static void Initialize(); // makes the one that there is
    static void ExecuteInUpdate(std::function<void()> action, int waitUpdatesCount); // from any thread; keeps until there is one

protected:
    void Update() override;
    void OnDisabled() override;

private:
    std::vector<std::function<void()>> due;
};

}
