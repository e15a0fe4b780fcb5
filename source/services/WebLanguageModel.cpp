/*
 * Asks a hosted model over the web and turns its JSON answer into parts. The attestation token is
 * awaited first, since it travels in a header of the request; both waits run under the caller's
 * cancel token. Success gives the parts of the first candidate, or none without candidates, and a
 * failed request ends in an exception.
 */
#include "services/WebLanguageModel.h"
#include "engine/Codecs.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Web.h"

namespace engine {

BOOST_DESCRIBE_STRUCT(LanguageModel::Part, (), (text, data))

namespace {

struct Answer {
    struct Candidate { std::vector<LanguageModel::Part> parts; };
    std::vector<Candidate> candidates;
    std::string error;
};
BOOST_DESCRIBE_STRUCT(Answer::Candidate, (), (parts))
BOOST_DESCRIBE_STRUCT(Answer, (), (candidates, error))

constexpr std::size_t MostBytes = 8 << 20; // a minute of speech

}

Task<std::vector<LanguageModel::Part>> WebLanguageModel::Generate(std::string model, std::string prompt, Form form, CancelToken token)
{
    auto proof = co_await Under(token, attestation->GetToken(false));
    auto request = New<WebRequest>(address, WebOptions{.mostBytes = MostBytes,
        .post = ToJson(std::map<std::string, std::string>{{"model", model}, {form == Form::Text ? "text" : "speech", prompt}}),
        .headers = {"Content-Type: application/json", "Authorization: Bearer " + key, "X-Attestation: " + proof.text}});
    co_await Under(token, request->Done());

    using Result = WebRequest::Result;
    Answer answer;
    // The body of a failed request need not be JSON, so a parse error counts only after a success.
    // Otherwise the answer stays empty and the status makes up the reason.
    try { answer = FromJson<Answer>(request->Body()); }
    catch(const std::exception&) { if(request->GetResult() == Result::Success) throw std::runtime_error("the answer is no JSON of the agreed form"); }
    if(request->GetResult() == Result::Success) {
        auto parts = answer.candidates.empty() ? std::vector<Part>() : answer.candidates.front().parts;
        for(auto& part : parts) part.data = FromBase64(part.data).value_or("");
        co_return parts;
    }
    // Without a status the request's own error takes its place. Status 503 with the error "busy"
    // gives "503 busy".
    auto reason = fmt::format("{} {}", request->Status() ? std::to_string(request->Status()) : request->Error(), Utf16Start(answer.error, 200));
    auto says = [text = LowerCase(reason)](const char* words) { return text.find(words) != std::string::npos; };
    // Names the check as well as its refusal, so that a 401 for another cause, such as the key,
    // stays an ordinary error.
    bool isAboutUs = (says("app check") || says("appcheck")) && (says("invalid") || says("unauthenticated"));
    if(request->Status() == 401 && isAboutUs) throw Rejected(reason);
    throw std::runtime_error(reason);
}

}
