#pragma once
#include "engine/Loop.h"
#include "engine/Task.h"

namespace engine {

class Component;
class Routine;

// A running timed routine. It ends when its object is deactivated or destroyed, at the wait where it stands.
struct RoutineRun : std::enable_shared_from_this<RoutineRun> {
    ~RoutineRun() { if(frame) frame.destroy(); }

    bool IsDone() const { return !frame; }
    void Stop(); // from inside itself too: it then ends at its next wait
    void Step();

private:
    friend class Routine;
    friend class Component;
    void End();

    std::coroutine_handle<> frame;
    Component* host = nullptr; // its routines end with it
    bool running = false, stopped = false;
    std::vector<std::shared_ptr<RoutineRun>> followers; // go on when this one has ended
};

using RoutineHandle = std::shared_ptr<RoutineRun>;

// A timed routine: started on a component with StartRoutine, its first segment runs at once. It can await the waits of
// the loop, another routine, and a task. It holds the object whose member it is. A scope guard in it gives back what
// the routine took, and does nothing else.
class Routine {
public:
    struct promise_type : Owned {
        promise_type() = default;
        template<std::derived_from<Object> Owner, class... Args> explicit promise_type(Owner& owner, const Args&...) : Owned(owner) {}

        Routine get_return_object();
        std::suspend_always initial_suspend() noexcept { return {}; }
        std::suspend_always final_suspend() noexcept { return {}; }
        void return_void() {}
        void unhandled_exception();

        struct Clocked {
            promise_type& self;
            Wait wait;
            bool await_ready() const { return false; }
            void await_suspend(std::coroutine_handle<>) const { loop.Add(wait, self.run->shared_from_this()); }
            void await_resume() const {}
        };
        struct Following {
            promise_type& self;
            RoutineHandle other;
            bool await_ready() const { return !other || other->IsDone(); }
            void await_suspend(std::coroutine_handle<>) const { other->followers.push_back(self.run->shared_from_this()); }
            void await_resume() const {}
        };
        template<class T> struct Polling {
            promise_type& self;
            Task<T> task;
            bool await_ready() const { return task.IsDone(); }
            void await_suspend(std::coroutine_handle<>) const
            {
                loop.Add(Until([task = task] { return task.IsDone(); }), self.run->shared_from_this());
            }
            T await_resume() const { return task.await_resume(); }
        };
        Clocked await_transform(Wait wait) { return {*this, std::move(wait)}; }
        Following await_transform(RoutineHandle other) { return {*this, std::move(other)}; }
        Following await_transform(Routine other);
        template<class T> Polling<T> await_transform(Task<T> task) { return {*this, std::move(task)}; }

        RoutineRun* run = nullptr;
    };

    RoutineHandle StartOn(Component& host);

private:
    explicit Routine(std::shared_ptr<RoutineRun> run) : run(std::move(run)) {}
    std::shared_ptr<RoutineRun> run;
};

}
