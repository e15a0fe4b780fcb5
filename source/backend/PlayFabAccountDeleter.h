#pragma once
#include "backend/ServerRequests.h"

namespace bingo {

// Takes the player's account off the server: first every way into it, then the account itself. What fails leaves it there,
// and his device finds it again.
class PlayFabAccountDeleter : public Object {
public:
    explicit PlayFabAccountDeleter(Ref<ServerRequests> requests) : requests(requests) {}
    Task<> DeleteAccount();

private:
    Task<> Unlink(GameServer::Identity kind, std::string identity);
    Ref<ServerRequests> requests;
};

}
