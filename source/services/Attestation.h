#pragma once
#include "engine/DateTime.h"
#include "engine/Event.h"
#include "engine/Task.h"

namespace engine {

// Proves to hosted services that a request comes from this game. A token holds for a while.
class Attestation : public Object {
public:
    struct Token {
        std::string text;
        DateTime expires; // in UTC
    };
    Event<> TokenChanged;

    virtual void SetAutoRefresh(bool value) = 0; // renews the token by itself, before it ends
    virtual Task<Token> GetToken(bool forceRefresh) = 0;
};

// Its stand-in on this machine. Its tokens hold for an hour, then it gives out new ones.
class LocalAttestation : public Attestation {
public:
    void SetAutoRefresh(bool) override {}
    Task<Token> GetToken(bool forceRefresh) override;

private:
    Token token;
};

}
