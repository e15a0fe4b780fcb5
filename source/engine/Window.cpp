#include "engine/Window.h"
#include "engine/Atlas.h"
#include "engine/Gl.h"
#include "engine/Log.h"
#include <thread>

namespace engine {

Window window;
Gl gl;

namespace {

constexpr const char* NeedsGl = "the game needs OpenGL ES 2 (the packages libegl1 and libgl1-mesa-dri draw without a graphics card)";

[[noreturn]] void Fail(const char* what) { throw std::runtime_error(fmt::format("{}: {}", what, SDL_GetError())); }

}

void Window::Open(const std::string& title, int width, int height, bool isHeadless)
{
    headless = isHeadless;
    if(headless) SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE); // also where the player prefers another one
    SDL_SetHint(SDL_HINT_VIDEO_HIGHDPI_DISABLED, "0");
    if(!SDL_WasInit(SDL_INIT_VIDEO) && SDL_InitSubSystem(SDL_INIT_VIDEO)) Fail("there is no screen to draw on");
    if(!headless && !SDL_getenv("SDL_VIDEODRIVER") && SDL_GetCurrentVideoDriver() == std::string_view("offscreen"))
        throw std::runtime_error("there is no screen to show the game on; --headless plays without one");
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    SDL_GL_LoadLibrary(nullptr); // stays until the program ends; the next window opens faster
    handle = SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI | (headless ? SDL_WINDOW_HIDDEN : 0));
    if(!handle) Fail(NeedsGl);
    context = SDL_GL_CreateContext(handle);
    if(!context) Fail(NeedsGl);
    SDL_GL_SetSwapInterval(headless ? 0 : 1);
    shortestFrame = std::chrono::milliseconds(headless ? 0 : 15); // until a frame rate is set
#define ENGINE_GL_FIND(name) \
    gl.name = reinterpret_cast<decltype(gl.name)>(SDL_GL_GetProcAddress("gl" #name)); \
    if(!gl.name) Fail("the graphics card lacks gl" #name);
    ENGINE_GL_CALLS(ENGINE_GL_FIND)
#undef ENGINE_GL_FIND
    ++gl.generation;
    Pages::Clear();
    gl.PixelStorei(GL_UNPACK_ALIGNMENT, 1);
    UpdateSize();
}

void Window::Close()
{
    if(context) SDL_GL_DeleteContext(context);
    if(handle) SDL_DestroyWindow(handle);
    handle = nullptr;
    if(std::exchange(context, nullptr)) ++gl.generation;
}

void Window::SetIcon(Pixels picture)
{
    auto surface = SDL_CreateRGBSurfaceWithFormatFrom(picture.colours.data(), picture.width, picture.height, 32, picture.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(handle, surface);
    SDL_FreeSurface(surface);
}

void Window::UpdateSize()
{
    int width = 0, height = 0;
    SDL_GL_GetDrawableSize(handle, &width, &height);
    pixels = {float(std::max(width, 1)), float(std::max(height, 1))};
}

void Window::Present()
{
    constexpr unsigned ContextLost = 0x0507;
    SDL_GL_SwapWindow(handle);
    if(headless) gl.Finish(); // nobody else waits for the picture
    if(gl.GetError() == ContextLost)
        throw std::runtime_error("the graphics card was reset, and all pictures are lost: start the game again");
    Rest();
}

void Window::WaitWhileHidden() const
{
    while(!headless && SDL_GetWindowFlags(handle) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN) && !SDL_HasEvents(SDL_FIRSTEVENT, SDL_LASTEVENT)) {
        SDL_Delay(100);
        SDL_PumpEvents();
    }
}

void Window::SetFrameRate(int framesPerSecond)
{
    constexpr double Nearly = 0.9;
    frameRate = framesPerSecond;
    if(!context || headless) return;
    SDL_DisplayMode mode{};
    bool isKnown = !SDL_GetCurrentDisplayMode(std::max(SDL_GetWindowDisplayIndex(handle), 0), &mode) && mode.refresh_rate > 0;
    int screenRate = isKnown ? mode.refresh_rate : 60, interval = std::max(screenRate / framesPerSecond, 1);
    SDL_GL_SetSwapInterval(interval);
    shortestFrame = std::chrono::microseconds(int(1e6 * Nearly * interval / screenRate));
}

// Some drivers don't wait for the screen, and the game would draw as fast as it can. Where they do, nothing is left to wait for.
void Window::Rest()
{
    std::this_thread::sleep_until(presented + shortestFrame);
    presented = std::chrono::steady_clock::now();
}

void Window::ShowError(const std::string& title, const std::string& text) const
{
    if(!headless) SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}

Pixels Window::Picture() const
{
    Pixels upsideDown{int(pixels.x), int(pixels.y), {}}, picture = upsideDown;
    upsideDown.colours.resize(std::size_t(picture.width * picture.height));
    gl.ReadPixels(0, 0, picture.width, picture.height, GL_RGBA, GL_UNSIGNED_BYTE, upsideDown.colours.data());
    for(int row = picture.height - 1; row >= 0; --row) {
        auto from = upsideDown.colours.begin() + row * picture.width;
        picture.colours.insert(picture.colours.end(), from, from + picture.width);
    }
    for(auto& colour : picture.colours) colour |= 0xFF000000u;
    return picture;
}

}
