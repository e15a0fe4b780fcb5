/*
 * Resumes coroutines when their waits are over, runs posted actions, and gives jobs to worker
 * threads. A co_await on a Wait ends in Add, which puts the suspended coroutine into entries; Step
 * picks what is due and resumes it, and a coroutine that waits again comes back through Add. The
 * entries have no lock, so waits belong on the main thread, and Post is the way in from others.
 * After Close, Add and Work take nothing until Open.
 */
#include "engine/Loop.h"
#include "engine/Clocks.h"
#include "engine/Log.h"
#include "engine/Routine.h"
#include <condition_variable>
#include <deque>
#include <thread>

namespace engine {

Loop loop;

// ---- Waits

bool Wait::IsDue(bool endOfFrame) const
{
    if((kind == Kind::EndOfFrame) != endOfFrame) return false;
    switch(kind) {
        case Kind::EndOfFrame: return true;
        case Kind::Frame: return clocks.Frame() > begun;
        // Begun in frame 10 at game time 2, Seconds(0.3) is due in the first step after that frame
        // with a game time of at least 2.3.
        case Kind::Game: return clocks.Frame() > begun && clocks.Game() >= until;
        case Kind::Real: return clocks.Frame() > begun && clocks.Real() >= until;
        case Kind::Condition: return clocks.Frame() > begun && condition();
    }
    return false;
}

// The wait is copied, since this object lives in the frame of the coroutine that it suspends.
void Wait::await_suspend(std::coroutine_handle<> frame) const { loop.Add(*this, Waiting(frame)); }

Wait NextFrame() { return {Wait::Kind::Frame, 0, {}, clocks.Frame()}; }
Wait EndOfFrame() { return {Wait::Kind::EndOfFrame, 0, {}, clocks.Frame()}; }
Wait Seconds(double seconds) { return {Wait::Kind::Game, clocks.Game() + seconds, {}, clocks.Frame()}; }
Wait RealSeconds(double seconds) { return {Wait::Kind::Real, clocks.Real() + seconds, {}, clocks.Frame()}; }
Wait Until(std::function<bool()> condition) { return {Wait::Kind::Condition, 0, std::move(condition), clocks.Frame()}; }

// ---- The steps

void Loop::Add(Wait wait, Waiting task)
{
    if(!closed) entries.push_back({std::move(wait), std::move(task), nullptr});
}

void Loop::Add(Wait wait, std::shared_ptr<RoutineRun> routine)
{
    if(!closed) entries.push_back({std::move(wait), std::nullopt, std::move(routine)});
}

void Loop::Step(bool endOfFrame)
{
    if(!endOfFrame) RunPosted();
    // What is due is taken out first: whatever begins to wait meanwhile belongs to a later step.
    scanned.swap(entries);
    for(auto& entry : scanned) {
        if(entry.routine && entry.routine->IsDone()) continue;
        // IsDue runs before the entry is moved, so the handler below still has it whole. What
        // isn't due goes back in its old order.
        try { (entry.wait.IsDue(endOfFrame) ? due : entries).push_back(std::move(entry)); }
        catch(...) { // a condition that has failed ends the wait
            LogError("a condition failed: {}", Describe(std::current_exception()));
            if(entry.routine) entry.routine->Stop();
        }
    }
    scanned.clear();

    auto now = std::exchange(due, {});
    for(auto& entry : now) {
        if(entry.task) entry.task->Resume();
        else entry.routine->Step();
    }
    now.clear();
    due.swap(now); // keeps the memory for the next step
}

void Loop::RunPosted()
{
    if(!hasPosted) return;
    std::vector<std::function<void()>> now;
    {
        std::scoped_lock lock(mutex);
        now.swap(posted);
        hasPosted = false;
    }
    // The lock is open again by now, so an action may post another, which runs in the next step.
    for(auto& action : now) {
        try { action(); }
        catch(...) { LogError("a posted action failed: {}", Describe(std::current_exception())); }
    }
}

void Loop::Post(std::function<void()> action)
{
    std::scoped_lock lock(mutex);
    posted.push_back(std::move(action));
    hasPosted = true;
}

// ---- Workers

struct Loop::Workers {
    std::mutex mutex;
    std::condition_variable changed;
    std::deque<std::function<void()>> jobs;
    int running = 0;
    bool ending = false;
    std::vector<std::thread> threads;

    Workers()
    {
        // One hardware thread is left for the main thread: 6 give 5 workers. An unknown number is
        // reported as 0 and gives 3.
        int count = std::clamp(int(std::thread::hardware_concurrency()) - 1, 3, 7);
        for(int i = 0; i < count; ++i) threads.emplace_back([this] { Run(); });
    }
    ~Workers()
    {
        {
            std::scoped_lock lock(mutex);
            ending = true;
        }
        changed.notify_all();
        for(auto& thread : threads) thread.join();
    }
    void Run()
    {
        [[maybe_unused]] int behind = nice(19); // the frame comes first
        std::unique_lock lock(mutex);
        for(;;) {
            changed.wait(lock, [this] { return ending || !jobs.empty(); });
            // Ending alone doesn't stop a worker: it leaves when the queue is empty, so jobs
            // already queued still run.
            if(jobs.empty()) return;
            auto job = std::move(jobs.front());
            jobs.pop_front();
            // Counted before the lock opens, or FinishWork could see an empty queue and nothing
            // running while this job is at work.
            ++running;
            lock.unlock();
            job();
            // What the job captured is released outside the lock and before the count falls, so it
            // is gone when FinishWork returns.
            job = nullptr;
            lock.lock();
            --running;
            changed.notify_all();
        }
    }
};

void Loop::Work(std::function<void()> job)
{
    if(closed) return;
    if(!workers) workers = std::make_shared<Workers>();
    std::scoped_lock lock(workers->mutex);
    workers->jobs.push_back(std::move(job));
    workers->changed.notify_one();
}

void Loop::FinishWork()
{
    if(!workers) return;
    std::unique_lock lock(workers->mutex);
    workers->changed.wait(lock, [this] { return workers->jobs.empty() && !workers->running; });
}

void Loop::Close()
{
    // The workers go first, as their last jobs may still post; those actions are cleared at the
    // end.
    workers.reset();
    closed = true;
    auto thrownAway = std::exchange(entries, {});
    for(auto& entry : thrownAway)
        if(entry.routine) entry.routine->Stop();
    std::scoped_lock lock(mutex);
    posted.clear();
}

}
