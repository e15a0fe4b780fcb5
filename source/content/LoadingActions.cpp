/*
 * Builds chains of steps in which each step starts its successors by calling InvokeNextActions
 * when it is done. The composite steps store no successors of their own: a line passes them to its
 * last step, a parallel group to a counter that its members trigger. Links therefore have to be
 * set before Execute, as a step may finish inside that call.
 */
#include "content/LoadingActions.h"

namespace bingo {

void ExecutingAction::BreakConnections()
{
    for(auto& next : NextActions()) next->BreakConnections();
    SetNextActions({});
}

void ExecutingAction::InvokeNextActions()
{
    // NextActions returns a copy, so a step that changes the links while it runs doesn't disturb
    // this loop.
    for(auto& next : NextActions())
        if(next) next->Execute();
}

Held<ExecutingAction> ExecutingAction::Empty() { return New<FunctionalityAction>(nullptr); }

void FunctionalityAction::Execute()
{
    if(function) function();
    InvokeNextActions();
}

void CoroutineAction::Execute()
{
    if(context && routine) context->StartRoutine(Run());
    else InvokeNextActions();
}

Routine CoroutineAction::Run()
{
    co_await routine();
    InvokeNextActions();
}

void WaitAction::Execute()
{
    if(context) context->StartRoutine(Run());
    else InvokeNextActions();
}

Routine WaitAction::Run()
{
    co_await Seconds(seconds);
    InvokeNextActions();
}

void CounterAction::Execute()
{
    if(++executions >= count) InvokeNextActions();
}

LinearMultyAction::LinearMultyAction(Actions actions) : first(actions.empty() ? Empty() : actions.front())
{
    // SetNextAction replaces the links a step had before. For steps A, B and C, A leads to B and B
    // to C, and what is linked to the line later hangs on C.
    for(std::size_t i = 1; i < actions.size(); ++i) actions[i - 1]->SetNextAction(actions[i]);
    last = actions.empty() ? first : actions.back();
}

ParallelMultyAction::ParallelMultyAction(Actions given) : actions(std::move(given)), counter(New<CounterAction>(int(actions.size())))
{
    for(auto& action : actions) action->SetNextAction(counter);
}

void ParallelMultyAction::Execute()
{
    // With no members nobody would trigger the counter. Its count is 0 then, so this one call is
    // enough to go on.
    if(actions.empty()) return counter->Execute();
    for(auto& action : actions) action->Execute();
}

}
