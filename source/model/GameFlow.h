#pragma once
#include "core/AssetBundleObject.h"
#include "core/PowerUpType.h"
#include "core/RoomsConfig.h"
#include "engine/Event.h"

namespace bingo {

// Cells of the 5 x 5 card that win together, and what that pays. Bit j of the mask is column j % 5 of row j / 5.
struct SpecialPattern {
    std::string Name;
    int Mask = 0;
    RewardItems Reward;

    struct Cell { int column, row; };
    std::vector<Cell> GetValue() const; // row by row from the top; empty for a mask that goes beyond the card
    bool IsEmpty() const { return Mask == 0; }
};
BOOST_DESCRIBE_STRUCT(SpecialPattern, (), (Name, Mask, Reward))

// One bingo room. Its name is the key of everything that the player has there.
class Game : public engine::Object {
public:
    std::string Name, Title;
    bingo::Scene Scene;
    AssetBundleObject Splash, Portal, PortalQuest, Puzzle, Logo;
    std::string PortalColor;
    bingo::SpecialPattern SpecialPattern;

    std::shared_ptr<bingo::RoomConfig> RoomConfig; // its rules and prices; GameFlow sets it
    int Level() const { return RoomConfig ? RoomConfig->LevelRequiredToUnlockRoom : 1; }
    virtual const AssetBundleObject& SmallPortal() const { return Portal; }
    const bingo::BingoRoomConfig* BingoRoomConfig() const { return dynamic_cast<const bingo::BingoRoomConfig*>(RoomConfig.get()); }

    virtual void SetServer(const std::string& server);
    std::vector<std::string> GetAllAssetBundles() const; // what playing it needs; the portals aren't part of it

    engine::Event<> GameUnlockedChanged; // the player opened it early, with keys
    void OnGameUnlockedChanged() { GameUnlockedChanged(); }

    BOOST_DESCRIBE_CLASS(Game, (), (Name, Title, Scene, Splash, Portal, PortalQuest, Puzzle, Logo, PortalColor, SpecialPattern), (), ())
};

// A room with rules of its own; quests are played in such rooms, too.
class ExoticGame : public Game {
public:
    std::uint8_t PortalSize = 0; // 1, 2 or 4 places in the grid
    AssetBundleObject Portal2, Portal4, LobbyPortal;
    int Weight = 0; // the heaviest rooms are shown on the lobby's button
    float BotsErrorRate = 0;
    std::map<PowerUpType, int> BotsPowerups;
    std::vector<std::string> Loots; // pictures of what its cards collect

    ExoticGame() { for(auto type : AllPowerUpTypes) BotsPowerups[type] = 6; }
    void SetServer(const std::string& server) override;
    const AssetBundleObject& SmallPortal() const override { return LobbyPortal.Url.empty() ? Portal : LobbyPortal; }

    BOOST_DESCRIBE_CLASS(ExoticGame, (Game), (PortalSize, Portal2, Portal4, LobbyPortal, Weight, BotsErrorRate, BotsPowerups, Loots), (), ())
};

struct Lobby {
    std::string Name;
    bingo::Scene Scene;
};

// Every place that the player can go to. A new player sees only the first classic and VIP rooms; the others appear one after
// another. A search by name, scene or level finds visible rooms only.
class GameFlow : public engine::Object {
public:
    using Games_ = std::vector<engine::Held<Game>>;
    using ExoticGames_ = std::vector<engine::Held<ExoticGame>>;

    GameFlow(std::vector<Scene> systemScenes, std::vector<Lobby> lobbies);
    engine::Event<> Changed; // the lists were set, or a room has appeared

    // ---- Filling
    void SetGames(Games_ allGames, int gamesCount, Games_ allGamesVIP, int gamesCountVIP, ExoticGames_ exoticGames, const RoomsConfig& config);
    void SetExoticRoomConfig(int playerLevel); // exotic and quest rooms cost and pay what the player's best room does
    void SetQuestRoomConfig(std::shared_ptr<RoomConfig> config);
    void ChangeQuest(ExoticGames_ questGames) { this->questGames = std::move(questGames); } // empty without a quest
    void AddGame() { Reveal(XPMode::Classic); }
    void AddGameVIP() { Reveal(XPMode::VIP); }
    void RegisterLobby(const std::string& lobbyName, Scene scene);
    void OnChanged() { Changed(); }

    // ---- Rooms
    const Games_& Games() const { return classic.visible; }
    const Games_& GamesVIP() const { return vip.visible; }
    const Games_& AllGames() const { return classic.all; }
    const Games_& AllGamesVIP() const { return vip.all; }
    const ExoticGames_& ExoticGames() const { return exoticGames; }
    const ExoticGames_& QuestGames() const { return questGames; }
    bool IsExoticGame(const Game* game) const; // false for a quest's room

    engine::Ref<Game> GetGameByName(const std::string& name) const;
    engine::Ref<Game> GetGameByScene(const std::string& sceneName) const;
    static engine::Ref<Game> GetGameByScene(const std::string& sceneName, const Games_& games);
    int GetUnlockedGamesAmount(int level) const { return CountUpTo(classic, level); }
    int GetUnlockedGamesAmountVIP(int level) const { return CountUpTo(vip, level); }
    std::vector<engine::Ref<Game>> GetGamesWithLevel(int level) const { return WithLevel(classic, level); } // just that level
    std::vector<engine::Ref<Game>> GetGamesWithLevelVIP(int level) const { return WithLevel(vip, level); }
    std::shared_ptr<RoomConfig> GetRoomConfigByLevel(int playerLevel) const; // of the best room open to the player
    int GetGameLevelByIndex(XPMode mode, int index) const;

    // ---- Rooms that are still to appear
    bool IsNeedToWaitGame() const { return classic.visible.size() < classic.all.size(); }
    bool IsNeedToWaitGameVIP() const { return vip.visible.size() < vip.all.size(); }
    double RemainingSeconds = 0, RemainingSecondsVIP = 0; // until the next one

    // ---- Scenes
    const std::vector<Lobby>& Lobbies() const { return lobbies; }
    const Scene& GetScene(const std::string& idOrName) const; // throws for an unknown one
    bool ContainsScene(const std::string& idOrName) const { return scenes.contains(idOrName); }

private:
    struct Rooms { Games_ visible, all; };
    void Set(Rooms& rooms, Games_ all, int count, XPMode mode);
    void Reveal(XPMode mode);
    void AddScene(const Scene& scene);
    static int CountUpTo(const Rooms& rooms, int level);
    static std::vector<engine::Ref<Game>> WithLevel(const Rooms& rooms, int level);
    template<class Matches> engine::Ref<Game> Find(const Matches& matches) const;

    Rooms classic, vip;
    ExoticGames_ exoticGames, questGames;
    std::vector<Lobby> lobbies;
    std::vector<Scene> systemScenes;
    std::map<std::string, Scene> scenes; // by id and by name
    const RoomsConfig* config = nullptr; // a section of the configuration: it lives for the whole run
};

}
