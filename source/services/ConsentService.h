#pragma once
#include "engine/Task.h"

namespace engine {

// Where the law asks for it, lets the player say what advertising may know about him. His answers lie in the preferences
// afterwards, under the published keys. What fails says why, and can be tried again.
class ConsentService : public Object {
public:
    enum class ConsentStatus { Unknown, NotRequired, Required, Obtained };

    virtual Task<> Update() = 0; // asks what the law wants here; the two answers below hold from then on
    virtual bool IsFormAvailable() const = 0;
    virtual ConsentStatus Status() const = 0;

    virtual Task<> LoadForm() = 0;
    virtual Task<> ShowForm() = 0; // the loaded one; done when the player has closed it
    virtual Task<> ShowPrivacyOptionsForm() = 0;
    virtual void Reset() {} // for developers: it forgets what was answered here
};

// Its stand-in on this machine, which shows no advertising: there is nothing to ask.
class LocalConsentService : public ConsentService {
public:
    Task<> Update() override { co_await NextFrame(); }
    bool IsFormAvailable() const override { return false; }
    ConsentStatus Status() const override { return ConsentStatus::NotRequired; }
    Task<> LoadForm() override { return Refuse(); }
    Task<> ShowForm() override { return Refuse(); }
    Task<> ShowPrivacyOptionsForm() override { return Refuse(); }

private:
    static Task<> Refuse()
    {
        co_await NextFrame();
        throw std::runtime_error("there is no consent form on this machine");
    }
};

}
