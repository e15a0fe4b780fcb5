#include "companion/assist/AIAssistHintsManager.h"
#include "companion/assist/AssistConfig.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "model/Player.h"

namespace bingo {

void AIAssistHintsManager::OnRoundStarted()
{
    auto& hint = store->Get(AssistFeature::DaubHint);
    bool isRenewalOpen = hint.daubHintRenewalTrialPending && Player::Instance()->Purchases().DaubHintsTime <= TimeManager::UnixTime();
    bool isDeferred = hint.daubHintDeferredRenewalAssist && hint.daubHintDeferredRenewalRoundsLeft > 0;
    pointsOut = store->OwnsTrial(AssistFeature::DaubHint) || hint.daubHintRenewalBridgePending || (isRenewalOpen && (isDeferred || !hint.daubHintRenewalTrialOffered));
    daubs = AssistPolicyConfig::LoadOrDefault().enableAutoDaub && store->Get(AssistFeature::AutoDaub).trialRoundsLeft > 0;
    if(pointsOut || daubs) LogInfo("[AI-ASSIST] {} forced ON for this round", daubs ? "AutoDaub" : "DaubHint");
}

bool AIAssistHintsManager::IsInCooldown() { return TimeManager::UnixTime() < PersistenceManager::GetLong("ai_assist_cooldown_until", 0); }

}
