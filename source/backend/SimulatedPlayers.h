#pragma once
#include "model/PlayerData.h"
#include "services/GameServer.h"

namespace bingo {

using namespace engine;

class BingoConfig;

// The people at the fair whom this machine makes up, so that nobody is alone there. They aren't stored: name, country, face and
// frame follow from a person's number and are the same everywhere. The level follows from the seed, and is never far from the
// player's.
class SimulatedPlayers {
public:
    static constexpr int Count = 120;
    static std::string IdOf(int number); // from 0 on
    static std::optional<int> Find(const std::string& playerId);

    SimulatedPlayers(const BingoConfig& config, std::uint64_t seed, int playersLevel, DateTime opening, std::string playersFace = "")
        : config(config), seed(seed), playersLevel(playersLevel), opening(opening), playersFace(std::move(playersFace)) {}
    GameServer::PlayerProfile Profile(int number) const;
    PlayerData Data(int number) const; // what the profile card shows

private:
    int LevelOf(int number) const;

    const BingoConfig& config;
    std::uint64_t seed;
    int playersLevel;
    DateTime opening; // of this fair; all of them have played before that
    std::string playersFace;
};

// What others see of a player, in the address of his picture: "avatar_3?c=FR&f=avatar_frame_2".
std::string AvatarUrl(const PersonalData& personal);

}
