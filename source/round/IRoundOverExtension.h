#pragma once
#include "engine/Routine.h"

namespace bingo {

using namespace engine;

class BingoRound;

// The room, as the one sees it who takes over the end of a round.
class IRoundOverContext {
public:
    virtual ~IRoundOverContext() = default;
    virtual Ref<BingoRound> Round() const = 0;
    virtual void StartCoroutine(Routine routine) = 0;              // ends with the room
    virtual Routine ShowRoundOverTransition(float duration) = 0;   // the round doesn't end by it
    virtual void StartExtraTime(bool spendBalance) = 0;            // unspent, it costs nothing and says nothing
    virtual void FinishRound(bool showRoundOver) = 0;
    virtual void ShowLegacyExtraTimePopup() = 0;                   // the offer that comes without him
};

// May take over the end of a round: what to do with the last bingo gone, or the last ball.
class IRoundOverExtension : public Object {
public:
    virtual bool IsActive() const { return false; }              // it is at work already: nobody else offers anything
    virtual bool TryHandleRoundOver() { return false; }          // instead of the offer of extra time
    virtual bool TryHandleOverlayFinished() { return false; }    // it finishes the round by itself
    virtual void LogRoundOverDiagnostics() {}                    // the usual offer is about to come
    virtual void HandleRoundStarted() {}
};

// Where the companion says that it can. As long as nobody has, the end of a round takes its usual course.
class RoundOverExtensionRegistry {
public:
    using Factory = std::function<Held<IRoundOverExtension>(IRoundOverContext&)>;
    static void RegisterFactory(Factory value) { factory = std::move(value); }
    static Held<IRoundOverExtension> Create(IRoundOverContext& context) { return factory ? factory(context) : nullptr; }

private:
    inline static Factory factory;
};

}
