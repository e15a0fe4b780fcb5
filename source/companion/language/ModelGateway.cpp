/*
 * Asks the language model for text and speech, and gives an empty string when nothing usable comes
 * back. GetText first checks the cooldown, then lets the answer race against a timer, and reports
 * failures to MarkFailure, which counts them and sets the next cooldown. GetSpeech uses the same
 * model but neither looks at the cooldown nor changes the count.
 */
#include "companion/language/ModelGateway.h"
#include "companion/language/CompanionAnalytics.h"
#include "core/TimeManager.h"

namespace bingo {

namespace {
constexpr int RoundEndTimeoutMs = 8000;
constexpr std::size_t LongestAnswer = 64 << 10;
}

bool ModelGateway::IsAvailable() const { return TimeManager::UnixTime() >= cooldownUntil; }

Task<std::string> ModelGateway::GetText(std::string prompt, std::string scenario, Zone zone)
{
    if(!IsAvailable()) co_return "";
    // The end of a round has its fixed limit, and the other zones use the configured one: 5
    // seconds become 5000 ms, and 0 or less counts as one second.
    int timeoutMs = zone == Zone::PostRound || zone == Zone::ExtraTime ? RoundEndTimeoutMs : std::max(patience.timeoutSeconds, 1) * 1000;
    CancelSource request;
    try {
        auto answer = model->Generate(name, prompt, LanguageModel::Form::Text, request.Token());
        // The result is the place of the task that finished first: 0 is the answer, anything else
        // the timer.
        if(co_await WhenAny(answer, Delay(RealSeconds(timeoutMs / 1000.), request.Token())) != 0) {
            LogWarning("AIService: No answer for {} within {} ms.", scenario, timeoutMs);
            MarkFailure("timeout", scenario, timeoutMs);
            co_return "";
        }
        auto parts = co_await answer;
        // Parts with neither text nor data are skipped, so an empty first part doesn't spoil the
        // answer.
        auto spoken = std::ranges::find_if(parts, [](auto& part) { return !part.text.empty() || !part.data.empty(); });
        if(spoken == parts.end()) {
            LogError("AIService: AI response {}.", parts.empty() ? "is empty or malformed" : "does not contain any text data");
            MarkFailure(parts.empty() ? "empty_response" : "no_text", scenario, timeoutMs);
            co_return "";
        }
        // Reached only with content, so an empty answer doesn't end a row of failures.
        consecutiveFailures = 0;
        auto& text = spoken->text.empty() ? spoken->data : spoken->text;
        co_return text.substr(0, LongestAnswer);
    }
    catch(const LanguageModel::Rejected&) {
        // The failure is counted before the listeners of Rejected run, so they already see the new
        // state. The -1 says that no time limit was involved.
        MarkFailure("exception", scenario, -1, std::current_exception(), "app_check_invalid");
        Rejected();
    }
    catch(const std::exception&) { MarkFailure("exception", scenario, -1, std::current_exception()); }
    co_return "";
}

Task<std::string> ModelGateway::GetSpeech(std::string speaker, std::string text)
{
    try {
        auto parts = co_await model->Generate(speaker, text, LanguageModel::Form::Speech, {});
        if(!parts.empty() && !parts.front().data.empty()) co_return parts.front().data;
        LogWarning("The companion has no voice for it: the answer is empty");
    }
    catch(const std::exception& error) { LogWarning("The companion has no voice for it: {}", error.what()); }
    co_return "";
}

// After a rest a single failure is enough for the next one, which is longer. One answer ends that.
void ModelGateway::MarkFailure(const std::string& reason, const std::string& scenario, int timeoutMs, const std::exception_ptr& failure,
    const char* errorClass)
{
    if(failure) LogError("AIService: Error executing AI request: {}", Describe(failure));
    // Settings below 1 count as 1. With a threshold of 3 and rests of 60 and 300 seconds, failures
    // 1 and 2 change nothing, the third gives 60 seconds and the fourth 300. The later rest is
    // never shorter than the first.
    int threshold = std::max(patience.failureThreshold, 1), first = std::max(patience.firstCooldownSeconds, 1);
    if(++consecutiveFailures >= threshold)
        cooldownUntil = TimeManager::UnixTime() + (consecutiveFailures == threshold ? first : std::max(patience.nextCooldownSeconds, first));
    CompanionAnalytics::LogModelFailure({reason, scenario, timeoutMs, consecutiveFailures, patience.failureThreshold, failure, errorClass});
}

}
