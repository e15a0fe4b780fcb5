#pragma once
#include "companion/ICompanionUI.h"
#include "companion/language/ModelGateway.h"
#include "companion/language/PromptResponse.h"
#include "companion/language/prompts/PromptBuilders.h"
#include "core/Singleton.h"

namespace bingo {

// Finds the owl's words: it asks the language model for each thing that he wants to say, and hands the answer to whoever
// shows it. A hosted model speaks where the settings name one and the player lets it, else the local writer does. What fails
// costs nothing but a line.
class AIService : public Singleton<AIService> {
public:
    using Zone = ModelGateway::Zone;

    // ---- Its start, and its end for this session
    Task<> EnsureInitializedForActiveAsync(bool mayUseHostedModel); // done when he can speak, or never will
    void SetModel(Held<LanguageModel> model);
    bool IsReadyForActiveCompanion() const { return gateway && !isDisabled; }
    bool IsModelAvailable() const { return IsReadyForActiveCompanion() && gateway->IsAvailable(); } // it hasn't failed too often
    void DisableForSession(const std::string& reason);
    Event<> Disabled;

    // ---- For whoever shows him
    Event<const PromptResult&> OnPromptResult;
    Event<> OnPrepareForOffer;  // a question may come: other popups wait
    Event<> OnNothingFollows;   // it won't
    Event<> OnIntroduced;       // the player has seen who the owl is

    // ---- What he says. The decision that is pending is put into words; empty: it was shown, else why it has to be taken back.
    std::shared_ptr<OfferDecision> PendingOfferDecision;
    Task<std::string> GeneratePostRoundOfferAsync(RoundSnapshot round);
    Task<> GeneratePostRoundRecapAsync(RoundSnapshot round, std::string tone); // when there is nothing else to talk about
    Task<std::optional<CompanionDialogLine>> GetPersonalizedGreetingAsync();   // in the lobby

    // The player has answered. Who decides hears it, and takes the pending decision away.
    Event<CompanionChoiceOutcome> OnChoice;
    void ApplyChoiceFromCompanionUI(CompanionChoiceOutcome outcome);
    Task<> RespondToQuickReplyIndexAsync(int replyIndex); // for who has no window of his own for it: the first reply is a yes, and the owl answers

    // ---- For other prompts, of a situation as AIKeyBuilder names it
    ScenarioContext ContextOf(const std::string& situation) const;
    Task<std::string> GetTextFromAIAsync(PromptRequestDTO prompt, std::string scenario, Zone zone);
    void MarkAssistantUtterance(const std::string& text, const std::string& situation = ""); // he has said it, and finds other words next time

private:
    Task<> InitializeAsync(bool mayUseHostedModel);
    Task<std::string> PutIntoWords(std::shared_ptr<OfferDecision> decision, RoundSnapshot round);
    std::string BuildPostRoundContextBlock(const RoundSnapshot& round) const;
    Task<> SpeakAsync(std::string text);
    void OnModelRejected() { DisableForSession("app_check_invalid_after_refresh"); }

    // ---- Set by the start scene
    bool enableAudioGeneration = false; // his lines are to be heard, too, where the model has a voice
    std::string audioVoice = "Sadachbia";
    int aiRequestTimeoutSeconds = 5; // at the end of a round he has longer
    int aiFailureThreshold = 3, aiCooldownBaseSeconds = 300, aiCooldownEscalatedSeconds = 3600;

    std::optional<Task<>> initialization;
    Held<ModelGateway> gateway;
    std::string locale = LocaleProvider::Default;
    bool isDisabled = false;
    std::vector<std::string> history; // his last lines, the newest last
    std::map<std::string, std::string> voiced; // the samples of what he has said aloud
    std::vector<FollowupData> lastFollowups; // what he would say to the answers of his last question

    BOOST_DESCRIBE_CLASS(AIService, (Component), (), (), (enableAudioGeneration, audioVoice, aiRequestTimeoutSeconds, aiFailureThreshold, aiCooldownBaseSeconds,
        aiCooldownEscalatedSeconds))
};

}
