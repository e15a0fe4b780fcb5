#include "engine/Screen.h"
#include "engine/Atlas.h"
#include "engine/Camera.h"
#include "engine/Panel.h"
#include "engine/Window.h"
#include "engine/World.h"

namespace engine {

Screen screen;

namespace {
constexpr Colour NightSky{18, 13, 53, 255}; // where nothing is drawn
}

void Screen::Open()
{
    world.onInput = [] { screen.BeginFrame(); };
    world.onLayout = [] { screen.Layout(); };
    world.onDraw = [] { screen.Draw(); };
    pressed = held = hasJustTapped = ignoresInput = backKeyComes = backKeyReleased = false;
    if(window.IsOpen()) SetPixelSize(window.PixelSize());
}

// While the player pulls at the window, the sprites stretch. They are drawn anew once he has let go.
void Screen::SetPixelSize(Vector2 pixels, bool maySoonChange)
{
    float ratio = std::clamp(pixels.x / pixels.y, Narrowest, Widest), high = std::min(pixels.y, pixels.x / ratio);
    pixelSize = pixels;
    area = Rect::Around(pixels * 0.5f, {high * ratio, high});
    if(maySoonChange) sharpenAt = clocks.Real() + 0.3;
    else Pages::SetPixelsPerUnit(high / Height);
    Vector2 next{Height * ratio, Height};
    if(std::exchange(size, next) != next) Resized();
}

void Screen::BeginFrame()
{
    ReadDevice();
    if(sharpenAt && clocks.Real() >= *sharpenAt) {
        sharpenAt.reset();
        Pages::SetPixelsPerUnit(area.height / Height);
    }
    backKeyReleased = std::exchange(backKeyComes, false);
}

// ---- Order

void Screen::Add(Drawable* drawable)
{
    drawables.push_back(drawable);
    unsorted = true;
}

void Screen::Remove(Drawable* drawable)
{
    std::replace(drawables.begin(), drawables.end(), drawable, static_cast<Drawable*>(nullptr)); // a loop over them may run
    unsorted = true;
}

void Screen::SortDrawables()
{
    if(!std::exchange(unsorted, false)) return;
    std::erase(drawables, nullptr);
    std::stable_sort(drawables.begin(), drawables.end(), [](auto a, auto b) { return a->IsBehind(*b); });
}

// How far in front the camera is that sees the layer; INT_MIN when none does.
int Screen::CameraOf(int layer) const
{
    int front = cameras.empty() && layer != Layers::Hidden ? 0 : INT_MIN;
    for(auto camera : cameras) if(camera->Sees(layer)) front = std::max(front, camera->depth);
    return front;
}

bool Screen::Sees(int layer) const { return CameraOf(layer) != INT_MIN; }

// ---- Drawing

// New things appear together, once their pictures are drawn. Meanwhile the game goes on.
void Screen::Layout()
{
    bool isReady = true;
    for(auto drawable : drawables) if(drawable) isReady = drawable->Prepare() && isReady;
    framesWaited = isReady ? 0 : framesWaited + std::max(1, int(std::lround(clocks.UnscaledDelta() * 60))); // a slow frame counts for several
    for(std::size_t i = 0; i < drawables.size(); ++i) // a handler may add new ones
        if(drawables[i] && !(IsPreparing() && drawables[i]->IsNew())) drawables[i]->Layout();
    SortDrawables();
}

void Screen::Draw()
{
    if(!window.IsOpen()) return;
    auto isBehind = [](auto a, auto b) { return a->depth < b->depth; };
    if(!std::is_sorted(cameras.begin(), cameras.end(), isBehind)) std::stable_sort(cameras.begin(), cameras.end(), isBehind);

    auto first = cameras.begin(); // nothing is seen of the cameras behind one that clears the screen
    for(auto camera = first; camera != cameras.end(); ++camera)
        if((*camera)->clear == Camera::ClearMode::SolidColour) first = camera;
    bool isCleared = first != cameras.end() && (*first)->clear == Camera::ClearMode::SolidColour;
    renderer.Begin(size, area, isCleared ? (*first)->background : NightSky);

    if(cameras.empty())
        for(auto drawable : drawables) if(drawable->Owner().Layer() != Layers::Hidden) drawable->Draw(renderer);
    for(; first != cameras.end(); ++first)
        for(auto drawable : drawables) if((*first)->Sees(drawable->Owner().Layer())) drawable->Draw(renderer);
    renderer.End();
}

}
