/*
 * Puts a queue before another ICompanionUI. Each request goes through InTurn, which runs at once
 * if nothing else does and otherwise waits for its Completion. When a request ends, EndTurn wakes
 * the one that has waited longest.
 */
#pragma once
#include "companion/ICompanionUI.h"
#include <deque>

namespace bingo {

// Lets the owl do one thing after the other, in the order of the requests. Only getting ready for a question doesn't wait.
class SequentialCompanionUI : public Object, public ICompanionUI {
public:
    explicit SequentialCompanionUI(Held<ICompanionUI> inner) : inner(std::move(inner)) {}

    void PrepareForChoice() override { inner->PrepareForChoice(); }
    void DismissPrepare() override { inner->DismissPrepare(); }
    Task<bool> RunMessageAsync(CompanionMessagePlan plan) override { return InTurn(&ICompanionUI::RunMessageAsync, std::move(plan)); }
    Task<> RunMagicBallCueAsync(MagicBallCuePlan plan) override { return InTurn(&ICompanionUI::RunMagicBallCueAsync, std::move(plan)); }
    Task<> RunExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan) override
    {
        return InTurn(&ICompanionUI::RunExtraTimeStartCueAsync, std::move(plan));
    }
    Task<CompanionChoiceOutcome> RunPurchaseOfferAsync(CompanionOfferPlan plan) override
    {
        return InTurn(&ICompanionUI::RunPurchaseOfferAsync, std::move(plan));
    }
    Task<CompanionChoiceOutcome> RunChoiceAsync(CompanionChoicePlan plan) override { return InTurn(&ICompanionUI::RunChoiceAsync, std::move(plan)); }

private:
    // A guard, so that a request that throws or is cancelled while running still passes the turn
    // on.
    struct Turn {
        SequentialCompanionUI& ui;
        ~Turn() { ui.EndTurn(); }
    };

    template<class Answer, class Plan> Task<Answer> InTurn(Task<Answer> (ICompanionUI::*run)(Plan), Plan plan)
    {
        // isBusy stays true while the turn passes from one request to the next, so a newcomer
        // can't slip in before the one just woken.
        if(std::exchange(isBusy, true)) co_await waiting.emplace_back().Answer();
        Turn turn{*this};
        co_return co_await (inner.Get()->*run)(plan);
    }
    void EndTurn()
    {
        if(waiting.empty()) { isBusy = false; return; }
        // Taken out of the queue before Set, as the woken request may run at once and change the
        // queue itself.
        auto next = waiting.front();
        waiting.pop_front();
        next.Set();
    }

    Held<ICompanionUI> inner;
    bool isBusy = false;
    std::deque<Completion<>> waiting;
};

}
