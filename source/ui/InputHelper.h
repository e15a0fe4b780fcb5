#pragma once

namespace bingo {

// Keeps every touch from the screen while a short request runs, and gives the screen back. One switch, not
// counted: the first SwitchOn opens it, whoever closed it.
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
