#include "ui/InputHelper.h"
#include "engine/Screen.h"

namespace bingo {

void InputHelper::SetState(StateOfInput value)
{
    if(state == value) return;
    state = value;
    engine::screen.SetIgnoresInput(value == StateOfInput::OFF);
}

}
