#include "companion/language/AIService.h"
#include "companion/language/AIResponseMemory.h"
#include "companion/language/CompanionAnalytics.h"
#include "companion/language/LocalWriter.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/GameContext.h"
#include "engine/Class.h"
#include "services/WebLanguageModel.h"

namespace bingo {

REGISTER(AIService);

namespace { constexpr std::size_t RememberedLines = 3; }

// ---- Its start

Task<> AIService::EnsureInitializedForActiveAsync(bool mayUseHostedModel)
{
    if(IsReadyForActiveCompanion()) co_return;
    auto& names = GameContext::BingoConfig->ApplicationConfig.AiCompanion;
    if(names.textModelName.empty() || names.ttsModelName.empty()) {
        LogError("The companion's model has no name in the configuration: he stays away.");
        co_return DisableForSession("ai_companion_config_invalid");
    }
    locale = LocaleProvider::ResolveLocale();
    auto key = Configuration::ServiceKey("LANGUAGE_MODEL"), address = Configuration::ServiceKey("LANGUAGE_MODEL_ADDRESS");
    if(key == "off") co_return DisableForSession("switched_off");
    bool isHosted = mayUseHostedModel && !key.empty() && address.starts_with("https://"); // nobody on the way may read the key
    if(!isHosted) co_return SetModel(New<LocalWriter>());

    Held<Attestation> attestation = New<LocalAttestation>();
    try { co_await attestation->GetToken(true); }
    catch(const std::exception& error) {
        CompanionAnalytics::LogModelFailure({.reason = "app_check_refresh_exception", .scenario = "AppCheckInit", .failure = std::current_exception(), .errorClass = "app_check_invalid"});
        co_return DisableForSession("app_check_refresh_exception");
    }
    SetModel(New<WebLanguageModel>(address, key, attestation));
}

void AIService::SetModel(Held<LanguageModel> model)
{
    isDisabled = false;
    gateway = New<ModelGateway>(model, GameContext::BingoConfig->ApplicationConfig.AiCompanion.textModelName);
    gateway->Rejected.Add(this, &AIService::OnModelRejected);
}

void AIService::DisableForSession(const std::string& reason)
{
    LogInfo("The companion is silent until the next start: {}", reason);
    isDisabled = true;
    if(std::exchange(PendingOfferDecision, nullptr)) OnNothingFollows();
}

// ---- Asking the model

ScenarioContext AIService::ContextOf(const std::string& situation) const
{
    return {.locale = locale, .sessionGreetingDone = !history.empty(), .previousUtterances = AIResponseMemory::GetLast(situation)};
}

Task<std::string> AIService::GetTextFromAIAsync(PromptRequestDTO prompt, std::string scenario, Zone zone)
{
    return IsReadyForActiveCompanion() ? gateway->GetText(prompt.Text(), scenario, zone) : Done(std::string());
}

void AIService::MarkAssistantUtterance(const std::string& situation, const std::string& text)
{
    AIResponseMemory::Add(situation, text);
    history.push_back(text);
    if(history.size() > RememberedLines) history.erase(history.begin());
}

Task<std::optional<CompanionDialogLine>> AIService::GetPersonalizedGreetingAsync()
{
    auto answer = co_await GetTextFromAIAsync(BuildLobbyGreetingPrompt(ContextOf(AIKeyBuilder::LobbyGreeting)), "LobbyGreeting", Zone::Other);
    auto text = PromptResponseDTO::ExtractSpeech(answer);
    if(text.empty()) co_return std::nullopt;
    MarkAssistantUtterance(AIKeyBuilder::LobbyGreeting, text);
    if(enableAudioGeneration) SpeakAsync(text).Forget();
    co_return MakeDialogLine(text, CompanionEmotion::Encourage);
}

Task<> AIService::SpeakAsync(std::string text)
{
    AudioManager::PlaySpeech(co_await gateway->GetSpeech(GameContext::BingoConfig->ApplicationConfig.AiCompanion.ttsModelName, text));
}

}
