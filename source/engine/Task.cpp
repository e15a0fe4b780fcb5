#include "engine/Task.h"

namespace engine {

CancelToken::Registration CancelToken::OnCancelled(std::function<void()> action) const
{
    if(IsCancelled()) action();
    if(!state || state->fired) return {};
    auto shared = std::make_shared<std::function<void()>>(std::move(action));
    std::erase_if(state->actions, [](auto& other) { return other.expired(); });
    state->actions.push_back(shared);
    return Registration(std::move(shared));
}

CancelSource::CancelSource() { token.state = std::make_shared<CancelToken::State>(); }

CancelSource::CancelSource(const CancelToken& parentToken) : CancelSource()
{
    parent = parentToken.OnCancelled([state = token.state] { CancelSource::Fire(*state); });
}

void CancelSource::Cancel() { Fire(*token.state); }

void CancelSource::Fire(CancelToken::State& state)
{
    if(std::exchange(state.fired, true)) return;
    for(auto& action : std::exchange(state.actions, {}))
        if(auto still = action.lock()) (*still)();
}

namespace {
Task<> SetAfter(Wait wait, Completion<> done)
{
    Answering answering{done};
    co_await wait;
    done.Set();
}
}

Task<> Delay(Wait wait, CancelToken token)
{
    token.ThrowIfCancelled();
    Completion<> done;
    auto registration = token.OnCancelled([done] { done.Cancel(); });
    if(wait.kind == Wait::Kind::EndOfFrame) SetAfter(std::move(wait), done).Forget();
    else SetAfter(Until([wait, done] { return done.IsDone() || wait.IsDue(false); }), done).Forget();
    co_await done.Answer();
}

}
