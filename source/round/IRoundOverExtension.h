#pragma once
#include "engine/Routine.h"

namespace bingo {

using namespace engine;

class BingoRound;

// What a round-over extension can do in the room.
class IRoundOverContext {
public:
    virtual ~IRoundOverContext() = default;
    virtual Ref<BingoRound> Round() const = 0;
    virtual void StartCoroutine(Routine routine) = 0;              // stops when the player leaves the room
    virtual Routine ShowRoundOverTransition(float duration) = 0;   // only shows it; FinishRound ends the round
    virtual void StartExtraTime(bool spendBalance) = 0;            // false: free, without sound and message
    virtual void FinishRound(bool showRoundOver) = 0;
    virtual void ShowLegacyExtraTimePopup() = 0;                   // the offer that players without the companion get
};

// Can replace what usually happens when the last bingo is taken, or the last ball called.
class IRoundOverExtension : public Object {
public:
    virtual bool IsActive() const { return false; }              // true: it is already at work, and nothing else is offered
    virtual bool TryHandleRoundOver() { return false; }          // true: no other offer of extra time is made
    virtual bool TryHandleOverlayFinished() { return false; }    // true: it will finish the round itself
    virtual void LogRoundOverDiagnostics() {}                    // called before the usual offer
    virtual void HandleRoundStarted() {}
};

// The companion registers its extension here. Without one, a round ends in the usual way.
class RoundOverExtensionRegistry {
public:
    using Factory = std::function<Held<IRoundOverExtension>(IRoundOverContext&)>;
    static void RegisterFactory(Factory value) { factory = std::move(value); }
    static Held<IRoundOverExtension> Create(IRoundOverContext& context) { return factory ? factory(context) : nullptr; }

private:
    inline static Factory factory;
};

}
