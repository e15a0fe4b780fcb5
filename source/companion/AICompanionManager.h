#pragma once
#include "companion/CompanionUIOrchestrator.h"
#include "core/Singleton.h"

namespace bingo {

// Starts the owl's language model and its windows, for players who have them (Mode), as soon as the owl's content pack is there.
class AICompanionManager : public Singleton<AICompanionManager> {
public:
    enum class Mode { Unknown, Active, Inactive };
    void Initialize(Mode newMode, bool mayUseHostedModel);
    Mode CurrentMode() const { return mode; }
    bool IsStarted() const { return isStarted; }
    static bool IsCompanionInitialized() { return Instance() && Instance()->isStarted; }

    void SetUI(Held<ICompanionUI> ui) { companionUI = std::move(ui); }

    // ---- At the end of a round. The round waits for these, so they don't queue behind the owl's other plans. A question that
    // can't be asked returns Timeout. Extra time's messages throw when they can't be shown.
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
    std::string pendingBundleUrl; // the owl's content pack, while it is being downloaded
    Held<ICompanionUI> companionUI;
    Held<CompanionUIOrchestrator> orchestrator;

    BOOST_DESCRIBE_CLASS(AICompanionManager, (Component), (), (), ())
};

}
