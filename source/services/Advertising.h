#pragma once
#include "engine/Task.h"

namespace engine {

// Advertisements that fill the screen. They are loaded ahead, each for a placement, and shown once.
class Advertising : public Object {
public:
    enum class Kind { Interstitial, Rewarded }; // between screens; for a reward that the player asks for
    struct Failure : std::runtime_error {
        Failure(int code, const std::string& message, bool isFinal = false) : runtime_error(message), code(code), isFinal(isFinal) {}
        int code;
        bool isFinal; // trying again is of no use: there is no such placement
    };

    virtual std::string Name() const = 0;
    virtual void SetConsent(bool value) = 0;   // whether the player has agreed, as European laws ask
    virtual void SetDoNotSell(bool value) = 0; // whether he forbids the sale of his data, as American laws allow
    virtual Task<> Initialize() = 0;

    virtual Task<std::string> Load(Kind kind, std::string placement) = 0; // answers with the network that it comes from
    virtual bool IsReady(Kind kind, const std::string& placement) const = 0;

    struct Outcome {
        bool isRewardEarned = false;
        bool wasPaid = false; // by the advertiser
        double revenue = 0;   // in dollars, as far as it is told
        std::string network;
    };
    virtual Task<Outcome> Show(Kind kind, std::string placement) = 0; // done when the player is back. A failure: he saw nothing
};

}
