#pragma once
#include "engine/Task.h"

namespace engine {

// Calls its handlers at once, in the order in which they came, over a snapshot: a handler may add, remove or
// destroy anything meanwhile. A subscription keeps nobody alive and is silent for a target whose life has
// ended. A handler's failure reaches the raiser.
template<class... Args> class Event {
public:
    // The same operation can be added twice, and is then called twice.
    template<class T, class C> requires std::derived_from<T, C> void Add(T* target, void (C::*operation)(Args...))
    {
        Change().push_back(HandlerOf(target, operation));
    }
    // Called before those that are there already.
    template<class T, class C> requires std::derived_from<T, C> void AddFirst(T* target, void (C::*operation)(Args...))
    {
        auto& all = Change();
        all.insert(all.begin(), HandlerOf(target, operation));
    }

    // Takes one occurrence away, the latest; an absent one is no failure.
    template<class T, class C> requires std::derived_from<T, C> void Remove(T* target, void (C::*operation)(Args...))
    {
        if(!handlers) return;
        auto& all = Change();
        auto found = std::find_if(all.rbegin(), all.rend(),
            [&](const Handler& handler) { return handler.target == target && handler.operation == KeyOf(operation); });
        if(found != all.rend()) all.erase(std::next(found).base());
    }

    // A task that is done at the next raise, and cancelled when the token fires. Whoever waits for a
    // popup's event uses the popup's own token.
    Task<> Next(CancelToken token)
    {
        auto state = std::make_shared<TaskState<void>>();
        auto registration = token.OnCancelled([state = std::weak_ptr(state)] { if(auto still = state.lock()) still->Cancel(); });
        Change().push_back({{state, &state->open}, nullptr, {}, [=](Args...) { (void)registration; state->Complete(); }});
        return Task<>(state);
    }

    bool HasSubscribers() const
    {
        return handlers && std::any_of(handlers->begin(), handlers->end(), [](const Handler& handler) { return *handler.life; });
    }

    void operator()(Args... args) const
    {
        Walk([&](const Handler& handler) { handler.call(args...); });
    }

    // For listeners that have nothing to do with each other: a failure goes to `report`, and the next one is called.
    template<class Report> void RaiseGuarded(const Report& report, Args... args) const
    {
        Walk([&](const Handler& handler) {
            try { handler.call(args...); }
            catch(...) { report(std::current_exception()); }
        });
    }

    // ---- What data has wired, as in click="OnBingoClick". A copy of the event's owner is wired again.
    using Key = std::array<char, sizeof(void (Object::*)())>;
    void Wire(Object* target, const Key& operation, const void* wire, std::function<void(Args...)> call)
    {
        Change().push_back({target->life, target, operation, std::move(call), wire});
    }
    template<class F> void ForEachWire(const F& see) const // (Object* target, const void* wire)
    {
        if(handlers) for(const Handler& handler : *handlers) if(handler.wire && *handler.life) see(handler.target, handler.wire);
    }

private:
    struct Handler {
        std::shared_ptr<bool> life;
        Object* target;
        Key operation;
        std::function<void(Args...)> call;
        const void* wire = nullptr;
    };

    template<class T, class C> static Handler HandlerOf(T* target, void (C::*operation)(Args...))
    {
        return {target->life, target, KeyOf(operation), [=](Args... args) { (target->*operation)(args...); }};
    }

    template<class Call> void Walk(const Call& call) const
    {
        auto snapshot = handlers;
        if(!snapshot) return;
        for(const Handler& handler : *snapshot) {
            if(!*handler.life) continue;
            Held<Object> kept = handler.target;
            call(handler);
        }
    }

    std::vector<Handler>& Change()
    {
        if(!handlers) handlers = std::make_shared<std::vector<Handler>>();
        if(handlers.use_count() > 1) handlers = std::make_shared<std::vector<Handler>>(*handlers);
        std::erase_if(*handlers, [](const Handler& handler) { return !*handler.life; });
        return *handlers;
    }
    template<class Operation> static Key KeyOf(Operation operation) { return std::bit_cast<Key>(operation); }

    std::shared_ptr<std::vector<Handler>> handlers;
};

}
