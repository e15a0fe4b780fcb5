#pragma once
#include "engine/Component.h"

namespace bingo {

using namespace engine;

class FriendsList;
class Player;
class PlayerFields;

// What a service knows of the player himself: his balances, levels, purchases, friends. It is told once in full, then whenever
// something of it changes.
class PlayerCard : public Object {
public:
    using Tell = std::function<void(const std::string& name, const boost::json::value& value)>; // null: there is none

    PlayerCard(Ref<Player> player, Ref<FriendsList> friends, Tell tell) : player(player), friends(friends), tell(std::move(tell)) {}
    void Start(); // with the whole card
    void TellAll();
    bool IsBrief = false; // keys and extra times are told only when they change
    std::function<void()> BeforeChanges; // what else a service wants to hear with each change

private:
    void OnPlayerChanged(const PlayerFields& fields, bool isFromServer);
    void TellFriends();

    Ref<Player> player;
    Ref<FriendsList> friends;
    Tell tell;
    bool started = false;
};

}
