#pragma once
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// A popup whose template may lie in a content pack. Without an address it ships with the game, and opens at once:
//   auto wheel = co_await Closed(co_await FromPack("BonusWheel", bundle.Url, &ShowBonusWheelPopup, token), token);
// With an address, the pack is loaded while the player waits, and stays loaded as long as the popup. If it takes too long, no
// popup opens. A popup that opens by itself is quiet: the player doesn't see that it is loading, nor that it has failed.
template<class Show> Task<std::invoke_result_t<Show, const Mould&>> FromPack(std::string name, std::string url, Show show, CancelToken token = {},
    bool isQuiet = false);

// A popup's template from a pack.
struct LoadedPopup {
    Mould mould;          // empty if it couldn't be loaded
    Ref<SceneObject> pack; // keeps the pack loaded until this object is destroyed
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
