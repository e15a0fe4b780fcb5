/*
 * Leads the game's start through the consent questions and then hands the privacy data to
 * ApplicationManager, which starts the game. The policy comes first, then the advertising consent,
 * then notifications; a player whose consent is stored skips the first two. What he agreed to is
 * kept as JSON in PersistenceManager, while consents to content packs live in FileConsents. Later
 * the class asks again when the policy's version rises, and it opens the privacy options on
 * request.
 */
#include "system/PrivacyPolicyManager.h"
#include "analytics/Analytic.h"
#include "application/ApplicationManager.h"
#include "backend/PlayFabManager.h"
#include "content/ScenesManager.h"
#include "core/AndroidLowResourcesDeviceDetector.h"
#include "core/BingoConfig.h"
#include "core/BingoResourcesManager.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "core/PrivacyData.h"
#include "core/QualityManager.h"
#include "engine/Class.h"
#include "engine/Platform.h"
#include "engine/World.h"
#include "system/FileConsents.h"
#include "system/LegalPopups.h"
#include "system/NotificationsPermissionConsentManager.h"
#include "system/UmpConsentManager.h"
#include "ui/LoadingScreen.h"

namespace bingo {

REGISTER(PrivacyPolicyManager);

namespace {

constexpr auto DataKey = "PrivacyPolicyData";
constexpr std::size_t LongestLog = 29;

}

// ---- What is kept

void PrivacyPolicyManager::UniqueAwake()
{
    auto text = PersistenceManager::GetString(DataKey, "");
    // If the stored text can't be read, the error is reported and the start goes on without it.
    try { if(!text.empty()) data = FromJson<PrivacyPolicyData>(text); }
    catch(...) { Analytic::ReportError("error_privacy_policy_load_data", "what the player has agreed to can't be read:", "PRIVACY"); }
    // Created before the start runs, so the forwarding methods at the end can use it unchecked.
    // Its file is read in the background, and until then no pack has a consent.
    fileConsents = New<FileConsents>();
    fileConsents->InitializeAsync().Forget();
}

void PrivacyPolicyManager::AcceptPolicy()
{
    // Stores the version valid now, which CheckConfigVersion later compares with the current one.
    data.PrivacyPolicyVersion = GetPrivacyPolicyVersion();
    auto& log = data.GDPRConsentLog;
    log.push_back(DateTime::UtcNow().Format("dd.MM.yyyy HH:mm"));
    // Drops the oldest entries: with 30 of them, end minus 29 is the second, so just the first is
    // erased.
    if(log.size() > LongestLog) log.erase(log.begin(), log.end() - LongestLog);
    PersistenceManager::SetString(DataKey, ToJson(data));
    PersistenceManager::Save();
}

// ---- The start

void PrivacyPolicyManager::OnFirstFrame() { Start().Forget(); }

Task<> PrivacyPolicyManager::Start()
{
    try {
        auto application = ApplicationManager::Instance();
        application->Initialize();
        // The mode has to be known before the dialogs, since it decides about notifications and
        // about how to wait for the later preload.
        applicationMode = AndroidLowResourcesDeviceDetector(GameContext::BingoConfig->ApplicationConfig.LightModeCores).GetApplicationMode();
        applicationMode.ApplySettings();
        QualityManager::Instance()->UpdateQualityLevel(applicationMode.main);
        // The dialogs below use this manager. Until it exists, CanShowPrivacyOptions answers
        // false.
        umpConsentManager = New<UmpConsentManager>(this);
        auto privacyData = co_await ShowRequiredConsentDialogsAsync();
        co_await application->StartGame(applicationMode, privacyData);
    }
    catch(const Cancelled&) { throw; } // the player has left
    catch(...) {
        Analytic::ReportError("error_privacy_policy_startup", "An error occurred during startup:");
        // No failed start is left half done: after the report the game quits with the description
        // of the error.
        world.Quit(Describe(std::current_exception()));
    }
}

Task<PrivacyData> PrivacyPolicyManager::ShowRequiredConsentDialogsAsync()
{
    // With a stored consent the right side isn't evaluated and nothing is shown. Otherwise the
    // inner call asks for the policy first, and its answer goes to the advertising check. The
    // result says whether that check was completed, not whether the policy was accepted.
    bool wasAsked = !data.GDPRConsent && co_await CheckUmpConsentAsync(co_await CheckPrivacyPolicyAndTermsOfUseAsync());
    // Read only after the dialogs, so that it includes what the player has just chosen.
    auto privacyData = PrivacyData::Read();
    applicationMode.ApplyPrivacySettings(privacyData);
    // Also reached when the advertising check failed, which gives the form another chance later.
    if(!wasAsked) StartUmpConsentPreloadAfterConnection();
    co_await CheckNotificationsPermissionAsync();
    co_return privacyData;
}

Task<bool> PrivacyPolicyManager::CheckPrivacyPolicyAndTermsOfUseAsync()
{
    try {
        LoadingScreen::Hide("SCENE_LOADER"); // nothing loads while the player reads
        Analytic::SendEvent("privacy_policy_show");
        auto popup = ShowPrivacyPolicyAndTermsOfUsePopup();
        // Turns a missing popup into an error that is reported below and counts as not accepted.
        if(!popup) throw std::runtime_error("there is no popup for it");
        if(!co_await IsConfirmed(popup, DestroyToken())) co_return false;
        AcceptPolicy();
        co_return true;
    }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError("error_privacy_check", "Error checking privacy policy and terms:", "PRIVACY"); }
    co_return false;
}

Task<bool> PrivacyPolicyManager::CheckUmpConsentAsync(bool isPolicyAccepted)
{
    try {
        // Taken before the dialog opens, because the event may come during that call if no form is
        // required.
        auto answer = umpConsentManager->ConsentFormClosedOrNotRequired.Next(DestroyToken());
        umpConsentManager->ShowModalDialog();
        co_await answer;
        if(isPolicyAccepted) { // else the next start asks again for both
            // Has to be set before AcceptPolicy, which writes the whole data to storage.
            data.GDPRConsent = true;
            AcceptPolicy();
        }
        co_return true;
    }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError("error_ump_consent", "Error checking UMP consent:", "PRIVACY"); }
    co_return false;
}

Task<> PrivacyPolicyManager::CheckNotificationsPermissionAsync()
{
    if(applicationMode.notificationsMode == NotificationsMode::Disabled) co_return;
    try {
        auto permission = New<NotificationsPermissionConsentManager>();
        auto answer = permission->Finished.Next(DestroyToken());
        // If Check returns false, Finished won't follow, and waiting for it would hold up the
        // start.
        if(permission->Check()) co_await answer;
    }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError("error_get_consent", "Error getting consent:", "PRIVACY"); }
}

// ---- Later starts ask about advertising again only if the law requires it, and not before the player is in the lobby

void PrivacyPolicyManager::StartUmpConsentPreloadAfterConnection()
{
    // With the server enabled its connection is the signal, without it the first loaded level.
    if(applicationMode.playfabMode == PlayfabMode::Enabled) PlayFabManager::Instance()->Connected.Add(this, &PrivacyPolicyManager::OnConnected);
    else ScenesManager::Instance()->LevelLoaded.Add(this, &PrivacyPolicyManager::OnLevelLoaded);
}

void PrivacyPolicyManager::OnConnected()
{
    // Removed at the first call, so that a later connection doesn't preload the form again.
    PlayFabManager::Instance()->Connected.Remove(this, &PrivacyPolicyManager::OnConnected);
    umpConsentManager->PreloadDialog();
}

void PrivacyPolicyManager::OnLevelLoaded()
{
    ScenesManager::Instance()->LevelLoaded.Remove(this, &PrivacyPolicyManager::OnLevelLoaded);
    umpConsentManager->PreloadDialog();
    CheckConfigVersion(data.PrivacyPolicyVersion); // otherwise the server's session does this
}

// ---- The policy

int PrivacyPolicyManager::GetPrivacyPolicyVersion() const
{
    return BingoResourcesManager::Instance()->GetRequiredObjectByTag<int>("privacy_policy_version");
}

void PrivacyPolicyManager::OpenPage(const std::string& tag, const std::string& heading, const std::string& page) const
{
    auto address = BingoResourcesManager::Instance()->GetObjectByTag<std::string>(tag);
    // Without a configured address the text from the game's own resources is shown.
    if(address.empty()) ShowLegalPagePopup(heading, page);
    else engine::Platform::OpenUrl(address);
}

void PrivacyPolicyManager::CheckConfigVersion(int playerPrivacyPolicyVersion)
{
    // The flag is touched only if the player's version is older. With 2 against 3 the first call
    // asks, and a second finds the flag set and opens nothing; with 3 against 3 it stays clear.
    if(playerPrivacyPolicyVersion < GetPrivacyPolicyVersion() && !std::exchange(isAskingForPolicy, true)) AskForUpdatedPolicy().Forget();
}

Task<> PrivacyPolicyManager::AskForUpdatedPolicy()
{
    Analytic::SendEvent("privacy_policy_update_show");
    bool isAccepted = co_await IsConfirmed(ShowTermsAndPrivacyUpdatePopup(), DestroyToken());
    // Cleared for both outcomes, so a later check can ask again.
    isAskingForPolicy = false;
    if(!isAccepted) co_return; // closed without an answer: he is asked again
    // Stored before the event, so listeners already find the new version in place.
    AcceptPolicy();
    PrivacyPolicyUpdated();
}

// ---- What advertising may know

void PrivacyPolicyManager::ForgetConsentForm() { if(umpConsentManager) umpConsentManager->Reset(); }
bool PrivacyPolicyManager::IsConsentFormApplicable() const { return UmpConsentManager::WasFormEverAvailable(); }
bool PrivacyPolicyManager::CanShowPrivacyOptions() const { return umpConsentManager && umpConsentManager->CanShowPrivacyOptionsForm(); }
// The check also guarantees that the consent manager exists, which AskForPrivacyOptions relies on.
void PrivacyPolicyManager::ShowPrivacyOptions() { if(CanShowPrivacyOptions()) AskForPrivacyOptions().Forget(); }
void PrivacyPolicyManager::UpdateConsent() { ApplicationManager::Instance()->UpdateConsent(PrivacyData::Read()); }

Task<> PrivacyPolicyManager::AskForPrivacyOptions()
{
    // The game's parts get new privacy data only if the form reports true.
    if(co_await umpConsentManager->ShowPrivacyOptionsForm()) UpdateConsent();
}

// ---- Content packs

bool PrivacyPolicyManager::HasFileConsent(const std::string& fileName) const { return fileConsents->HasFileConsent(fileName); }
void PrivacyPolicyManager::SetFileConsent(const std::string& fileName) { fileConsents->SetFileConsent(fileName); }
// Gives out the event of FileConsents itself, so listeners subscribe there directly and can do so
// only after UniqueAwake.
Event<std::string>& PrivacyPolicyManager::FileConsentGiven() { return fileConsents->FileConsentGiven; }

}
