#pragma once
#include "ui/PopupController.h"

namespace bingo {

// Waits until the popup has hidden and gives it back, so that its answer can be read. Cancelled with the token,
// and when the popup ends without having been hidden.
template<std::derived_from<PopupController> T> Task<Held<T>> WaitHiddenEventAsync(Held<T> popup, CancelToken token = {})
{
    token.ThrowIfCancelled();
    CancelSource either(token);
    auto registration = popup->DestroyToken().OnCancelled([&either] { either.Cancel(); });
    co_await popup->Hidden.Next(either.Token());
    co_return popup;
}

// The short way to open a popup and read its answer, which is null when the popup wasn't shown:
//   auto gift = co_await Closed(ShowGiftPopup(), DestroyToken());
//   if(gift && gift->IsTaken()) ...
// When the token is cancelled, the popup closes, so that a queued popup of one scene doesn't appear in the next one.
template<std::derived_from<PopupController> T> Task<Held<T>> Closed(Ref<T> popup, CancelToken token = {})
{
    Held<T> held = popup.Get();
    if(!held) co_return held;
    try { co_return co_await WaitHiddenEventAsync(held, token); }
    catch(const Cancelled&) {
        if(popup) popup->HideInternal(false);
        throw;
    }
}

template<std::derived_from<AnimatedPopupController> T> Task<Held<T>> WaitStartHidingEventAsync(Held<T> popup)
{
    co_await popup->StartHiding.Next(popup->DestroyToken());
    co_return popup;
}

}
