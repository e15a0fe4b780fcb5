#pragma once
#include "engine/Drawing.h"
#include <SDL2/SDL.h>
#include <chrono>

namespace engine {

// The window with its drawing context. Headless, it draws the same into memory.
class Window {
public:
    void Open(const std::string& title, int width, int height, bool headless);
    void Close();
    bool IsOpen() const { return context; }
    bool IsHeadless() const { return headless; }

    Vector2 PixelSize() const { return pixels; }
    void SetIcon(Pixels picture);
    void UpdateSize(); // after the player has changed it
    void TakeShape(Vector2 value) { if(headless) pixels = value; } // only headless; a real window keeps its size
    void Present();
    void WaitWhileHidden() const; // until something happens
    void SetFrameRate(int framesPerSecond); // roughly: every frame stays for a whole number of the screen's own
    int FrameRate() const { return frameRate; } // as it was set; 0 before
    void ShowError(const std::string& title, const std::string& text) const; // waits until it has been read; not when headless
    Pixels Picture() const; // of what was drawn last, before it is presented

    ~Window() { Close(); }

private:
    void Rest();

    SDL_Window* handle = nullptr;
    void* context = nullptr;
    Vector2 pixels{1280, 720};
    bool headless = false;
    int frameRate = 0;
    std::chrono::microseconds shortestFrame{};
    std::chrono::steady_clock::time_point presented;
};

extern Window window;

}
