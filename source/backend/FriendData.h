#pragma once
#include "services/GameServer.h"

namespace bingo {

struct FramesConfig;

// Another player, as everybody may see him.
struct User {
    std::string Avatar, Country, Frame; // pictures and a code; empty when nothing is known
};

struct FriendData : User {
    std::string PlayFabId, Name, FacebookId;
    int Level = 1;
    std::vector<std::string> Tags; // what he and the player are to each other; none: they only know each other from the social network
    bool IsOnlyFacebookFriend() const { return Tags.empty(); }
};

// His looks stand in the address of his picture: "avatar_3?c=FR&f=avatar_frame_2".
User UserFromAvatarUrl(const std::string& url, const FramesConfig& frames);
FriendData FriendFromProfile(const engine::GameServer::PlayerProfile& profile, const FramesConfig& frames);

// The name that the server gets of the player: 3 to 25 characters.
std::string GetDisplayName(const std::string& name);

}
