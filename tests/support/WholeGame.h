#pragma once
#include "engine/Screen.h"
#include "engine/Window.h"
#include "tests/support/Stage.h"

namespace bingo {

// The whole game, played by a script.
class WholeGame : public Stage {
protected:
    WholeGame()
    {
        window.Open("Night Fair Bingo", 1280, 720, true);
        screen.Open();
        screen.SetPixelSize(window.PixelSize());
    }
    ~WholeGame() override
    {
        world.Close();
        window.Close();
    }
};

}
