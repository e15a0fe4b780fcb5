#pragma once
#include "engine/Task.h"

namespace engine {

// The account that the player has with the maker of his device. What fails says why.
class PlatformAccount : public Object {
public:
    struct Identity { std::string UserId, Token; };

    virtual bool IsAvailable() const = 0;
    virtual Task<Identity> SignIn() = 0; // asks the player
    virtual Task<bool> IsAuthorized(std::string userId) = 0; // false when he has withdrawn it

    // ---- The token is kept where the device keeps secrets
    virtual std::string KeptToken() const = 0;
    virtual void KeepToken(const std::string& token) = 0; // an empty one deletes it
};

// Its stand-in on this machine, where there are no such accounts.
class NoPlatformAccount : public PlatformAccount {
public:
    bool IsAvailable() const override { return false; }
    Task<Identity> SignIn() override
    {
        co_await NextFrame();
        throw std::runtime_error("there is no platform account on this machine");
    }
    Task<bool> IsAuthorized(std::string) override { return Done(false); }
    std::string KeptToken() const override { return ""; }
    void KeepToken(const std::string&) override {}
};

}
