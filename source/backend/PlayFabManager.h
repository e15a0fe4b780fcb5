#pragma once
#include "core/Singleton.h"
#include "core/TimeManager.h"

namespace bingo {

class BingoConfig;

// Another player, as everybody may see him.
struct PlayFabUser {
    std::string Avatar, Country, Frame;
};

// The session with the game's server. There is none yet: it is never connected, and everything goes by the device's own
// clock and profile.
class PlayFabManager : public Singleton<PlayFabManager>, public IServerTime {
public:
    // Takes the player out of the first scene, into the lobby.
    void Initialize();
    void SetConfig(Ref<BingoConfig>) {}
    void SetCanPauseGame(bool) {} // false: nothing may come between the player and his game now

    Event<> Connected;
    bool IsConnected() const override { return false; }
    std::vector<PlayFabUser> LastUsers() const { return {}; } // near the player in the ranking
    std::string PlayFabId() const { return ""; } // of the signed-in player
    void TrySendChanges() {} // of the profile
    Task<> DeleteAccount(); // the player's, with all that this device knows of him; nothing is stored any more in this run
    Task<std::optional<DateTime>> GetTime() override { return Done(std::optional<DateTime>()); }

    BOOST_DESCRIBE_CLASS(PlayFabManager, (Component), (), (), ())
};

}
