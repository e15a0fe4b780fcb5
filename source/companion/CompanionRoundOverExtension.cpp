#include "companion/CompanionRoundOverExtension.h"
#include "companion/NearBingoDetector.h"
#include "companion/RoundCompanion.h"
#include "model/Player.h"

namespace bingo {

void CompanionRoundOverExtension::Install(Ref<RoundCompanion> companion)
{
    RoundOverExtensionRegistry::RegisterFactory([companion](IRoundOverContext& context) -> Held<IRoundOverExtension> {
        return companion ? New<CompanionRoundOverExtension>(context, companion) : nullptr;
    });
}

std::vector<ExtraTimeCloseCandidate> CompanionRoundOverExtension::GetCandidates() const
{
    std::vector<ExtraTimeCloseCandidate> candidates;
    auto& round = *context.Round();
    auto& uncalled = round.UncalledNumbers();
    bool hasMagicBalls = Player::Instance()->MagicBalls() > 0;
    for(int i = 0; i < int(round.Cards().size()); ++i) {
        auto& card = round.Cards()[std::size_t(i)];
        if(card.IsLocked()) continue;
        auto missing = NearBingoDetector::TryGetMagicBallNearBingo(card.data, round.Lines());
        if(missing && std::ranges::find(uncalled, *missing) != uncalled.end()) candidates.push_back({i, *missing});
        else if(hasMagicBalls)
            if(auto candidate = NearBingoDetector::TryGetTwoAwayMagicBallSynergyCandidate(card.data, round.Lines(), uncalled, i)) candidates.push_back(*candidate);
    }
    return candidates;
}

bool CompanionRoundOverExtension::TryHandleRoundOver()
{
    if(!companion || GetCandidates().empty()) return false;
    auto mode = companion->ExtraTimeMode();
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
