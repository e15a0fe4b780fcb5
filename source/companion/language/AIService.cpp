/*
 * Chooses the language model, sends it the prompts and remembers what the owl has said.
 * EnsureInitializedForActiveAsync has to end in SetModel before texts can come; GetTextFromAIAsync
 * then passes prompts to the gateway, and MarkAssistantUtterance feeds the answers back into later
 * prompts. The gateway and isDisabled together decide whether the owl is ready. While it isn't, a
 * request gives an empty text instead of an error, and callers treat that as silence.
 */
#include "companion/language/AIService.h"
#include "analytics/AppCheck.h"
#include "analytics/FirebaseAnalytic.h"
#include "companion/language/AIResponseMemory.h"
#include "companion/language/CompanionAnalytics.h"
#include "companion/language/LocalWriter.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "services/WebLanguageModel.h"

namespace bingo {

REGISTER(AIService);

namespace {

constexpr std::size_t RememberedLines = 3, MostVoiced = 16;
constexpr int AppCheckTimeoutMs = 8000;

// Writes the UTC time with seven digits of a second, as ticks are tenths of a microsecond: a
// remainder of 42 ticks becomes .0000042. The time is read once, so that date, time and fraction
// belong to the same moment.
void TrackSessionTimestamp()
{
    auto now = DateTime::UtcNow();
    PersistenceManager::SetString("AI_LAST_SESSION",
        fmt::format("{}T{}.{:07}+00:00", now.Format("yyyy-MM-dd"), now.Format("HH:mm:ss"), now.Ticks() % TimeSpan::PerSecond));
}

}

// ---- Its start

Task<> AIService::EnsureInitializedForActiveAsync(bool mayUseHostedModel)
{
    if(IsReadyForActiveCompanion()) return Done();
    // Callers during a running start share its task, and the first caller's choice about the
    // hosted model holds for them too. A start that has ended without a usable model is made anew.
    if(!initialization || initialization->IsDone()) initialization = InitializeAsync(mayUseHostedModel);
    return *initialization;
}

// Ends in one of three ways: disabled, with the LocalWriter, or with a hosted model. The local way
// returns before the waits for the remote services, so it doesn't depend on them.
Task<> AIService::InitializeAsync(bool mayUseHostedModel)
{
    auto& names = GameContext::BingoConfig->ApplicationConfig.AiCompanion;
    // Both names are needed even for the LocalWriter, because this check comes before the choice.
    // If both are missing, the log names the text model.
    if(names.textModelName.empty() || names.ttsModelName.empty()) {
        Logger::LogError(fmt::format("[AIService] companion model config is invalid. reason={}_model_name_missing. Companion disabled for "
            "this session.", names.textModelName.empty() ? "text" : "tts"), "AI_COMPANION");
        co_return DisableForSession("ai_companion_config_invalid");
    }
    locale = LocaleProvider::ResolveReadableLocale();
    auto key = Configuration::ServiceKey("LANGUAGE_MODEL"), address = Configuration::ServiceKey("LANGUAGE_MODEL_ADDRESS");
    // The word "off" silences the owl, while an empty key leads to the LocalWriter below.
    if(key == "off") co_return DisableForSession("switched_off");
    bool isHosted = mayUseHostedModel && !key.empty() && address.starts_with("https://"); // nobody on the way may read the key
    if(!isHosted) co_return SetModel(New<LocalWriter>());

    // A hosted model wants to know that the game is genuine, once the remote services have started.
    while(!FirebaseAnalytic::IsFirebaseAppStarted()) co_await FirebaseAnalytic::FirebaseAppStarted.Next(DestroyToken());
    while(!AppCheck::IsAppCheckTokenReady()) co_await AppCheck::AppCheckTokenReady.Next(DestroyToken());
    auto proof = co_await AppCheck::ForceRefreshAppCheckForAiAsync(600, AppCheckTimeoutMs, 2400);
    // A failed proof disables the owl; it doesn't fall back to the LocalWriter. A proof.reason of
    // "timeout" would be logged as app_check_refresh_timeout.
    if(!proof.validForAi) {
        auto reason = "app_check_refresh_" + proof.reason;
        CompanionAnalytics::LogModelFailure({.reason = reason, .scenario = "AppCheckInit", .timeoutMs = AppCheckTimeoutMs,
            .threshold = aiFailureThreshold, .errorClass = "app_check_invalid"});
        co_return DisableForSession(reason);
    }
    SetModel(New<WebLanguageModel>(address, key, AppCheck::Service()));
}

// Also ends an earlier DisableForSession. The gateway is new with each model, and its Rejected
// event has to be connected again, or a rejected model wouldn't disable the owl.
void AIService::SetModel(Held<LanguageModel> model)
{
    isDisabled = false;
    gateway = New<ModelGateway>(model, GameContext::BingoConfig->ApplicationConfig.AiCompanion.textModelName,
        ModelGateway::Patience{aiRequestTimeoutSeconds, aiFailureThreshold, aiCooldownBaseSeconds, aiCooldownEscalatedSeconds});
    gateway->Rejected.Add(this, &AIService::OnModelRejected);
    TrackSessionTimestamp();
}

void AIService::DisableForSession(const std::string& reason)
{
    LogInfo("The companion is silent until the next start: {}", reason);
    // The flag is set before the events, so their listeners already find the owl not ready. The
    // gateway itself is kept.
    isDisabled = true;
    lastFollowups.clear();
    // The exchange empties the pending decision before OnNothingFollows is raised, and without a
    // pending decision the event isn't raised here.
    if(std::exchange(PendingOfferDecision, nullptr)) OnNothingFollows();
    Disabled();
}

// ---- Asking the model

ScenarioContext AIService::ContextOf(const std::string& situation) const
{
    // Any remembered line counts as the greeting, whatever its situation.
    ScenarioContext context{.locale = locale, .sessionGreetingDone = !history.empty(), .previousUtterances = AIResponseMemory::GetLast(situation)};
    context.playerContext.voiceId = audioVoice;
    return context;
}

Task<std::string> AIService::GetTextFromAIAsync(PromptRequestDTO prompt, std::string scenario, Zone zone)
{
    return IsReadyForActiveCompanion() ? gateway->GetText(prompt.Text(), scenario, zone) : Done(std::string());
}

// Keeps two memories: AIResponseMemory for each situation, and the short history for recaps.
// Without a situation only the history grows. After a fourth line the first one drops out.
void AIService::MarkAssistantUtterance(const std::string& text, const std::string& situation)
{
    if(!situation.empty()) AIResponseMemory::Add(situation, text);
    history.push_back(text);
    if(history.size() > RememberedLines) history.erase(history.begin());
}

Task<std::optional<CompanionDialogLine>> AIService::GetPersonalizedGreetingAsync()
{
    auto answer = co_await GetTextFromAIAsync(BuildLobbyGreetingPrompt(ContextOf(AIKeyBuilder::LobbyGreeting)), "LobbyGreeting", Zone::Other);
    auto text = PromptResponseDTO::ExtractSpeech(answer);
    if(text.empty()) co_return std::nullopt;
    MarkAssistantUtterance(text, AIKeyBuilder::LobbyGreeting);
    // The sound isn't awaited, so the written line appears without delay.
    if(enableAudioGeneration) SpeakAsync(text).Forget();
    co_return MakeDialogLine(text, CompanionEmotion::Encourage);
}

void AIService::ApplyChoiceFromCompanionUI(CompanionChoiceOutcome outcome)
{
    lastFollowups.clear();
    OnChoice(outcome);
}

Task<> AIService::RespondToQuickReplyIndexAsync(int replyIndex)
{
    if(!IsReadyForActiveCompanion() || lastFollowups.empty()) {
        LogWarning("AIService: No saved followups to respond by index");
        co_return;
    }
    // The line is copied before ApplyChoiceFromCompanionUI clears the list. An index past the end
    // takes the last followup: 5 with two followups gives 1.
    auto line = lastFollowups[std::size_t(std::clamp(replyIndex, 0, int(lastFollowups.size()) - 1))].speech_text;
    ApplyChoiceFromCompanionUI(replyIndex == 0 ? CompanionChoiceOutcome::Accepted : CompanionChoiceOutcome::Declined);
    if(line.empty()) co_return;
    MarkAssistantUtterance(line);
    PromptResult answer;
    answer.speechText = line;
    answer.scenario = "OfferFollowup";
    OnPromptResult(answer);
    if(enableAudioGeneration) co_await SpeakAsync(line);
}

// Reuses the samples of a text that has been spoken before. An empty result is stored too, but
// counts as missing, so the next call asks again.
Task<> AIService::SpeakAsync(std::string text)
{
    auto samples = voiced[text];
    if(samples.empty()) samples = co_await gateway->GetSpeech(GameContext::BingoConfig->ApplicationConfig.AiCompanion.ttsModelName, text);
    // The lookup above has already made an entry for this text. With 16 others the size is 17, the
    // map is emptied, and the next line puts this text back from the local copy.
    if(voiced.size() > MostVoiced) voiced.clear();
    AudioManager::PlaySpeech(voiced[text] = samples);
}

}
