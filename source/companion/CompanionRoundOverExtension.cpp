#include "companion/CompanionRoundOverExtension.h"
#include "companion/RoundCompanion.h"

namespace bingo {

void CompanionRoundOverExtension::Install(Ref<RoundCompanion> companion)
{
    RoundOverExtensionRegistry::RegisterFactory([companion](IRoundOverContext& context) -> Held<IRoundOverExtension> {
        return companion ? New<CompanionRoundOverExtension>(context, companion) : nullptr;
    });
}

bool CompanionRoundOverExtension::TryHandleRoundOver()
{
    auto mode = companion ? companion->ExtraTimeMode() : AssistPolicy::Mode::None;
    if(mode == AssistPolicy::Mode::None) return false;
    isActive = true;
    context.StartCoroutine(RunIntroThenStart(mode));
    return true;
}

Routine CompanionRoundOverExtension::RunIntroThenStart(AssistPolicy::Mode mode)
{
    co_await context.ShowRoundOverTransition(RoundOverTransitionDurationSeconds);
    co_await companion->ThrowExtraTime(mode);
    isActive = false;
    context.StartExtraTime(mode == AssistPolicy::Mode::Purchase);
}

}
