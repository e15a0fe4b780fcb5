#pragma once
#include "core/ApplicationModes.h"
#include "core/Singleton.h"
#include "engine/DateTime.h"

namespace bingo {

class BingoConfig;
class Game;
class GameFlow;
class IServerTime;
class ITagConfigProvider;
class Player;

// Fills the catalogue of rooms, and opens the lobby's next one when its day has come. However long the player was
// away, one room comes at a time, and the next has its full wait.
class GameFlowManager : public Singleton<GameFlowManager> {
public:
    // The application's bundle identifier ends the names of some tags.
    void Initialize(Held<GameFlow> flow, Ref<BingoConfig> config, Ref<ITagConfigProvider> tags,
        std::string bundleIdentifier, Ref<IServerTime> server, PlayfabMode mode);
    void UpdateTags(); // a new configuration is in force

    Ref<Game> CheckUnlockedGame(int oldLevel) const; // the first room that the levels since then have opened

private:
    void Update() override;
    void FillRooms();
    void OnConnected();
    void CountDown();
    void CheckReveals();
    Task<> CheckWithServerTime();
    void Reveal();

    Held<GameFlow> flow;
    Ref<BingoConfig> config;
    Ref<Player> player;
    Ref<ITagConfigProvider> tags;
    std::string bundleIdentifier;
    Ref<IServerTime> server;
    PlayfabMode mode = PlayfabMode::Disabled;
    bool isConnected = false, isAskingTime = false;

    BOOST_DESCRIBE_CLASS(GameFlowManager, (Component), (), (), ())
};

}
