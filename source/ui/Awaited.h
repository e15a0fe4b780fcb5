#pragma once
#include "ui/LoadingScreen.h"

namespace bingo {

// The player sees that he has to wait for this answer, as long as the object that asked is there.
template<class T> Task<T> Awaited(CancelToken token, Task<T> answer)
{
    if(answer.IsDone()) co_return co_await answer;
    WaitView wait;
    co_return co_await Under(token, answer);
}

}
