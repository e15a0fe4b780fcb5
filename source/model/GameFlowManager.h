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

// Fills the catalogue of rooms, and shows the lobby's next room when its day has come. Even after a long absence only one room
// appears, and the next one takes its full time.
class GameFlowManager : public Singleton<GameFlowManager> {
public:
    // The names of some tags end with the application's bundle identifier.
    void Initialize(Held<GameFlow> flow, Ref<BingoConfig> config, Ref<ITagConfigProvider> tags,
        std::string bundleIdentifier, Ref<IServerTime> server, PlayfabMode mode);
    void UpdateTags(); // a new configuration is in force

    Ref<Game> CheckUnlockedGame(int oldLevel) const; // the first room opened by the levels gained since then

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
