#pragma once

namespace bingo {

// Blocks all touches while a short request runs. Calls aren't counted: a single SwitchOn ends the blocking, however often
// SwitchOff was called.
class InputHelper {
public:
    enum class StateOfInput { ON, OFF };

    static StateOfInput State() { return state; }
    static void SetState(StateOfInput value);
    static void SwitchOn() { SetState(StateOfInput::ON); }
    static void SwitchOff() { SetState(StateOfInput::OFF); }

private:
    inline static StateOfInput state = StateOfInput::ON;
};

}
