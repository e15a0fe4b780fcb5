/*
 * Plays the sign-in flow frame by frame against a local server, a fake social network and a fake
 * platform account, and checks which account the player ends up in. The fixture builds the
 * managers, plugs in the fakes and names the tokens the server knows. A test then sets a state,
 * calls Run with a wish and reads the returned login, the server's links and the fakes' counters.
 * Preferences, accounts and the fakes' state carry over between the runs of one test, so their
 * order matters, while asked and notices describe the latest run alone.
 */
#include "backend/AccountPopups.h"
#include "backend/FacebookManager.h"
#include "backend/LocalBackend.h"
#include "backend/SignIn.h"
#include "backend/SignInWithAppleManager.h"
#include "core/PersistenceManager.h"
#include "engine/Screen.h"
#include "tests/model/Profile.h"
#include "ui/LoadingScreen.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

using Error = GameServer::Error;
using Identity = GameServer::Identity;
using Road = SignInWish::Road;

struct FakeNetwork : NoSocialNetwork {
    bool IsAvailable() const override { return true; }
    Task<> Start() override { isStarted = true; return Done(); }
    bool IsStarted() const override { return isStarted; }
    bool IsLoggedIn() const override { return isLoggedIn; }
    Task<> LogIn(std::vector<std::string>) override
    {
        ++logins;
        if(!trouble.empty()) throw std::runtime_error(trouble);
        isLoggedIn = true;
        co_return;
    }
    void LogOut() override { isLoggedIn = false; }
    Task<std::string> GetAccessToken() override { return Done(token); }
    Task<std::string> Get(std::string) override { return Done(profile); }

    bool isStarted = false, isLoggedIn = false;
    int logins = 0;
    // The second request's data isn't JSON, so just one of the two becomes an invitation.
    std::string trouble, token = "hazel's token", profile = R"({"id": "7", "first_name": "Hazel", "picture": {"data": {"url": "https://x/y.png"}},
        "apprequests": {"data": [{"id": "1", "data": "{\"SenderId\": \"A1\"}"}, {"id": "2", "data": "what?"}]}})";
};

struct FakeAccount : NoPlatformAccount {
    bool IsAvailable() const override { return true; }
    // SignIn doesn't touch kept. The token gets there only through KeepToken, so a test can see
    // whether the flow has remembered or dropped it.
    Task<Identity> SignIn() override { ++signIns; return Done(Identity{"user", "apple token"}); }
    Task<bool> IsAuthorized(std::string) override { return Done(isAuthorized); }
    std::string KeptToken() const override { return kept; }
    void KeepToken(const std::string& value) override { kept = value; }
    std::string kept;
    bool isAuthorized = true;
    int signIns = 0;
};

struct SignInTest : Profile {
    SignInTest()
    {
        screen.Open();
        screen.SetPixelSize({1280, 720});
        Templates::AddPack("test", [](const std::string&) { return R"(<SingletonManager><Panel/>
            <singletons><PopupsManager><Panel name="popupsParent"/></PopupsManager></singletons><singletons><SignInWithAppleManager/></singletons>
            <singletons><LoadingScreen><Object name="view"/><Object name="waitView"/><Object name="popupView"/></LoadingScreen></singletons></SingletonManager>)"; });
        Instantiate(Mould("test/managers"));
        // The manager comes from the template above, so the account can be set only after
        // Instantiate.
        SignInWithAppleManager::Instance()->SetAccount(account);
        FacebookManager::SetNetwork(network);
        FacebookManager::Init(PlayfabMode::Enabled);
        FacebookManager::SetIsDisabled(false);
        // With 0 the first run asks nothing; the tests that expect the question right away need 1.
        PersistenceManager::SetInt("WasLogin", 1);
        // Maps a token to the identity behind it. A test that clears the map makes the server
        // refuse both tokens.
        server->weather.identities = {{"hazel's token", "hazel"}, {"apple token", "pear"}};
    }
    // The network is set on the class and not on an object of this fixture, so it is replaced
    // before the next test begins.
    ~SignInTest() override { FacebookManager::SetNetwork(New<NoSocialNetwork>()); }

    // Signs in. Answers the questions with the given choices, and every notice with "Ok".
    std::optional<PlayFabLoginData> Run(SignInWish wish, std::vector<LoginPopupController::Choice> answers = {})
    {
        asked = notices = 0;
        auto run = New<SignIn>(server, player, timeout, end.Token())->Run(wish);
        for(int frame = 0; frame < 600 && !run.IsDone(); ++frame) {
            Frames(1);
            auto popups = PopupsManager::Instance();
            // A question that already has a selection is left alone, because it may still be open
            // in the next frame and would use up a second answer. IsOk below does the same for
            // notices, which would otherwise be counted twice.
            if(auto question = popups->FindPopup<LoginPopupController>(); question
                && question->Selected() == LoginPopupController::Choice::None && asked < int(answers.size())) {
                auto answer = answers[std::size_t(asked++)];
                answer == LoginPopupController::Choice::Guest ? question->OnGuestClick() : question->OnFacebookClick();
            }
            if(auto notice = popups->FindPopup<MessagePopupController>(); notice && !notice->IsOk()) {
                ++notices;
                notice->OnOkClick();
            }
        }
        // A failed sign-in becomes an empty result, which the tests check for.
        try { return run.Result(); }
        catch(const std::exception&) { return std::nullopt; }
    }
    static std::string IdOf(const std::string& identity) { return LocalServer::PlayerIdOf(identity); }
    std::map<Identity, std::string>& LinksOf(const std::string& id) { return server->Server()->Data().Accounts[id].Links; }

    Held<LocalBackend> server = New<LocalBackend>();
    Held<FakeNetwork> network = New<FakeNetwork>();
    Held<FakeAccount> account = New<FakeAccount>();
    LoginTimeout timeout;
    CancelSource end;
    int asked = 0, notices = 0;
    const std::string device = DeviceIdentity::GetDeviceId();
};

using Choice = LoginPopupController::Choice;

}

TEST_F(SignInTest, TheNetworkIsOfferedNowAndThen)
{
    PersistenceManager::SetInt("WasLogin", 0);
    EXPECT_FALSE(Run({})->FromDialog) << "not to who has only just come";
    for(int time = 1; time <= 5; ++time) {
        auto login = Run({}, {Choice::Guest});
        ASSERT_TRUE(login);
        EXPECT_EQ(asked, time <= 3) << time;
        EXPECT_EQ(login->FromDialog, time <= 3);
        EXPECT_EQ(login->PlayFabId, IdOf(device));
    }
    // The days add up from the last recorded showing: 2.9 + 0.2 = 3.1 is enough for the first
    // offer, while the next one isn't due at 4.9 but is at 5.1. Recording it starts the wait
    // again, so the last 4.9 gives nothing.
    for(auto [days, isOffered] : {std::pair(2.9, false), {0.2, true}, {4.9, false}, {0.2, true}, {4.9, false}}) {
        Frames(1, days * 86400);
        EXPECT_EQ(FacebookManager::CanShowFacebookPopup("Login"), isOffered) << days;
        if(isOffered) FacebookManager::RecordFacebookPopupShowing("Login");
    }
    EXPECT_TRUE(Run({.IsOnline = false})) << "who comes back by himself isn't asked";
    EXPECT_EQ(asked, 0);
}

TEST_F(SignInTest, ANewSocialAccountJoinsWhatThePlayerHasHere)
{
    auto login = Run({}, {Choice::Facebook});
    ASSERT_TRUE(login);
    EXPECT_TRUE(login->LoginWithFacebook && login->FromDialog);
    // The server has no account for hazel yet, so she is linked to the device's account and no new
    // one is opened.
    EXPECT_EQ(login->PlayFabId, IdOf(device));
    EXPECT_EQ(LinksOf(login->PlayFabId)[Identity::Facebook], "hazel");
    EXPECT_EQ(login->FacebookFields->FacebookData.FirstName, "Hazel");
    EXPECT_EQ(login->FacebookFields->FacebookInvites.size(), 1u) << "one can't be read";
    EXPECT_EQ(TakeComplaints().size(), 1u);

    server->weather.identities["hazel's token"] = "another one"; // the device already has another account
    login = Run({.Way = Road::Facebook, .FromDialog = true});
    EXPECT_EQ(login->PlayFabId, IdOf("another one"));
    EXPECT_EQ(LinksOf(login->PlayFabId)[Identity::AndroidDevice], device) << "from now on this device leads there";
    EXPECT_EQ(network->logins, 1) << "he isn't asked again";
    TakeComplaints();
}

TEST_F(SignInTest, WhatTheNetworkRefusesLeadsBackToTheQuestion)
{
    player->SetConnectedToFacebook(true);
    // With no known token the network's login is refused although the player is marked as
    // connected. The question follows, and after Guest both the login and the mark are gone.
    server->weather.identities.clear();
    auto login = Run({}, {Choice::Guest});
    ASSERT_TRUE(login);
    EXPECT_TRUE(asked == 1 && !network->isLoggedIn && !player->ConnectedToFacebook());

    network->trouble = SocialNetwork::CanceledByUser;
    login = Run({.Way = Road::Facebook, .FromDialog = true}, {Choice::Guest});
    ASSERT_TRUE(login);
    EXPECT_TRUE(asked == 1 && notices == 1 && login->FromDialog && !login->LoginWithFacebook);

    // Outside the dialog the run simply fails, first because the login throws, then because a good
    // login yields an empty token.
    network->trouble = "a storm";
    EXPECT_FALSE(Run({.Way = Road::Facebook}));
    EXPECT_EQ(notices, 0);
    network->trouble.clear();
    network->token.clear();
    EXPECT_FALSE(Run({.Way = Road::Facebook}));
    TakeComplaints();
}

TEST_F(SignInTest, WhoBelongsToTheNetworkIsLedBackThere)
{
    player->SetConnectedToFacebook(true);
    auto login = Run({.IsOnline = false});
    ASSERT_TRUE(login);
    EXPECT_TRUE(login->LoginWithFacebook && !login->FromDialog);
    TakeComplaints();
}

TEST_F(SignInTest, ThePlatformsAccountIsRememberedUntilItIsTakenBack)
{
    SignInWish wish{.Way = Road::AppleId, .FromDialog = true};
    EXPECT_TRUE(Run(wish)->LoginWithAppleId);
    // The second run uses the kept token, so signIns stays at 1. Once IsAuthorized says no, the
    // platform is asked again.
    EXPECT_TRUE(Run(wish)->LoginWithAppleId);
    EXPECT_EQ(account->signIns, 1);
    account->isAuthorized = false;
    EXPECT_TRUE(Run(wish));
    EXPECT_EQ(account->signIns, 2);

    // A refusal by the server also drops the kept token, so a later run can't start from it again.
    server->weather.identities.clear();
    EXPECT_FALSE(Run(wish, {Choice::Guest})->LoginWithAppleId);
    EXPECT_TRUE(notices == 1 && asked == 1 && account->kept.empty());
    TakeComplaints();
}
