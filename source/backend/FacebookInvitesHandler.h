#pragma once
#include "backend/PlayFabLoginData.h"
#include "engine/Event.h"

namespace bingo {

using namespace engine;

class FriendsList;
class PlayFabManager;

// A player who comes by an invitation from the social network becomes a friend of its sender. Invitations are handled
// one after the other, and then deleted in the network.
class FacebookInvitesHandler : public Object {
public:
    FacebookInvitesHandler(Ref<FriendsList> friends, Ref<PlayFabManager> server) : friends(friends), server(server) {}
    void Start();

private:
    void OnConnected();
    Task<> ProcessAll();
    Task<bool> Befriend(std::string playFabId); // false: try again later

    Ref<FriendsList> friends;
    Ref<PlayFabManager> server;
    std::vector<FacebookInvite> facebookInvites;
    bool processed = false; // they are being handled now
};

}
