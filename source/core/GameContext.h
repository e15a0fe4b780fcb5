#pragma once
#include "engine/Object.h"

namespace bingo {

class BingoConfig;
class FriendsList;
class GameFlow;
class GiftsList;

// Objects that every screen can reach.
struct GameContext {
    inline static engine::Ref<bingo::BingoConfig> BingoConfig;
    inline static engine::Ref<bingo::GameFlow> GameFlow;
    inline static engine::Ref<bingo::FriendsList> FriendsList;
    inline static engine::Ref<bingo::GiftsList> GiftsList;
    inline static int CurrentGamePlayerCount = 0; // of the room that is being entered; -1 once its bots are there
};

}
