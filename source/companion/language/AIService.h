#pragma once
#include "companion/ICompanionUI.h"
#include "companion/language/ModelGateway.h"
#include "companion/language/PromptResponse.h"
#include "companion/language/prompts/PromptBuilders.h"
#include "core/Singleton.h"

namespace bingo {

// Finds the owl's words. It asks the language model for them and announces the answer with OnPromptResult. The model is a hosted
// one if the settings name it and the player has agreed, else the LocalWriter. After a failure the owl just doesn't speak.
class AIService : public Singleton<AIService> {
public:
    using Zone = ModelGateway::Zone;

    // ---- Start, and the end for this session
    Task<> EnsureInitializedForActiveAsync(bool mayUseHostedModel); // ends when it is settled whether the owl can speak
    void SetModel(Held<LanguageModel> model);
    bool IsReadyForActiveCompanion() const { return gateway && !isDisabled; }
    bool IsModelAvailable() const { return IsReadyForActiveCompanion() && gateway->IsAvailable(); } // false while it rests after failures
    void DisableForSession(const std::string& reason);
    Event<> Disabled;

    // ---- For the owl's windows
    Event<const PromptResult&> OnPromptResult;
    Event<> OnPrepareForOffer;  // a question is being written: other popups wait
    Event<> OnNothingFollows;   // no question will come
    Event<> OnIntroduced;       // the player has seen the owl's introduction

    // ---- What the owl says. GeneratePostRoundOfferAsync puts the pending decision into words. It returns an empty text, or the
    // reason why the decision has to be taken back.
    std::shared_ptr<OfferDecision> PendingOfferDecision;
    Task<std::string> GeneratePostRoundOfferAsync(RoundSnapshot round);
    Task<> GeneratePostRoundRecapAsync(RoundSnapshot round, std::string tone); // when there is nothing else to talk about
    Task<std::optional<CompanionDialogLine>> GetPersonalizedGreetingAsync();   // in the lobby

    // The player has answered. PostRoundDispatch listens, and ends the pending decision.
    Event<CompanionChoiceOutcome> OnChoice;
    void ApplyChoiceFromCompanionUI(CompanionChoiceOutcome outcome);
    Task<> RespondToQuickReplyIndexAsync(int replyIndex); // for callers without a window for it; 0 is a yes

    // ---- For other prompts. AIKeyBuilder names the situations
    ScenarioContext ContextOf(const std::string& situation) const;
    Task<std::string> GetTextFromAIAsync(PromptRequestDTO prompt, std::string scenario, Zone zone);
    void MarkAssistantUtterance(const std::string& text, const std::string& situation = ""); // next time the owl finds other words

private:
    Task<> InitializeAsync(bool mayUseHostedModel);
    Task<std::string> PutIntoWords(std::shared_ptr<OfferDecision> decision, RoundSnapshot round);
    std::string BuildPostRoundContextBlock(const RoundSnapshot& round) const;
    Task<> SpeakAsync(std::string text);
    void OnModelRejected() { DisableForSession("app_check_invalid_after_refresh"); }

    // ---- Set by the start scene
    bool enableAudioGeneration = false; // speaks the lines aloud, if the model has a voice
    std::string audioVoice = "Sadachbia";
    int aiRequestTimeoutSeconds = 5; // longer at the end of a round
    int aiFailureThreshold = 3, aiCooldownBaseSeconds = 300, aiCooldownEscalatedSeconds = 3600;

    std::optional<Task<>> initialization;
    Held<ModelGateway> gateway;
    std::string locale = LocaleProvider::Default;
    bool isDisabled = false;
    std::vector<std::string> history; // the owl's last lines, the newest last
    std::map<std::string, std::string> voiced; // the samples of each text
    std::vector<FollowupData> lastFollowups; // what the owl says to the answers of its last question

    BOOST_DESCRIBE_CLASS(AIService, (Component), (), (), (enableAudioGeneration, audioVoice, aiRequestTimeoutSeconds, aiFailureThreshold,
        aiCooldownBaseSeconds, aiCooldownEscalatedSeconds))
};

}
