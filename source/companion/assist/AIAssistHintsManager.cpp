/*
 * Decides at the start of a round whether the owl marks or daubs numbers for free, from the stored
 * trial and renewal state. The answers hold until the next start. The cooldown is separate: one
 * saved time that outlives the session.
 */
#include "companion/assist/AIAssistHintsManager.h"
#include "companion/assist/AssistConfig.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "model/Player.h"

namespace bingo {

namespace { constexpr auto CooldownKey = "ai_assist_cooldown_until"; }

void AIAssistHintsManager::OnRoundStarted()
{
    auto& hint = store->Get(AssistFeature::DaubHint);
    // A renewal counts only once the bought hints have run out.
    bool isRenewalOpen = hint.daubHintRenewalTrialPending && Player::Instance()->Purchases().DaubHintsTime <= TimeManager::UnixTime();
    bool isDeferred = hint.daubHintDeferredRenewalAssist && hint.daubHintDeferredRenewalRoundsLeft > 0;
    // Once the renewal was offered, help goes on only while deferred rounds are left.
    pointsOut = store->OwnsTrial(AssistFeature::DaubHint) || hint.daubHintRenewalBridgePending
        || (isRenewalOpen && (isDeferred || !hint.daubHintRenewalTrialOffered));
    bool hasDaubTrial = store->OwnsTrial(AssistFeature::AutoDaub) || store->Get(AssistFeature::AutoDaub).trialRoundsLeft > 0;
    daubs = AssistPolicyConfig::LoadOrDefault().enableAutoDaub && hasDaubTrial;
    if(pointsOut) LogInfo("[AI-ASSIST] DaubHint forced ON for this round via manager");
    if(daubs) LogInfo("[AI-ASSIST] AutoDaub forced ON for this round via manager");
}

void AIAssistHintsManager::StartCooldownSeconds(int seconds)
{
    // Negative seconds count as 0, which ends the rest at once, since the end itself is no longer
    // inside it.
    auto until = TimeManager::UnixTime() + std::max(seconds, 0);
    PersistenceManager::SetLong(CooldownKey, until);
    PersistenceManager::Save();
    LogInfo("[AI-ASSIST] Cooldown started for {}s (until {})", seconds, until);
}

bool AIAssistHintsManager::IsInCooldown() { return TimeManager::UnixTime() < PersistenceManager::GetLong(CooldownKey, 0); }

}
