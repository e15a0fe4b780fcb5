/*
 * Checks the order in which loading steps hand over to one another: chains, parallel steps, broken
 * connections and routines. Steps made by Note add a letter or word to a shared journal, which
 * then shows what ran and how often.
 */
#include "content/LoadingActions.h"
#include "tests/support/Stage.h"

using namespace bingo;

namespace {

class LoadingActions : public Stage {
protected:
    Held<ExecutingAction> Note(std::string word)
    {
        return New<FunctionalityAction>([this, word] { journal += word; });
    }
    std::string journal;
};

TEST_F(LoadingActions, AChainRunsInOrderWithinOneCall)
{
    auto inner = New<LinearMultyAction>(ExecutingAction::Actions{Note("b"), Note("c")});
    auto chain = New<LinearMultyAction>(ExecutingAction::Actions{Note("a"), inner, Note("d")});
    chain->SetNextAction(Note("e"));
    // No frame passes before the journal is read, so steps that don't wait must run inside
    // Execute, also through the nested chain.
    chain->Execute();
    EXPECT_EQ(journal, "abcde");
}

TEST_F(LoadingActions, ParallelStepsGoOnOnceWhenTheLastHasFinished)
{
    Ref<Component> host = world.Create("host")->Add<Component>();
    auto both = New<ParallelMultyAction>(ExecutingAction::Actions{New<WaitAction>(host, 1.f), New<WaitAction>(host, 2.f)});
    both->SetNextAction(Note("x"));
    both->Execute();
    // The first wait is over and the second isn't. Going on after both would give "xx".
    Pass(1.9);
    EXPECT_EQ(journal, "");
    Pass(0.2);
    EXPECT_EQ(journal, "x");
}

TEST_F(LoadingActions, ABrokenChainStopsWhereItStands)
{
    Ref<Component> host = world.Create("host")->Add<Component>();
    auto chain = New<LinearMultyAction>(ExecutingAction::Actions{New<WaitAction>(host, 1.f), Note("never")});
    chain->SetNextAction(Note("neither"));
    chain->Execute();
    chain->BreakConnections();
    Pass(2);
    EXPECT_EQ(journal, "");
}

TEST_F(LoadingActions, ARoutineStepGoesOnAtOnceWithoutItsComponent)
{
    Ref<Component> host = world.Create("host")->Add<Component>();
    auto step = New<CoroutineAction>(host, [] () -> Routine { co_await Seconds(5); });
    step->SetNextAction(Note("on"));
    host->Destroy();
    // A frame passes so that the host is really gone; the five seconds are then skipped.
    Frames(1);
    step->Execute();
    EXPECT_EQ(journal, "on");
}

}
