#pragma once
#include "core/ApplicationModes.h"
#include "core/Singleton.h"

namespace bingo {

class FileConsents;
class UmpConsentManager;
struct PrivacyData;

// The gate through which every start goes. It readies the game, asks the player for what the law wants him to be asked,
// and only then lets the game begin. Afterwards it keeps what he has agreed to.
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
    Task<bool> CheckUmpConsentAsync(bool isPolicyAccepted); // true: he has been asked, or needn't be
    Task<> CheckNotificationsPermissionAsync();
    void StartUmpConsentPreloadAfterConnection();
    void OnConnected();
    void OnLevelLoaded();

    Task<> AskForUpdatedPolicy();
    Task<> AskForPrivacyOptions();
    void AcceptPolicy();
    void OpenPage(const std::string& tag, const std::string& heading, const std::string& page) const; // in the game when the tag has no address

    PrivacyPolicyData data;
    Held<FileConsents> fileConsents;
    ApplicationModes applicationMode;
    Held<UmpConsentManager> umpConsentManager;
    bool isAskingForPolicy = false;

    BOOST_DESCRIBE_CLASS(PrivacyPolicyManager, (Component), (), (), ())
};
BOOST_DESCRIBE_STRUCT(PrivacyPolicyManager::PrivacyPolicyData, (), (GDPRConsent, GDPRConsentLog, PrivacyPolicyVersion))

}
