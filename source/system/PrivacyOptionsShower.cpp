/*
 * Shows the privacy options at once if their form is ready, otherwise waits up to five seconds in
 * a routine of the host.
 */
#include "system/PrivacyOptionsShower.h"
#include "engine/Clocks.h"
#include "system/PrivacyPolicyManager.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"

namespace bingo {

namespace {

constexpr double WAIT_TIME_OUT = 5;

Routine WaitForForm()
{
    auto gate = PrivacyPolicyManager::Instance();
    {
        // The inner block removes the wait view before the form or the connection message appears.
        WaitView wait;
        double begun = clocks.Game();
        while(!gate->CanShowPrivacyOptions() && clocks.Game() - begun < WAIT_TIME_OUT) co_await NextFrame();
    }
    // Checked again, because the loop also ends by timeout.
    if(gate->CanShowPrivacyOptions()) gate->ShowPrivacyOptions();
    else TryShowCheckInternetConnectionPopup(true);
}

}

void PrivacyOptionsShower::Show(Component& host)
{
    if(auto gate = PrivacyPolicyManager::Instance(); gate->CanShowPrivacyOptions()) gate->ShowPrivacyOptions();
    else host.StartRoutine(WaitForForm());
}

}
