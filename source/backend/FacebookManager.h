#pragma once
#include "backend/PlayFabLoginData.h"
#include "core/ApplicationModes.h"
#include "engine/Event.h"
#include "services/SocialNetwork.h"

namespace bingo {

using namespace engine;

// How often the player is offered the social network. Steps of so many showings, each followed by a pause; the last one
// repeats itself.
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

// The one door to the social network. It is shut where there is none, where the server is off, and until the remote
// configuration has opened it.
class FacebookManager {
public:
    static void Init(PlayfabMode mode); // at the start
    static void SetNetwork(Held<SocialNetwork> value); // a test's
    static inline Event<> Initialized;

    static bool IsAvailable();
    static bool IsDisabled();
    static void SetIsDisabled(bool value);
    static bool IsInitialized() { return IsAvailable() && network->IsStarted(); }

    // ---- The player's account there
    static bool IsLoggedIn() { return IsAvailable() && network->IsLoggedIn(); }
    static bool IsLoggedPreviously();
    static Task<std::string> LogIn(); // asks him only when he hasn't been here before; answers what proves him, or nothing
    static void LogOut();
    static Task<FacebookFields> GetFacebookUserInformation();

    static bool CanShowFacebookPopup(const std::string& name) { return IsAvailable() && FacebookPopupsTimer::CanShowPopup(name); }
    static void RecordFacebookPopupShowing(const std::string& name) { FacebookPopupsTimer::RecordPopupShowing(name); }

    // ---- Invitations
    static void Invite(const std::string& message, const FacebookInviteData& data);
    static Task<std::string> RemoveInvite(std::string id); // what the network says to it

    // ---- What the network is told of the game
    static void LogAppEvent(const std::string& name, std::optional<float> valueToSum, const Dictionary& parameters);
    static void LogPurchase(double price, const std::string& currency, const Dictionary& parameters);

private:
    static Task<> Start();
    static void RememberLogin(bool value);
    static inline Held<SocialNetwork> network = New<NoSocialNetwork>();
    static inline std::optional<PlayfabMode> mode; // none before the start has come to it
    static inline bool wasStarted = false;
};

}
