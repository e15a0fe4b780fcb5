#pragma once
#include "engine/DateTime.h"
#include "model/FacebookData.h"

namespace bingo {

// Somebody has asked the player to come into the game.
struct FacebookInviteData {
    std::string SenderId; // his player id
};
BOOST_DESCRIBE_STRUCT(FacebookInviteData, (), (SenderId))

struct FacebookInvite {
    std::string Id; // the social network's, of the request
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
    std::string Token; // the ticket that every function of the server wants to see
    std::string DisplayName;
    bool FromDialog = false; // the player has chosen this way himself
    bool LoginWithFacebook = false, LoginWithAppleId = false;
    std::optional<bingo::FacebookFields> FacebookFields;

    // ---- From here on, what followed
    bool PlayFabIdChanged = false;          // somebody else played on this device before
    bool PlayerWasLoadedFromServer = false; // and not as this device had him
    engine::DateTime LastActivityDateUtc;   // before this session
};

}
