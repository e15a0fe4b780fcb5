#pragma once
#include "services/GameServer.h"

namespace bingo {

struct FramesConfig;

// Another player, with what everybody may see of him.
struct User {
    std::string Avatar, Country, Frame; // pictures and a code; empty when nothing is known
};

struct FriendData : User {
    std::string PlayFabId, Name, FacebookId;
    int Level = 1;
    // What this person and the player are to each other. Empty: they only know each other from the social network.
    std::vector<std::string> Tags;
    bool IsOnlyFacebookFriend() const { return Tags.empty(); }
};

// The address of a picture also tells the person's frame and country: "avatar_3?c=FR&f=avatar_frame_2".
User UserFromAvatarUrl(const std::string& url, const FramesConfig& frames);
FriendData FriendFromProfile(const engine::GameServer::PlayerProfile& profile, const FramesConfig& frames);

// The player's name as the server accepts it: 3 to 25 characters.
std::string GetDisplayName(const std::string& name);

}
