#include "engine/Screen.h"
#include "engine/Window.h"
#include "engine/World.h"

// What the device reports, in the words of the game: the mouse is the finger, Escape the back key, a window out of
// sight a paused game.
namespace engine {

namespace {

int KeyOf(const SDL_Keysym& key)
{
    if(!(key.mod & (KMOD_CTRL | KMOD_GUI))) return key.sym;
    switch(key.sym) {
    case SDLK_a: return SDLK_SELECT;
    case SDLK_c: return SDLK_COPY;
    case SDLK_x: return SDLK_CUT;
    case SDLK_v: return SDLK_PASTE;
    default: return key.sym;
    }
}

bool IsBackKey(const SDL_Event& event) { return event.key.keysym.sym == SDLK_ESCAPE || event.key.keysym.sym == SDLK_AC_BACK; }

void OnWindowEvent(const SDL_WindowEvent& event)
{
    static bool paused = false;
    switch(event.event) {
    case SDL_WINDOWEVENT_SIZE_CHANGED:
        window.UpdateSize();
        screen.SetPixelSize(window.PixelSize(), true);
        break;
    case SDL_WINDOWEVENT_MINIMIZED:
    case SDL_WINDOWEVENT_HIDDEN:
        if(!std::exchange(paused, true)) world.NotifyPause(true);
        break;
    case SDL_WINDOWEVENT_RESTORED:
    case SDL_WINDOWEVENT_SHOWN:
        if(std::exchange(paused, false)) world.NotifyPause(false);
        break;
    case SDL_WINDOWEVENT_FOCUS_GAINED: world.NotifyFocus(true); break;
    case SDL_WINDOWEVENT_FOCUS_LOST: world.NotifyFocus(false); break;
    default: break;
    }
}

}

// The system counts downwards, and in points, which can be larger than pixels.
Vector2 Screen::FromDevice(unsigned windowId, int x, int y) const
{
    int width = int(pixelSize.x), height = int(pixelSize.y);
    if(auto handle = SDL_GetWindowFromID(windowId)) SDL_GetWindowSize(handle, &width, &height);
    float scale = Height / area.height;
    return {(float(x) / float(width) - 0.5f) * pixelSize.x * scale, (0.5f - float(y) / float(height)) * pixelSize.y * scale};
}

void Screen::BeginTyping(const Rect& where)
{
    float scale = area.height / Height;
    Vector2 corner{pixelSize.x / 2 + where.x * scale, pixelSize.y / 2 - where.Top() * scale};
    SDL_Rect pixels{int(corner.x), int(corner.y), int(where.width * scale), int(where.height * scale)};
    SDL_SetTextInputRect(&pixels);
    SDL_StartTextInput();
}

void Screen::EndTyping() { SDL_StopTextInput(); }

void Screen::ReadDevice()
{
    static bool backLeavesText = false; // the back key only leaves the text, as it only closes a phone's keyboard
    if(!SDL_WasInit(SDL_INIT_EVENTS)) return;
    SDL_Event event;
    while(SDL_PollEvent(&event)) {
        switch(event.type) {
        case SDL_MOUSEBUTTONDOWN:
            if(event.button.button == SDL_BUTTON_LEFT) Press(FromDevice(event.button.windowID, event.button.x, event.button.y));
            break;
        case SDL_MOUSEMOTION: MoveTo(FromDevice(event.motion.windowID, event.motion.x, event.motion.y)); break;
        case SDL_MOUSEBUTTONUP: {
            if(event.button.button != SDL_BUTTON_LEFT) break;
            bool isOnNothing = !pressedObject;
            Release();
            if(isOnNothing) break;
            return; // the next event waits for what this one changes
        }
        case SDL_MOUSEWHEEL: TurnWheel({event.wheel.preciseX, event.wheel.preciseY}); break;
        case SDL_TEXTINPUT: TypeText(event.text.text); break;
        case SDL_TEXTEDITING: ComposeText(event.edit.text); break;
        case SDL_KEYDOWN:
            if(IsBackKey(event) && !event.key.repeat) backLeavesText = KeyPressed.HasSubscribers();
            PressKey(KeyOf(event.key.keysym));
            break;
        case SDL_KEYUP:
            if(IsBackKey(event) && !std::exchange(backLeavesText, false)) ReleaseBackKey();
            break;
        case SDL_WINDOWEVENT: OnWindowEvent(event.window); break;
        case SDL_APP_LOWMEMORY: world.LowMemory(); break;
        case SDL_QUIT: world.Quit(); break;
        default: break;
        }
    }
}

}
