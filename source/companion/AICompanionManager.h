#pragma once
#include "companion/CompanionUIOrchestrator.h"
#include "core/Singleton.h"

namespace bingo {

// Decides once whether this player has an owl with words of his own, and starts him as soon as all that he needs is there.
class AICompanionManager : public Singleton<AICompanionManager> {
public:
    enum class Mode { Unknown, Active, Inactive };
    void Initialize(Mode newMode, bool mayUseHostedModel);
    Mode CurrentMode() const { return mode; }
    bool IsStarted() const { return isStarted; }
    static bool IsCompanionInitialized() { return Instance() && Instance()->isStarted; }

    void SetUI(Held<ICompanionUI> ui) { companionUI = std::move(ui); }

    // ---- At the end of a round. These don't wait for what he does elsewhere: the round waits for them. A question that
    // can't be asked is Timeout; what belongs to added time and can't be shown fails.
    Task<> RunRoundEndAssistMessageAsync(CompanionMessagePlan plan);
    Task<> RunRoundEndAssistExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan);
    Task<CompanionChoiceOutcome> RunRoundEndAssistChoiceAsync(CompanionChoicePlan plan);
    Task<CompanionChoiceOutcome> RunRoundEndAssistPurchaseOfferAsync(CompanionOfferPlan plan);

private:
    Task<> StartAsync();
    void OnBundlePreloaded(const std::string& url);
    bool PrepareForChoice(const char* errorKey, const char* who);

    Mode mode = Mode::Unknown;
    bool isStarted = false, mayUseHostedModel = false;
    std::string pendingBundleUrl; // his windows are on their way to the device
    Held<ICompanionUI> companionUI;
    Held<CompanionUIOrchestrator> orchestrator;

    BOOST_DESCRIBE_CLASS(AICompanionManager, (Component), (), (), ())
};

}
