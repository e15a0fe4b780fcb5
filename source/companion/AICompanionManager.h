#pragma once
#include "companion/ICompanionUI.h"
#include "core/Singleton.h"

namespace bingo {

// Decides once whether this player has an owl with words of his own, and starts him.
class AICompanionManager : public Singleton<AICompanionManager> {
public:
    enum class Mode { Unknown, Active, Inactive };
    void Initialize(Mode newMode, bool mayUseHostedModel);
    Mode CurrentMode() const { return mode; }
    bool IsStarted() const { return isStarted; }
    static bool IsCompanionInitialized() { return Instance() && Instance()->isStarted; }

    void SetUI(Held<ICompanionUI> ui) { companionUI = ui; } // of where he is

    // ---- At the end of a round. These don't wait for what he does elsewhere: the round waits for them. A question that
    // can't be asked is Timeout; what belongs to added time and can't be shown fails.
    Task<> RunRoundEndAssistMessageAsync(CompanionMessagePlan plan);
    Task<> RunRoundEndAssistExtraTimeStartCueAsync(ExtraTimeStartCuePlan plan);
    Task<CompanionChoiceOutcome> RunRoundEndAssistChoiceAsync(CompanionChoicePlan plan);
    Task<CompanionChoiceOutcome> RunRoundEndAssistPurchaseOfferAsync(CompanionOfferPlan plan);

private:
    Task<> StartAsync(bool mayUseHostedModel);
    bool PrepareForChoice(const char* errorKey);

    Mode mode = Mode::Unknown;
    bool isStarted = false;
    Held<ICompanionUI> companionUI;

    BOOST_DESCRIBE_CLASS(AICompanionManager, (Component), (), (), ())
};

}
