#pragma once
#include "backend/PlayFabLoginData.h"
#include "engine/Event.h"

namespace bingo {

using namespace engine;

class FriendsList;
class PlayFabManager;

// A player who comes at an invitation over the social network becomes a friend of the one who sent it. Invitations are dealt
// with one after the other, and then taken away over there.
class FacebookInvitesHandler : public Object {
public:
    FacebookInvitesHandler(Ref<FriendsList> friends, Ref<PlayFabManager> server) : friends(friends), server(server) {}
    void Start();

private:
    void OnConnected();
    Task<> ProcessAll();
    Task<bool> Befriend(std::string playFabId); // false: later, perhaps

    Ref<FriendsList> friends;
    Ref<PlayFabManager> server;
    std::vector<FacebookInvite> facebookInvites;
    bool processed = false; // one is, now
};

}
