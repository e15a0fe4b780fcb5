/*
 * Moves each assist feature through its states as rounds start and end. A start turns armed
 * features active and uses up one round; the end arms them again if something still covers them,
 * or else disarms them. Both save the store once, after the loop.
 */
#include "companion/assist/AssistFSM.h"
#include "companion/assist/AssistConfig.h"
#include "core/TimeManager.h"
#include "engine/Json.h"
#include "model/Player.h"

namespace bingo {

using enum AssistLifecycle;

void AssistFSM::ArmFeature(AssistFeature feature, int rounds)
{
    auto& state = store->Get(feature);
    state.Arm(rounds);
    store->SaveFeature(feature);
    Log(state, "arm_api");
}

bool AssistFSM::IsCovered(const AssistFeatureState& state, std::int64_t now) const
{
    auto& bought = Player::Instance()->Purchases();
    // Only these two features have a purchase time. For the others 0 lies in the past and covers
    // nothing.
    auto until = state.feature == AssistFeature::DaubHint ? bought.DaubHintsTime
        : state.feature == AssistFeature::AutoDaub ? bought.AutoDaubsTime : 0;
    return state.roundsLeft > 0 || state.trialRoundsLeft > 0 || now < state.superchargeUntilUnix || now < until || store->OwnsTrial(state.feature);
}

void AssistFSM::OnRoundStarted()
{
    auto now = TimeManager::UnixTime();
    for(auto feature : AllAssistFeatures) {
        auto& state = store->Get(feature);
        // Runs before the check for Armed, so an expired cooldown leaves the feature disarmed for
        // this round.
        if(state.state == Cooldown && now >= state.cooldownUntilUnix) Disarm(state, "cooldown_expired");
        if(state.state != Armed) continue;
        if(!IsCovered(state, now)) {
            Disarm(state, "armed_no_rounds");
            continue;
        }
        // Stays at 0 when a trial, purchase or supercharge covers the round.
        state.roundsLeft = std::max(state.roundsLeft - 1, 0);
        state.Activate();
        Log(state, now < state.superchargeUntilUnix ? "round_start_supercharge" : "round_start");
    }
    store->Save();
}

void AssistFSM::OnRoundFinished()
{
    auto now = TimeManager::UnixTime();
    for(auto feature : AllAssistFeatures) {
        auto& state = store->Get(feature);
        if(state.state != Armed && state.state != Active) continue;
        bool wasActive = state.state == Active;
        // The round was paid for at its start: roundsLeft 2 became 1, so the feature is armed
        // again; 1 became 0, so it ends here unless something else covers it.
        if(!IsCovered(state, now)) Disarm(state, wasActive ? "round_end" : "armed_expired");
        else if(wasActive) {
            state.state = Armed;
            Log(state, "round_end_rearm");
        }
    }
    store->Save();
}

void AssistFSM::Disarm(AssistFeatureState& state, const char* reason)
{
    state.Disarm();
    Log(state, reason);
}

void AssistFSM::Log(const AssistFeatureState& state, const char* reason) const
{
    LogInfo("FEATURE_STATE feature={} state={} roundsLeft={} reason={}", EnumName(state.feature), EnumName(state.state), state.roundsLeft, reason);
}

}
