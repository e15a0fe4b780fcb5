#include "ui/FitToScreen.h"
#include "engine/Class.h"
#include "engine/Screen.h"

namespace bingo {

REGISTER(FitToScreen);

void FitToScreen::OnCreated()
{
    screen.Resized.Add(this, &FitToScreen::Fit);
    Fit();
}

void FitToScreen::Fit()
{
    float scale = std::min(1.f, screen.Size().x / LaidOutFor), free = (1 - scale) * Screen::Height / 2;
    Owner().SetScale(scale);
    Owner().SetPosition({0, side == Pivot::Top ? free : side == Pivot::Bottom ? -free : 0});
}

}
