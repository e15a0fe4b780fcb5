#pragma once
#include "engine/Component.h"
#include "services/ConsentService.h"

namespace bingo {

using namespace engine;

// Asks for the consent that advertising needs, where the law requires it. The first start waits for the answer. Later
// starts check in the background whether to ask again. The player can also open the form in his privacy options.
class UmpConsentManager : public Object {
public:
    // All waiting ends when routineHost is destroyed.
    explicit UmpConsentManager(Ref<Component> routineHost, Held<ConsentService> service = New<LocalConsentService>());

    Event<> ConsentFormClosedOrNotRequired; // follows ShowModalDialog, but not before there is a network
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
