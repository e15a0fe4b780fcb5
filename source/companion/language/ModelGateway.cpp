#include "companion/language/ModelGateway.h"
#include "companion/language/CompanionAnalytics.h"
#include "core/TimeManager.h"

namespace bingo {

namespace {
constexpr int TimeoutMs = 5000, RoundEndTimeoutMs = 8000;
constexpr int FirstCooldownSeconds = 300, NextCooldownSeconds = 3600;
constexpr std::size_t LongestAnswer = 64 << 10;
}

bool ModelGateway::IsAvailable() const { return TimeManager::UnixTime() >= cooldownUntil; }

Task<std::string> ModelGateway::GetText(std::string prompt, std::string scenario, Zone zone)
{
    if(!IsAvailable()) co_return "";
    int timeoutMs = zone == Zone::PostRound || zone == Zone::ExtraTime ? RoundEndTimeoutMs : TimeoutMs;
    CancelSource request;
    try {
        auto answer = model->Generate(name, prompt, LanguageModel::Form::Text, request.Token());
        if(co_await WhenAny(answer, Delay(RealSeconds(timeoutMs / 1000.), request.Token())) != 0) {
            MarkFailure("timeout", scenario, timeoutMs);
            co_return "";
        }
        auto parts = co_await answer;
        auto spoken = std::ranges::find_if(parts, [](auto& part) { return !part.text.empty() || !part.data.empty(); });
        if(spoken == parts.end()) {
            MarkFailure(parts.empty() ? "empty_response" : "no_text", scenario, timeoutMs);
            co_return "";
        }
        consecutiveFailures = 0;
        auto& text = spoken->text.empty() ? spoken->data : spoken->text;
        co_return text.substr(0, LongestAnswer);
    }
    catch(const LanguageModel::Rejected&) {
        MarkFailure("exception", scenario, -1, std::current_exception(), true);
        Rejected();
    }
    catch(const std::exception&) { MarkFailure("exception", scenario, -1, std::current_exception()); }
    co_return "";
}

Task<std::string> ModelGateway::GetSpeech(std::string speaker, std::string text)
{
    try {
        auto parts = co_await model->Generate(speaker, text, LanguageModel::Form::Speech, {});
        if(!parts.empty()) co_return parts.front().data;
    }
    catch(const std::exception& error) { LogWarning("The companion has no voice for it: {}", error.what()); }
    co_return "";
}

// Its first failure after a rest sends it back to rest, and for longer, until it has answered once.
void ModelGateway::MarkFailure(const std::string& reason, const std::string& scenario, int timeoutMs, const std::exception_ptr& failure, bool isRejected)
{
    LogWarning("The language model has no answer for {}: {}", scenario, failure ? Describe(failure) : reason);
    if(++consecutiveFailures >= FailureThreshold)
        cooldownUntil = TimeManager::UnixTime() + (consecutiveFailures == FailureThreshold ? FirstCooldownSeconds : NextCooldownSeconds);
    CompanionAnalytics::LogModelFailure({reason, scenario, timeoutMs, consecutiveFailures, failure, isRejected ? "app_check_invalid" : ""});
}

}
