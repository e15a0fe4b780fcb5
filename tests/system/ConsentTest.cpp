/*
 * Tests what the game makes of the player's consents: the stored strings of the privacy standards,
 * the consent form, the permission for notifications and the downloads that were allowed. The
 * first tests write preferences and read them through PrivacyData. Those for the form and the
 * notifications put services of their own under the managers; a Completion in each keeps the
 * question open until the test sets it. Waiting routines move only when the test runs frames or
 * lets seconds pass.
 */
#include "application/ApplicationManager.h"
#include "core/PrivacyData.h"
#include "services/NotificationCentre.h"
#include "system/FileConsents.h"
#include "system/NotificationsPermissionConsentManager.h"
#include "system/UmpConsentManager.h"
#include "tests/support/Stage.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

class Consent : public Stage {};

TEST_F(Consent, TheStringsOfTheConsentServiceSayWhatIsAllowed)
{
    EXPECT_EQ(PrivacyData::Read(), PrivacyData()); // without any law, everything is allowed
    EXPECT_EQ(PrivacyData::Read().Gdpr.GetPolicyVersionString(), "v1.0.0");

    preferences.SetInt("IABTCF_gdprApplies", 1);
    preferences.SetInt("IABTCF_PolicyVersion", 4);
    auto allowed = PrivacyData::Read().Gdpr;
    EXPECT_EQ(allowed.GetPolicyVersionString(), "v4.0.0");
    // Publisher strings that were never stored count as valid, whereas missing purposes and
    // vendors count as refused.
    EXPECT_TRUE(allowed.HasValidPublisherConsent);
    EXPECT_FALSE(allowed.CanUseId || allowed.ApplovinConsent || allowed.InMobiConsent);

    preferences.SetString("IABTCF_PurposeConsents", "1111");
    preferences.SetString("IABTCF_AddtlConsent", "2~70.1301.43415~dv.");
    // A vendor's number is its place in the string, counted from one: 332 zeros before the 1 allow
    // vendor 333 alone. In the same way the next string names vendor 667.
    preferences.SetString("IABTCF_VendorConsents", std::string(332, '0') + "1");
    preferences.SetString("IABTCF_VendorLegitimateInterests", std::string(666, '0') + "1");
    allowed = PrivacyData::Read().Gdpr;
    EXPECT_TRUE(allowed.CanUseId && allowed.ApplovinConsent && allowed.MintegralConsent && allowed.InMobiConsent && allowed.LiftoffConsent);
    EXPECT_FALSE(allowed.ChartboostConsent || allowed.EngineAdsConsent || allowed.PangleDspConsent);

    struct Purposes { std::string consents, interests; bool isValid; };
    // Eleven purposes are needed, each by consent or by legitimate interest. Ten ones fail for the
    // missing eleventh. The odd places in one string and the even ones in the other pass together,
    // until place 2 is cleared in the last case.
    for(auto& [consents, interests, isValid] : std::vector<Purposes>{
            {"11111111111", "", true}, {"1111111111", "", false}, {"10101010101", "01010101010", true}, {"10101010101", "00010101010", false}}) {
        preferences.SetString("IABTCF_PublisherConsent", consents);
        preferences.SetString("IABTCF_PublisherLegitimateInterests", interests);
        EXPECT_EQ(PrivacyData::Read().HasValidPublisherConsent(), isValid) << consents << " " << interests;
        EXPECT_EQ(PrivacyData::Read().Gdpr.CanUseId, isValid);
    }
}

TEST_F(Consent, AmericansMayKeepTheirDataFromBeingSold)
{
    // "AABA" are the bytes 0, 0, 64: the bits 16 and 17 say 1.
    struct Case { std::string header, section; UsConsent answer; int complaints = 0; };
    // The two bits give 1 for {true, true} and 2 for {true, false}, while 0 and 3 leave the
    // default. Section 7 has them two bits further on: the Q in "AAAQ" is 010000 and covers the
    // bits 18 to 23. Texts cut short and the section 2 are complained about; an empty header or
    // section, "-1" and "7_8" pass silently.
    for(auto& [header, section, answer, complaints] : std::vector<Case>{
            {"DB~AABA", "8", {true, true}}, {"DB~AACA.QA", "8", {true, false}}, {"DB~AAAA", "8", {}}, {"DB~AADA", "8", {}},
            {"DB~AAAQ", "7", {true, true}}, {"DB~AAB", "8", {}, 1}, {"DB~AAA", "8", {}, 1}, {"DB", "8", {}, 1}, {"DB~AABA", "2", {}, 1},
            {"DB~AABA", "-1", {}}, {"DB~AABA", "7_8", {}}, {"", "8", {}}, {"DB~AABA", "", {}}}) {
        preferences.SetString("IABGPP_HDR_GppString", header);
        preferences.SetString("IABGPP_GppSID", section);
        EXPECT_EQ(PrivacyData::Read().Us, answer) << header << " " << section;
        // Taking the complaints also empties the list, so a case counts only its own.
        EXPECT_EQ(int(TakeComplaints().size()), complaints) << header << " " << section;
    }
}

// A consent service with answers from the test.
struct Service : ConsentService {
    Service(bool hasForm, ConsentStatus status) : hasForm(hasForm), status(status) {}
    Task<> Update() override
    {
        co_await NextFrame();
        // Fails as many times as the test has set, and then succeeds.
        if(failures-- > 0) throw std::runtime_error("no answer");
    }
    bool IsFormAvailable() const override { return hasForm; }
    ConsentStatus Status() const override { return status; }
    Task<> LoadForm() override { return Done(); }
    // Counts at once, but the form stays open until the test sets closed.
    Task<> ShowForm() override { ++shown; return closed.Answer(); }
    Task<> ShowPrivacyOptionsForm() override { return Done(); }

    bool hasForm;
    ConsentStatus status;
    int failures = 0, shown = 0;
    Completion<> closed;
};

TEST_F(Consent, TheStartWaitsOnlyWhereTheLawAsks)
{
    using Status = ConsentService::ConsentStatus;
    auto host = world.Create("host")->Add<Component>();
    struct Case { bool hasForm; Status status; bool isAsked, hasOptions; };
    // The cases without a form have to come first: WasFormEverAvailable is static and stays true
    // once a form has been there.
    for(auto& [hasForm, status, isAsked, hasOptions] : std::vector<Case>{{false, Status::NotRequired, false, false},
        {false, Status::Required, false, false},
            {true, Status::Unknown, false, false}, {true, Status::Obtained, false, true}, {true, Status::Required, true, true}}) {
        auto service = New<Service>(hasForm, status);
        auto manager = New<UmpConsentManager>(host, service);
        auto listener = New<Counter>();
        manager->ConsentFormClosedOrNotRequired.Add(listener.Get(), &Counter::Count);
        EXPECT_FALSE(UmpConsentManager::WasFormEverAvailable() && !hasForm);
        manager->ShowModalDialog();
        Frames(5);
        EXPECT_EQ(service->shown, isAsked);
        // Where nothing is asked, the start goes on by itself; otherwise it is still waiting for
        // the form.
        EXPECT_EQ(listener->count, !isAsked);
        service->closed.Set();
        // One call in both kinds of case: closing the form releases a start that waited, and does
        // not release a second time one that did not.
        EXPECT_EQ(listener->count, 1);
        EXPECT_EQ(manager->CanShowPrivacyOptionsForm(), hasOptions);
    }
    EXPECT_TRUE(UmpConsentManager::WasFormEverAvailable());
}

TEST_F(Consent, LaterItAsksSilentlyAgainAndNeverInARound)
{
    auto host = world.Create("host")->Add<Component>();
    auto application = world.Create("application")->Add<ApplicationManager>();
    auto service = New<Service>(true, ConsentService::ConsentStatus::Required);
    service->failures = 1;
    auto manager = New<UmpConsentManager>(host, service);
    manager->PreloadDialog();
    // The first try fails and is complained about. The next comes about a minute later, so after
    // 59 seconds there is still no form, and after 62 there is.
    Pass(59);
    EXPECT_EQ(TakeComplaints().size(), 1u);
    EXPECT_FALSE(manager->CanShowPrivacyOptionsForm());
    Pass(3);
    EXPECT_TRUE(manager->CanShowPrivacyOptionsForm());
    EXPECT_EQ(service->shown, 0);
    // The loaded form has stayed hidden so far. It comes within about a second once the game may
    // be paused.
    application->SetCanPauseGame(true, "round");
    Pass(1.1);
    EXPECT_EQ(service->shown, 1);
    service->closed.Set();
}

// A device on which the player has to allow notifications.
struct StrictCentre : LocalNotificationCentre {
    bool NeedsPermission() const override { return true; }
    Task<> RequestPermission() override { return answered.Answer(); }
    Completion<> answered;
};

TEST_F(Consent, NotificationsAreAskedForOnce)
{
    EXPECT_FALSE(NotificationsPermissionConsentManager::IsNotificationsAvailable());
    auto centre = New<StrictCentre>();
    // The centre is shared by the whole program, so the former one is kept and put back at the
    // end.
    auto former = std::exchange(NotificationCentre::Instance(), centre);
    auto question = New<NotificationsPermissionConsentManager>();
    auto listener = New<Counter>();
    question->Finished.Add(listener.Get(), &Counter::Count);
    EXPECT_TRUE(question->Check());
    centre->answered.Set();
    Frames(2);
    EXPECT_EQ(listener->count, 1);
    EXPECT_TRUE(NotificationsPermissionConsentManager::IsNotificationsAvailable());
    // Once the player has answered, there is nothing left to ask.
    EXPECT_FALSE(question->Check());
    NotificationCentre::Instance() = former;
}

TEST_F(Consent, DownloadsThatWereAllowedStayAllowed)
{
    auto first = New<FileConsents>();
    // Set before the stored list has been read, this consent is not kept, as the check after the
    // reading shows.
    first->SetFileConsent("early");
    auto reading = first->InitializeAsync();
    Frames(3);
    ASSERT_TRUE(reading.IsDone());
    EXPECT_FALSE(first->HasFileConsent("early"));
    first->SetFileConsent("pond");
    EXPECT_TRUE(first->HasFileConsent("pond"));
    // Leaves time for the list to be saved. The second object then reads it as the next start of
    // the game would.
    Pass(12);
    auto second = New<FileConsents>();
    EXPECT_FALSE(second->HasFileConsent("pond")); // not read yet
    second->InitializeAsync().Forget();
    Frames(3);
    EXPECT_TRUE(second->HasFileConsent("pond"));
}

}
