#pragma once
#include "ui/LoadingScreen.h"

namespace bingo {

// Shows the player that he has to wait, until the answer has come or the token is cancelled.
template<class T> Task<T> Awaited(CancelToken token, Task<T> answer)
{
    if(answer.IsDone()) co_return co_await answer;
    WaitView wait;
    co_return co_await Under(token, answer);
}

}
