/*
 * Gets the advertising consent in steps: update the status, load the form, show it. Status and
 * form are tried again until they succeed, and the owner of the routines ends all waiting when it
 * is destroyed. The first start runs these steps with popups about failures and raises an event
 * when the game may go on; later starts run them silently and wait for a moment when the game can
 * be paused.
 */
#include "system/UmpConsentManager.h"
#include "analytics/Analytic.h"
#include "core/Application.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "engine/Web.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"

namespace bingo {

namespace {
constexpr auto WAS_FORM_AVAILABLE_KEY = "UMP_WasFormAvailable";
// In seconds: the pause after a failure with a network, and the interval for checking whether the
// network is back.
constexpr double REPEAT_DELAY = 60, CHECK_INTERNET_CONNECTION_DELAY = 5;
}

UmpConsentManager::UmpConsentManager(Ref<Component> routineHost, Held<ConsentService> service) : routineHost(routineHost), service(service) {}

bool UmpConsentManager::WasFormEverAvailable() { return PersistenceManager::GetBool(WAS_FORM_AVAILABLE_KEY, false); }

// ---- The question of the first start

void UmpConsentManager::ShowModalDialog()
{
    Analytic::SendEvent("ump_consent_load");
    RunModalDialog().Forget();
}

Task<> UmpConsentManager::RunModalDialog()
{
    co_await UpdateStatus(Retry::Asking);
    // The event comes before any loading, so a player who needn't be asked doesn't wait for a form
    // that only the privacy options use.
    if(!IsRequired()) ConsentFormClosedOrNotRequired();
    if(!service->IsFormAvailable() || service->Status() == ConsentService::ConsentStatus::Unknown) co_return;
    if(!IsRequired()) co_return co_await LoadForm(Retry::Silent); // for the privacy options
    while(true) {
        co_await LoadForm(Retry::Asking);
        Analytic::SendEvent("ump_consent_show");
        if(co_await Try("ConsentForm_Load Error ", service->ShowForm())) co_return ConsentFormClosedOrNotRequired();
        // A form that couldn't be shown is loaded again before the next attempt.
        co_await WaitToRepeat(Retry::Asking);
    }
}

// ---- Later starts

void UmpConsentManager::PreloadDialog() { RunPreload().Forget(); }

Task<> UmpConsentManager::RunPreload()
{
    co_await UpdateStatus(Retry::Silent);
    if(!service->IsFormAvailable() || service->Status() == ConsentService::ConsentStatus::Unknown) co_return;
    co_await LoadForm(Retry::Silent);
    if(!IsRequired()) co_return;
    while(!Application::Instance()->CanPauseGame()) co_await Pause(1);
    Analytic::SendEvent("ump_consent_show");
    // Shown once, without another try; a failure is only logged.
    co_await Try("CachedForm_Show Error ", service->ShowForm());
}

// ---- Steps, repeated until they succeed

Task<> UmpConsentManager::UpdateStatus(Retry retry)
{
    while(!co_await Try("ConsentInformation_Update Error ", service->Update())) co_await WaitToRepeat(retry);
    // Written once and never cleared here, so the mark outlasts a later status without a form.
    if(!service->IsFormAvailable() || WasFormEverAvailable()) co_return;
    PersistenceManager::SetBool(WAS_FORM_AVAILABLE_KEY, true);
    PersistenceManager::Save();
}

Task<> UmpConsentManager::LoadForm(Retry retry)
{
    while(!co_await Try("ConsentForm_Load Error ", service->LoadForm())) co_await WaitToRepeat(retry);
    hasForm = true;
}

Task<bool> UmpConsentManager::Try(std::string complaint, Task<> step)
{
    // Turns a failure into false, which the loops take as a reason to repeat. Cancelled must pass
    // through, because it is what ends those loops when the host is gone.
    try {
        co_await Under(routineHost->DestroyToken(), step);
        co_return true;
    }
    catch(const Cancelled&) { throw; }
    catch(const std::exception& failure) { Logger::LogError(complaint + failure.what(), "UMP_CONSENT"); }
    co_return false;
}

// If the player is waiting for the form, a popup tells him of the failure, and closing it tries again. Other failures stay
// silent.
Task<> UmpConsentManager::WaitToRepeat(Retry retry)
{
    // Closing the popup returns at once, so the caller tries again without a pause. If there was
    // no popup to close, the waiting below applies as in the silent case.
    if(retry == Retry::Asking && co_await Closed(TryShowCheckInternetConnectionPopup(true), routineHost->DestroyToken())) co_return;
    if(Web::GetReachability() != Web::Reachability::None) co_await Pause(REPEAT_DELAY);
    else while(Web::GetReachability() == Web::Reachability::None) co_await Pause(CHECK_INTERNET_CONNECTION_DELAY);
}

// ---- The privacy options

Task<bool> UmpConsentManager::ShowPrivacyOptionsForm()
{
    if(co_await Try("ShowPrivacyOptionsForm Error ", service->ShowPrivacyOptionsForm())) co_return true;
    TryShowCheckInternetConnectionPopup(true);
    co_return false;
}

}
