#pragma once
#include "engine/Component.h"
#include "services/ConsentService.h"

namespace bingo {

using namespace engine;

// Asks for the consent that advertising needs, where the law wants it: with a question that the first start waits for, later
// silently, and whenever the player opens his privacy options.
class UmpConsentManager : public Object {
public:
    // Its waits end with the host.
    explicit UmpConsentManager(Ref<Component> routineHost, Held<ConsentService> service = New<LocalConsentService>());

    Event<> ConsentFormClosedOrNotRequired; // ends what ShowModalDialog began; without a network, it only comes once there is one
    void ShowModalDialog();
    void PreloadDialog(); // asks only where consent is required, and never in the middle of a round

    bool CanShowPrivacyOptionsForm() const { return hasForm; }
    Task<bool> ShowPrivacyOptionsForm(); // true: it was there, and the player has closed it
    static bool WasFormEverAvailable();  // on this device
    void Reset() { service->Reset(); }

private:
    enum class Retry { Asking, Silent };

    Task<> RunModalDialog();
    Task<> RunPreload();
    Task<> UpdateStatus(Retry retry);
    Task<> LoadForm(Retry retry);
    Task<bool> Try(std::string complaint, Task<> step);
    Task<> WaitToRepeat(Retry retry);
    Task<> Pause(double seconds) { return Delay(Seconds(seconds), routineHost->DestroyToken()); }
    bool IsRequired() const { return service->IsFormAvailable() && service->Status() == ConsentService::ConsentStatus::Required; }

    Ref<Component> routineHost;
    Held<ConsentService> service;
    bool hasForm = false; // it can be shown at once
};

}
