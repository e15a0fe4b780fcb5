#pragma once
#include "engine/Object.h"
#include <atomic>
#include <mutex>

namespace engine {

struct RoutineRun;

// A suspended coroutine, owned by whatever will resume it. If it is destroyed instead, it ends as cancelled.
class Waiting {
public:
    explicit Waiting(std::coroutine_handle<> frame) : frame(frame) {}
    Waiting(Waiting&& other) noexcept : frame(std::exchange(other.frame, nullptr)) {}
    Waiting& operator=(Waiting&& other) noexcept { std::swap(frame, other.frame); return *this; }
    ~Waiting() { if(frame) frame.destroy(); }
    void Resume() { std::exchange(frame, nullptr).resume(); }

private:
    std::coroutine_handle<> frame;
};

// What tasks and routines can wait for: a frame, a time, a condition. co_await Seconds(0.3). No wait ends in the frame it
// began in, except one for that frame's end.
class Wait {
public:
    enum class Kind { Frame, EndOfFrame, Game, Real, Condition };

    Kind kind = Kind::Frame;
    double until = 0;
    std::function<bool()> condition;
    std::uint64_t begun = 0;

    bool IsDue(bool endOfFrame) const;

    bool await_ready() const { return false; }
    void await_suspend(std::coroutine_handle<> frame) const;
    void await_resume() const {}
};

Wait NextFrame();
Wait EndOfFrame();             // after drawing
Wait Seconds(double seconds);  // of game time: stands still at time scale 0
Wait RealSeconds(double seconds);
Wait Until(std::function<bool()> condition); // asked once a frame

// Resumes what is due, in the order in which it began to wait.
class Loop {
public:
    void Add(Wait wait, Waiting task);
    void Add(Wait wait, std::shared_ptr<RoutineRun> routine);

    // From any thread: the action runs on the main thread in the next step.
    void Post(std::function<void()> action);

    void StepDue() { Step(false); }
    void StepEndOfFrame() { Step(true); }

    // Work on other threads. A stepped clock lets the frame wait for it, so that runs are the same each time.
    void Work(std::function<void()> job);
    void FinishWork();

    // The program ends: workers finish, and what still waits is thrown away.
    void Close();
    void Open() { closed = false; }
    bool IsClosed() const { return closed; }
    std::size_t WaitingCount() const { return entries.size(); }

    ~Loop() { Close(); }

private:
    struct Entry {
        Wait wait;
        std::optional<Waiting> task;
        std::shared_ptr<RoutineRun> routine;
    };
    void Step(bool endOfFrame);
    void RunPosted();

    std::vector<Entry> entries, scanned, due;
    bool closed = false;

    std::mutex mutex;
    std::vector<std::function<void()>> posted;
    std::atomic<bool> hasPosted = false;
    struct Workers;
    std::shared_ptr<Workers> workers;
};

extern Loop loop;

}
