#pragma once
#include "engine/Task.h"
#include "engine/Type.h"

namespace engine {

// Where players have their other friends. What fails says why.
class SocialNetwork : public Object {
public:
    static constexpr auto CanceledByUser = "Canceled by User";

    virtual bool IsAvailable() const = 0; // on this device
    virtual Task<> Start() = 0;           // once, before anything else
    virtual bool IsStarted() const = 0;

    // ---- The player's account there
    virtual bool IsLoggedIn() const = 0;
    virtual Task<> LogIn(std::vector<std::string> permissions) = 0;
    virtual void LogOut() = 0;
    virtual Task<std::string> GetAccessToken() = 0; // empty when there is none

    // ---- What he has there, by path; the answer is a JSON text
    virtual Task<std::string> Get(std::string path) = 0;
    virtual Task<std::string> Delete(std::string path) = 0;
    virtual void Invite(const std::string& message, const std::string& data) = 0; // friends who don't play yet

    // ---- What it is told of the game
    virtual void ActivateApp() = 0;
    virtual void LogAppEvent(const std::string& name, std::optional<float> valueToSum, const Dictionary& parameters) = 0;
    virtual void LogPurchase(double price, const std::string& currency, const Dictionary& parameters) = 0;
};

// Its stand-in on this machine, where there is no social network.
class NoSocialNetwork : public SocialNetwork {
public:
    bool IsAvailable() const override { return false; }
    Task<> Start() override { return Refuse<void>(); }
    bool IsStarted() const override { return false; }
    bool IsLoggedIn() const override { return false; }
    Task<> LogIn(std::vector<std::string>) override { return Refuse<void>(); }
    void LogOut() override {}
    Task<std::string> GetAccessToken() override { return Refuse<std::string>(); }
    Task<std::string> Get(std::string) override { return Refuse<std::string>(); }
    Task<std::string> Delete(std::string) override { return Refuse<std::string>(); }
    void Invite(const std::string&, const std::string&) override {}
    void ActivateApp() override {}
    void LogAppEvent(const std::string&, std::optional<float>, const Dictionary&) override {}
    void LogPurchase(double, const std::string&, const Dictionary&) override {}

private:
    template<class T> static Task<T> Refuse()
    {
        co_await NextFrame();
        throw std::runtime_error("there is no social network on this machine");
    }
};

}
