#pragma once
#include "engine/Component.h"

namespace bingo {

using namespace engine;

// A step of loading something. When it has finished, it starts the steps linked after it. A step that fails removes these
// links and reports the failure in a way of its own. A step that waits ends together with its component.
class ExecutingAction : public Object {
public:
    using Actions = std::vector<Held<ExecutingAction>>;

    virtual Actions NextActions() const { return nextActions; }
    virtual void SetNextActions(Actions actions) { nextActions = std::move(actions); }
    virtual void BreakConnections(); // nothing after this step will run
    virtual void Execute() = 0;

    void SetNextAction(Held<ExecutingAction> action) { SetNextActions({std::move(action)}); }
    void InvokeNextActions();

    static Held<ExecutingAction> Empty(); // only starts the next steps

private:
    Actions nextActions;
};

// Calls a function.
class FunctionalityAction : public ExecutingAction {
public:
    explicit FunctionalityAction(std::function<void()> function) : function(std::move(function)) {}
    void Execute() override;

private:
    std::function<void()> function;
};

// Runs a timed routine on a component to its end. Without the component it goes on at once.
class CoroutineAction : public ExecutingAction {
public:
    CoroutineAction(Ref<Component> context, std::function<Routine()> routine) : context(context), routine(std::move(routine)) {}
    void Execute() override;

private:
    Routine Run();
    Ref<Component> context;
    std::function<Routine()> routine;
};

// Waits in game time; without the component it goes on at once.
class WaitAction : public ExecutingAction {
public:
    WaitAction(Ref<Component> context, float seconds) : context(context), seconds(seconds) {}
    void Execute() override;

private:
    Routine Run();
    Ref<Component> context;
    float seconds;
};

// Starts the next steps from its count-th execution on.
class CounterAction : public ExecutingAction {
public:
    explicit CounterAction(int count) : count(count) {}
    void Execute() override;

private:
    int count, executions = 0;
};

// Runs steps one after the other. Steps linked to it start after the last one.
class LinearMultyAction : public ExecutingAction {
public:
    explicit LinearMultyAction(Actions actions);
    Actions NextActions() const override { return last->NextActions(); }
    void SetNextActions(Actions actions) override { last->SetNextActions(std::move(actions)); }
    void BreakConnections() override { first->BreakConnections(); }
    void Execute() override { first->Execute(); }

private:
    Held<ExecutingAction> first, last;
};

// Starts all steps at once. Steps linked to it start when all of them have finished.
class ParallelMultyAction : public ExecutingAction {
public:
    explicit ParallelMultyAction(Actions actions);
    Actions NextActions() const override { return counter->NextActions(); }
    void SetNextActions(Actions actions) override { counter->SetNextActions(std::move(actions)); }
    void Execute() override;

private:
    Actions actions;
    Held<CounterAction> counter;
};

}
