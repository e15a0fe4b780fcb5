#pragma once
#include "engine/Event.h"
#include "services/LanguageModel.h"

namespace bingo {

using namespace engine;

// The one road to the language model. Whoever asks gets a text or nothing, in good time, and never a failure. After
// several failures in a row the model is left alone for a while.
class ModelGateway : public Object {
public:
    struct Patience {
        int timeoutSeconds, failureThreshold; // failures in a row until it rests
        int firstCooldownSeconds, nextCooldownSeconds;
    };
    ModelGateway(Held<LanguageModel> model, std::string name, const Patience& patience) : model(model), name(std::move(name)), patience(patience) {}

    enum class Zone { Other, PostRound, ExtraTime, InRoundMagicBall }; // where in the game somebody waits
    Task<std::string> GetText(std::string prompt, std::string scenario, Zone zone);
    Task<std::string> GetSpeech(std::string model, std::string text); // its samples
    bool IsAvailable() const;
    Event<> Rejected; // the service doesn't believe that this is the game

private:
    void MarkFailure(const std::string& reason, const std::string& scenario, int timeoutMs, const std::exception_ptr& failure = {}, const char* errorClass = "");

    Held<LanguageModel> model;
    std::string name;
    Patience patience;
    int consecutiveFailures = 0;
    std::int64_t cooldownUntil = 0; // Unix seconds
};

}
