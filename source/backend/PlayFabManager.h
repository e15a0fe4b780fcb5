#pragma once
#include "core/Singleton.h"
#include "core/TimeManager.h"

namespace bingo {

// Another player, as everybody may see him.
struct PlayFabUser {
    std::string Avatar, Country, Frame;
};

// The session with the game's server. There is none yet: it is never connected, and everything goes by the device's own
// clock and profile.
class PlayFabManager : public Singleton<PlayFabManager>, public IServerTime {
public:
    bool IsConnected() const override { return false; }
    std::vector<PlayFabUser> LastUsers() const { return {}; } // near the player in the ranking
    Task<std::optional<DateTime>> GetTime() override { return Done(std::optional<DateTime>()); }

    BOOST_DESCRIBE_CLASS(PlayFabManager, (Component), (), (), ())
};

}
