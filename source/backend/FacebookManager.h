#pragma once
#include "backend/PlayFabLoginData.h"
#include "core/ApplicationModes.h"
#include "engine/Event.h"
#include "services/SocialNetwork.h"

namespace bingo {

using namespace engine;

// Limits how often the player is offered the social network. Each step allows some showings, and a pause follows it. The last
// step repeats itself.
class FacebookPopupsTimer {
public:
    static bool CanShowPopup(const std::string& popupName);
    static void RecordPopupShowing(const std::string& popupName);

    struct Step { int Count = 0; double DelayMinutes = 0; };
    struct Statistic {
        int CountInCurrentStep = 0, CurrentStepIndex = 0;
        DateTime LastShowingTime;
    };
};
BOOST_DESCRIBE_STRUCT(FacebookPopupsTimer::Step, (), (Count, DelayMinutes))
BOOST_DESCRIBE_STRUCT(FacebookPopupsTimer::Statistic, (), (CountInCurrentStep, CurrentStepIndex, LastShowingTime))

// All access to the social network. It is closed where there is none, where the game's server is off, and until the remote
// configuration has opened it.
class FacebookManager {
public:
    static void Init(PlayfabMode mode); // at the start
    static void SetNetwork(Held<SocialNetwork> value); // for tests
    static inline Event<> Initialized;

    static bool IsAvailable();
    static bool IsDisabled();
    static void SetIsDisabled(bool value);
    static bool IsInitialized() { return IsAvailable() && network->IsStarted(); }

    // ---- The player's account there
    static bool IsLoggedIn() { return IsAvailable() && network->IsLoggedIn(); }
    static bool IsLoggedPreviously();
    static Task<std::string> LogIn(); // asks the player only if he hasn't logged in before; returns his access token
    static void LogOut();
    static Task<FacebookFields> GetFacebookUserInformation();

    static bool CanShowFacebookPopup(const std::string& name) { return IsAvailable() && FacebookPopupsTimer::CanShowPopup(name); }
    static void RecordFacebookPopupShowing(const std::string& name) { FacebookPopupsTimer::RecordPopupShowing(name); }

    // ---- Invitations
    static void Invite(const std::string& message, const FacebookInviteData& data);
    static Task<std::string> RemoveInvite(std::string id); // returns the network's answer

    // ---- What the network is told of the game
    static void LogAppEvent(const std::string& name, std::optional<float> valueToSum, const Dictionary& parameters);
    static void LogPurchase(double price, const std::string& currency, const Dictionary& parameters);

private:
    static Task<> Start();
    static void RememberLogin(bool value);
    static inline Held<SocialNetwork> network = New<NoSocialNetwork>();
    static inline std::optional<PlayfabMode> mode; // none before Init
    static inline bool wasStarted = false;
};

}
