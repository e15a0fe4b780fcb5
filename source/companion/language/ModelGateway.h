#pragma once
#include "engine/Event.h"
#include "services/LanguageModel.h"

namespace bingo {

using namespace engine;

// All requests to the language model go through here. The caller gets a text in time, or an empty one, and never an exception. After
// several failures in a row the model isn't asked for a while.
class ModelGateway : public Object {
public:
    struct Patience {
        int timeoutSeconds, failureThreshold; // failures in a row until it rests
        int firstCooldownSeconds, nextCooldownSeconds;
    };
    ModelGateway(Held<LanguageModel> model, std::string name, const Patience& patience) : model(model), name(std::move(name)), patience(patience) {}

    enum class Zone { Other, PostRound, ExtraTime, InRoundMagicBall }; // where in the game: after a round the model has longer
    Task<std::string> GetText(std::string prompt, std::string scenario, Zone zone);
    Task<std::string> GetSpeech(std::string model, std::string text); // the samples of its voice
    bool IsAvailable() const;
    Event<> Rejected; // the service doesn't accept this as the genuine game

private:
    void MarkFailure(const std::string& reason, const std::string& scenario, int timeoutMs,
        const std::exception_ptr& failure = {}, const char* errorClass = "");

    Held<LanguageModel> model;
    std::string name;
    Patience patience;
    int consecutiveFailures = 0;
    std::int64_t cooldownUntil = 0; // Unix seconds
};

}
