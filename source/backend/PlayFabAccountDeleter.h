#pragma once
#include "backend/ServerRequests.h"

namespace bingo {

// Deletes the player's account from the server: first all links to it, then the account itself. If that fails, the account
// stays, and the device can still sign in to it.
class PlayFabAccountDeleter : public Object {
public:
    explicit PlayFabAccountDeleter(Ref<ServerRequests> requests) : requests(requests) {}
    Task<> DeleteAccount();

private:
    Task<> Unlink(GameServer::Identity kind, std::string identity);
    Ref<ServerRequests> requests;
};

}
