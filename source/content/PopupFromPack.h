#pragma once
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// A popup whose template may lie in a content pack. Without an address it ships with the game, and opens at once:
//   auto wheel = co_await Closed(co_await FromPack("BonusWheel", bundle.Url, &ShowBonusWheelPopup, token), token);
// Else the pack is loaded while the player waits, and stays as long as the popup. One that doesn't come in time opens nothing.
// What comes by itself comes quietly: he isn't kept waiting for it, nor told that it can't be had.
template<class Show> Task<std::invoke_result_t<Show, const Mould&>> FromPack(std::string name, std::string url, Show show, CancelToken token = {},
    bool isQuiet = false);

// What it is made of.
struct LoadedPopup {
    Mould mould;          // none: it didn't come
    Ref<SceneObject> pack; // holds it, until it goes
};
Task<LoadedPopup> LoadPopupAsync(std::string name, std::string url, CancelToken token, bool isQuiet = false);

// ---------------------------------------------------------------------------------------------

template<class Show> Task<std::invoke_result_t<Show, const Mould&>> FromPack(std::string name, std::string url, Show show, CancelToken token,
    bool isQuiet)
{
    if(url.empty()) co_return show(Mould());
    auto loaded = co_await LoadPopupAsync(name, url, token, isQuiet);
    auto popup = loaded.mould ? show(loaded.mould) : nullptr;
    if(popup) loaded.pack->SetParent(&popup->Owner());
    else loaded.pack->Destroy();
    co_return popup;
}

}
