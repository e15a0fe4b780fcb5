#pragma once
#include "engine/DateTime.h"
#include "model/FacebookData.h"

namespace bingo {

// Another player's invitation into the game.
struct FacebookInviteData {
    std::string SenderId; // the other player's id
};
BOOST_DESCRIBE_STRUCT(FacebookInviteData, (), (SenderId))

struct FacebookInvite {
    std::string Id; // of the request in the social network
    FacebookInviteData Data;
};

// What the social network tells at a sign-in.
struct FacebookFields {
    bingo::FacebookData FacebookData;
    std::vector<FacebookInvite> FacebookInvites;
};

// Who has signed in, and how.
struct PlayFabLoginData {
    std::string PlayFabId, EntityId, EntityType;
    std::string Token; // the ticket that every function of the server needs
    std::string DisplayName;
    bool FromDialog = false; // the player has chosen this way himself
    bool LoginWithFacebook = false, LoginWithAppleId = false;
    std::optional<bingo::FacebookFields> FacebookFields;

    // ---- What followed the sign-in
    bool PlayFabIdChanged = false;          // somebody else played on this device before
    bool PlayerWasLoadedFromServer = false; // this device's profile was replaced
    engine::DateTime LastActivityDateUtc;   // before this session
};

}
