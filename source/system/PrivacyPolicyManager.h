#pragma once
#include "core/ApplicationModes.h"
#include "core/Singleton.h"

namespace bingo {

class FileConsents;
class UmpConsentManager;
struct PrivacyData;

// Every start of the game goes through here. The manager prepares the game, asks the player for the consents that the law
// requires, and only then lets the game begin. Afterwards it keeps his consents.
class PrivacyPolicyManager : public Singleton<PrivacyPolicyManager> {
public:
    struct PrivacyPolicyData {
        bool GDPRConsent = false;              // he has been asked about advertising
        std::vector<std::string> GDPRConsentLog; // when he agreed, in UTC; the newest 29
        int PrivacyPolicyVersion = 0;          // that he has accepted
    };
    const PrivacyPolicyData& Data() const { return data; }

    // ---- The policy. A newer one than the player's has to be accepted again.
    Event<> PrivacyPolicyUpdated;
    void CheckConfigVersion(int playerPrivacyPolicyVersion);
    int GetPrivacyPolicyVersion() const;
    void OpenPrivacyPolicy() const { OpenPage("privacy_policy", "Privacy policy", "PrivacyPolicy"); }
    void OpenTermsOfUse() const { OpenPage("terms_of_use", "Terms of use", "TermsOfUse"); }

    // ---- What advertising may know about him
    void ForgetConsentForm(); // for developers
    bool IsConsentFormApplicable() const; // there has ever been a form on this device
    bool CanShowPrivacyOptions() const;
    void ShowPrivacyOptions();
    void UpdateConsent();

    // ---- The content packs that he lets the game download
    Event<std::string>& FileConsentGiven();
    bool HasFileConsent(const std::string& fileName) const;
    void SetFileConsent(const std::string& fileName);

protected:
    void UniqueAwake() override;
    void OnFirstFrame() override;

private:
    // ---- The start
    Task<> Start();
    Task<PrivacyData> ShowRequiredConsentDialogsAsync();
    Task<bool> CheckPrivacyPolicyAndTermsOfUseAsync(); // true: accepted
    Task<bool> CheckUmpConsentAsync(bool isPolicyAccepted); // true: he has answered, or needn't be asked
    Task<> CheckNotificationsPermissionAsync();
    void StartUmpConsentPreloadAfterConnection();
    void OnConnected();
    void OnLevelLoaded();

    Task<> AskForUpdatedPolicy();
    Task<> AskForPrivacyOptions();
    void AcceptPolicy();
    // Opens in the game if the tag has no address.
    void OpenPage(const std::string& tag, const std::string& heading, const std::string& page) const;

    PrivacyPolicyData data;
    Held<FileConsents> fileConsents;
    ApplicationModes applicationMode;
    Held<UmpConsentManager> umpConsentManager;
    bool isAskingForPolicy = false;

    BOOST_DESCRIBE_CLASS(PrivacyPolicyManager, (Component), (), (), ())
};
BOOST_DESCRIBE_STRUCT(PrivacyPolicyManager::PrivacyPolicyData, (), (GDPRConsent, GDPRConsentLog, PrivacyPolicyVersion))

}
