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

template<std::derived_from<AnimatedPopupController> T> Task<Held<T>> WaitStartHidingEventAsync(Held<T> popup)
{
    co_await popup->StartHiding.Next(popup->DestroyToken());
    co_return popup;
}

}
