#pragma once
#include "backend/PlayFabLoginData.h"
#include "engine/Event.h"

namespace bingo {

using namespace engine;

class FriendsList;
class PlayFabManager;

// Who was asked into the game over the social network, and has come, becomes a friend of who asked him. One invitation after the
// other; each is taken away over there once it is dealt with.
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
