#pragma once
#include "engine/Log.h"
#include "engine/Loop.h"

namespace engine {

struct Cancelled : std::exception {
    const char* what() const noexcept override { return "cancelled"; }
};

template<class T> struct TaskValue {
    std::optional<T> value;
    T Take() const { return *value; }
};
template<> struct TaskValue<void> {
    void Take() const {}
};

template<class T> struct TaskState : TaskValue<T> {
    bool open = true, heard = false;
    std::exception_ptr failure;
    std::vector<Waiting> waiting;

    void Complete() // whatever awaits it goes on inside this call
    {
        if(!std::exchange(open, false)) return;
        auto now = std::exchange(waiting, {});
        if(!loop.IsClosed()) for(Waiting& next : now) next.Resume();
    }
    void Fail(std::exception_ptr reason)
    {
        if(open) failure = std::move(reason);
        Complete();
    }
    void Cancel() { Fail(std::make_exception_ptr(Cancelled())); }
    ~TaskState()
    {
        if(!failure || heard || loop.IsClosed()) return;
        try { std::rethrow_exception(failure); }
        catch(const Cancelled&) {}
        catch(...) { LogError("a task failed and nobody waited for it: {}", Describe(failure)); }
    }
};

template<class T, class Promise> struct Returns {
    template<class V> void return_value(V&& value) { static_cast<Promise*>(this)->state->value.emplace(std::forward<V>(value)); }
};
template<class Promise> struct Returns<void, Promise> {
    void return_void() {}
};

// Holds the object whose member function a coroutine is.
struct Owned {
    Owned() = default;
    explicit Owned(const Object& owner) : owner(const_cast<Object*>(&owner)) {}
    Held<Object> owner;
};

// Work that goes on over frames. It runs at once up to its first real wait, and hands its value or failure to everything that
// awaits it. A failure that nothing awaits is logged. Take parameters by value, and use no lambda with captures as a
// coroutine: references and captures may be gone after the first wait.
template<class T = void> class [[nodiscard]] Task {
public:
    struct promise_type : Returns<T, promise_type>, Owned {
        promise_type() = default;
        template<std::derived_from<Object> Owner, class... Args> explicit promise_type(Owner& owner, const Args&...) : Owned(owner) {}
        ~promise_type() { state->Cancel(); }

        struct Finish {
            bool await_ready() noexcept { return false; }
            void await_suspend(std::coroutine_handle<promise_type> self) noexcept
            {
                auto state = self.promise().state;
                auto now = std::exchange(state->waiting, {});
                state->open = false;
                self.destroy();
                for(Waiting& next : now) next.Resume();
            }
            void await_resume() noexcept {}
        };
        Task get_return_object() { return Task(state); }
        std::suspend_never initial_suspend() noexcept { return {}; }
        Finish final_suspend() noexcept { return {}; }
        void unhandled_exception() { state->failure = std::current_exception(); }
        std::shared_ptr<TaskState<T>> state = std::make_shared<TaskState<T>>();
    };

    explicit Task(std::shared_ptr<TaskState<T>> state) : state(std::move(state)) {}

    bool IsDone() const { return !state->open; }
    bool IsFailed() const { return !state->open && state->failure; } // cancelled counts too
    T Result() const { return await_resume(); } // of a task that is done
    void Forget() const {} // goes on by itself

    bool await_ready() const { return !state->open; }
    void await_suspend(std::coroutine_handle<> frame) const { state->waiting.emplace_back(frame); }
    T await_resume() const
    {
        state->heard = true;
        if(state->failure) std::rethrow_exception(state->failure);
        return state->Take();
    }

private:
    std::shared_ptr<TaskState<T>> state;
};

// The other end of a task whose answer comes from elsewhere. It answers once; later answers are ignored.
template<class T = void> class Completion {
public:
    Completion() : end(std::make_shared<End>(state)) {}
    Task<T> Answer() const { return Task<T>(state); }
    bool IsDone() const { return !state->open; }

    template<class V = T> requires (!std::is_void_v<T>) void Set(V&& value) const
    {
        if(!state->open) return;
        state->value.emplace(std::forward<V>(value));
        state->Complete();
    }
    void Set() const requires std::is_void_v<T> { state->Complete(); }
    void Fail(std::exception_ptr reason) const { state->Fail(std::move(reason)); }
    void Cancel() const { state->Cancel(); }

private:
    // After the loop has closed, nobody answers any more: what still waits for it is thrown away.
    struct End {
        explicit End(std::shared_ptr<TaskState<T>> state) : state(std::move(state)) {}
        ~End() { if(loop.IsClosed()) state->Cancel(); }
        std::shared_ptr<TaskState<T>> state;
    };
    std::shared_ptr<TaskState<T>> state = std::make_shared<TaskState<T>>();
    std::shared_ptr<End> end;
};

// A task that has its answer already.
template<class T> Task<std::decay_t<T>> Done(T&& value) { Completion<std::decay_t<T>> done; done.Set(std::forward<T>(value)); return done.Answer(); }
inline Task<> Done() { Completion<> done; done.Set(); return done.Answer(); }

// Ends what waits under it. A default token never fires.
class CancelToken {
public:
    // Once this is destroyed, the action isn't called any more.
    class [[nodiscard]] Registration {
    public:
        Registration() = default;
        explicit Registration(std::shared_ptr<std::function<void()>> action) : action(std::move(action)) {}

    private:
        std::shared_ptr<std::function<void()>> action;
    };

    bool IsCancelled() const { return state && state->fired; }
    void ThrowIfCancelled() const { if(IsCancelled()) throw Cancelled(); }
    Registration OnCancelled(std::function<void()> action) const; // at once when it has fired already

private:
    friend class CancelSource;
    struct State {
        bool fired = false;
        std::vector<std::weak_ptr<std::function<void()>>> actions;
    };
    std::shared_ptr<State> state;
};

class CancelSource {
public:
    CancelSource();
    explicit CancelSource(const CancelToken& parent); // fires with its parent too
    CancelSource(const CancelSource&) = delete;
    CancelSource& operator=(const CancelSource&) = delete;
    ~CancelSource() { Cancel(); }

    const CancelToken& Token() const { return token; }
    bool IsCancelled() const { return token.IsCancelled(); }
    void Cancel();

private:
    static void Fire(CancelToken::State& state);
    CancelToken token;
    CancelToken::Registration parent;
};

// For a coroutine that is going to answer. If it is destroyed when the loop closes,
// everything that waits for the answer is cancelled.
struct Answering {
    Completion<> done;
    ~Answering() { if(loop.IsClosed()) done.Cancel(); }
};

// Sets the completion when the task is done, in whatever way.
template<class T> Task<> Follow(Task<T> task, Completion<> done)
{
    Answering answering{done};
    try { co_await task; }
    catch(...) {}
    done.Set();
}

// The task's answer, or Cancelled as soon as the token fires. The task itself goes on.
template<class T> Task<T> Under(CancelToken token, Task<T> task)
{
    token.ThrowIfCancelled();
    if(task.IsDone()) co_return co_await task;
    Completion<> first;
    auto registration = token.OnCancelled([first] { first.Cancel(); });
    Follow(task, first).Forget();
    co_await first.Answer();
    co_return co_await task;
}

// A wait of the loop that a token can end.
Task<> Delay(Wait wait, CancelToken token = {});

// Done as soon as one of the two is; the other goes on. Says which: 0 or 1.
template<class A, class B> Task<int> WhenAny(Task<A> a, Task<B> b)
{
    Completion<> first;
    Follow(a, first).Forget();
    Follow(b, first).Forget();
    co_await first.Answer();
    co_return a.IsDone() ? 0 : 1;
}

// Runs the function on another thread and answers on the main loop. It gets and returns values.
template<class F> auto OnWorker(F function) -> Task<std::invoke_result_t<F>>
{
    using T = std::invoke_result_t<F>;
    Completion<T> answer;
    loop.Work([function = std::move(function), answer]() mutable {
        auto result = std::make_shared<std::conditional_t<std::is_void_v<T>, std::monostate, std::optional<T>>>();
        std::exception_ptr failure;
        try {
            if constexpr(std::is_void_v<T>) function();
            else result->emplace(function());
        }
        catch(...) { failure = std::current_exception(); }
        loop.Post([answer = std::move(answer), result, failure] {
            if(failure) answer.Fail(failure);
            else if constexpr(std::is_void_v<T>) answer.Set();
            else answer.Set(std::move(**result));
        });
    });
    return answer.Answer();
}

}
