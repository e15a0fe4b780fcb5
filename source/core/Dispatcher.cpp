/*
 * Collects actions from any thread under a lock and runs them from the component's Update. The
 * queue is global, so actions can be queued before Initialize and wait until the component exists.
 */
#include "core/Dispatcher.h"
#include "analytics/Analytic.h"
#include "engine/World.h"

namespace bingo {

namespace {

struct Invocation {
    std::function<void()> action;
    int waitUpdatesCount;
};
std::mutex mutex;
std::vector<Invocation> pending;
std::atomic<bool> isEmpty = true; // an idle frame doesn't even take the lock
engine::Ref<Dispatcher> instance;

}

void Dispatcher::Initialize()
{
    if(instance) return;
    auto object = engine::world.Create("Dispatcher");
    object->KeepAcrossScenes();
    instance = object->Add<Dispatcher>();
}

void Dispatcher::OnDisabled()
{
    if(instance == this) instance = {};
}

void Dispatcher::ExecuteInUpdate(std::function<void()> action, int waitUpdatesCount)
{
    std::scoped_lock lock(mutex);
    // A negative count would never equal 0 below, and the action would be dropped without running.
    pending.push_back({std::move(action), std::max(waitUpdatesCount, 0)});
    isEmpty = false;
}

void Dispatcher::Update()
{
    if(isEmpty) return;
    {
        std::scoped_lock lock(mutex);
        // A count of 0 is taken now and falls to -1, which the erase below removes; a count of 1
        // falls to 0 and is taken next time.
        for(auto& invocation : pending)
            if(invocation.waitUpdatesCount-- == 0) due.push_back(std::move(invocation.action));
        std::erase_if(pending, [](auto& invocation) { return invocation.waitUpdatesCount < 0; });
        isEmpty = pending.empty();
    }
    // The actions run without the lock, so they can queue others without a deadlock; those wait
    // for a later update.
    for(auto& action : due) {
        try { if(action) action(); }
        catch(...) { Analytic::ReportError("error_dispatcher", "Failed to Dispatch function"); }
    }
    due.clear();
}

}
