#include "engine/Routine.h"
#include "engine/Component.h"
#include "engine/Log.h"

namespace engine {

void RoutineRun::Step()
{
    if(!frame || running) return;
    Held<Component> kept = host; // its own step may destroy it
    running = true;
    frame.resume();
    running = false;
    if(stopped || frame.done()) End();
}

void RoutineRun::Stop()
{
    stopped = true;
    if(!running && frame) End();
}

void RoutineRun::End()
{
    auto self = shared_from_this();
    if(host) std::erase(host->routines, self);
    host = nullptr;
    std::exchange(frame, nullptr).destroy();
    for(auto& follower : std::exchange(followers, {})) follower->Step();
}

Routine Routine::promise_type::get_return_object()
{
    auto started = std::make_shared<RoutineRun>();
    started->frame = std::coroutine_handle<promise_type>::from_promise(*this);
    run = started.get();
    return Routine(std::move(started));
}

void Routine::promise_type::unhandled_exception()
{
    LogError("a routine failed: {}", Describe(std::current_exception()));
}

Routine::promise_type::Following Routine::promise_type::await_transform(Routine other)
{
    return {*this, run->host ? other.StartOn(*run->host) : nullptr};
}

RoutineHandle Routine::StartOn(Component& host)
{
    run->host = &host;
    host.routines.push_back(run);
    run->Step();
    return std::move(run);
}

}
