#pragma once
#include "core/Singleton.h"
#include "model/IPlayer.h"
#include "model/PlayerData.h"
#include "model/PlayerField.h"

namespace bingo {

class BingoConfig;
class Game;
class GameFlow;
class PlayerTexturesCache;
struct Price;
struct StickerAlbumConfig;
struct StickerPackConfig;
struct StickerPackResult;

// The player: what he owns, how far he is, who he is. Everybody reads the profile here, and changes it only here
// or through its records. Each change is stored before it is announced.
class Player : public Singleton<Player>, public IPlayer {
public:
    // ---- Start
    void Initialize(const BingoConfig& config, bool remoteConfig); // a new profile, or the stored one
    bool IsInitialized() const { return initialized; }
    void ReloadGames(const GameFlow& rooms); // loads the puzzles and patterns of these rooms
    void UpdateStartBalance(const BingoConfig& config); // a new player gets the difference to what he was given
    void CalculateGamesDataFromExperience();

    // ---- Changes
    Event<const PlayerFields&, bool> EntitiesChanged; // what changed; true: the whole profile was replaced from outside
    void SaveAndNotifyChanges(PlayerFields fields, bool isExternalChanges = false);
    void SaveChanges(const PlayerFields& fields); // without raising EntitiesChanged

    // ---- The whole profile
    const PlayerData& Data() const;
    PlayerData ToData() const; // a copy without the daily bonus, which the server keeps by itself
    void SetValues(const PlayerData& other);
    PlayerData CreateNewPlayerData() const;

    // ---- Records. They announce their changes, which are then saved.
    bingo::Experience& Experience() { return Own().Experience; }
    bingo::DailyBonus& DailyBonus() { return Own().DailyBonus; }
    bingo::Gifts& Gifts() { return Own().Gifts; }
    bingo::GamesData& GamesData() { return Own().GamesData; }
    bingo::PersonalData& PersonalData() { return Own().PersonalData; }
    bingo::PlayerStatistic& Statistic() { return Own().Statistic; }
    bingo::PurchasesStatistic& Purchases() { return Own().Purchases; }
    bingo::SpecialPatterns& SpecialPatterns() { return Own().SpecialPatterns; }
    bingo::StickerInventory& StickerInventory() { return Own().StickerInventory; }
    QuestData& Quest() { return Own().Quest; }

    const std::optional<DailyTasksData>& DailyTasks() const { return Data().DailyTasks; }
    void SetDailyTasks(const DailyTasksData& value);
    const bingo::FacebookData& FacebookData() const { return Data().FacebookData; }
    void SetFacebookData(const bingo::FacebookData& value);
    bool ConnectedToFacebook() const { return Data().ConnectedToFacebook; }
    void SetConnectedToFacebook(bool value); // when signed out, the player is the guest again
    int GameSpeed() const { return Data().GameSpeed; }
    void SetGameSpeed(int value);
    float GetTimeBetweenCalls() const; // seconds, at that speed

    std::uint64_t DataVersion() const { return Data().DataVersion; }
    void SetDataVersion(std::uint64_t value);
    std::uint64_t FileVersion() const { return Data().FileVersion; }
    DateTime LastActivityDateUtc() const { return Data().LastActivityDateUtc; }
    DateTime FormerActivityDateUtc() const { return formerActivity; } // in the run before; each save counts as activity
    void SetServersActivityDate(DateTime last, bool isNewDevice); // he may have played on another device since then

    // ---- Balances. "Context" says where a thing came from, for the analytics. A setter never goes below 0.
    std::int64_t Coins() const { return Data().Coins; }
    void SetCoins(std::int64_t value) { SetBalance(PlayerField::Coins, value); }
    void AddCoins(std::int64_t count, const std::string& context, bool realMoney) override; // also works before Initialize
    void CoinsBought(int count, bool realMoney);
    std::int64_t Bingo() const override { return Data().Bingo; }
    void SetBingo(std::int64_t value) { SetBalance(PlayerField::BingoChips, value); }
    void AddBingos(std::int64_t count, const std::string& context, bool realMoney) override;
    void BingoBought(int count, bool realMoney);
    std::int64_t Keys() const { return Data().Keys; }
    void SetKeys(std::int64_t value) { SetBalance(PlayerField::Keys, value); }
    void AddKeys(std::int64_t count, const std::string& context, bool realMoney);
    std::int64_t ExtraTimes() const { return Data().ExtraTimes; }
    std::int64_t ExtraTimesOrVIPInfinity() const; // the largest number for VIP members
    void SetExtraTimes(std::int64_t value) { SetBalance(PlayerField::ExtraTimes, value); }
    void AddExtraTimes(std::int64_t count, const std::string& context, bool realMoney);
    void AddEliteSpins(std::int64_t count, const std::string& context, bool realMoney);

    std::int64_t MagicBalls() const { return Data().MagicBalls; }
    void SetMagicBalls(std::int64_t value) { SetBalance(PlayerField::MagicBalls, value); }
    void AddMagicBalls(std::int64_t count, const std::string& context, bool realMoney);
    void UseMagicBall();

    const std::map<PowerUpType, int>& Powerups() const { return Data().Powerups; }
    int PowerupsCount() const override { return Data().PowerupsCount(); }
    int GetPowerupsCount(PowerUpType type) const { return Data().GetPowerupsCount(type); }
    bool HasLittlePowerupsCount() const;
    void AddPowerups(int count, PowerUpType type, const std::string& context, bool realMoney) override;
    void SetPowerupsCount(PowerUpType type, int count);
    void PowerUpBought(int count, PowerUpType type, bool realMoney);
    void RemoveUsedPowerUp(PowerUpType type);

    // ---- Rewards and prices
    void AddReward(const RewardItems& reward, bool realMoney, const std::string& context) override;
    void AddBonusWheelReward(const RewardItems& reward, bool isElite);
    void CompleteGameEvent(const GameEvent& event); // pays the step when it is done
    bool CheckUserEntitiesCount(const Price& price) const;
    // Takes the price; the caller has checked that it is there.
    void ConfirmPrice(const Price& price, const std::string& product, int amountOfProducts, const std::string& purchaseId);
    bool UnlockGame(const std::string& game, int keysCountToUnlock); // false without enough keys

    // ---- Levels
    XPMode ExperienceMode() const override { return experienceMode; }
    void SetExperienceMode(XPMode value) { experienceMode = value; }
    int Level() const override;
    std::int64_t Xp() const;
    float LevelProgress() const;
    bool AddXp(std::int64_t points) override;
    bool IsRoomLocked(const Game& game, const GameFlow& rooms) const; // his level is too low, and he spent no keys on it
    bool InVIPClub() const { return Data().Purchases.InVIPClub; }

    // ---- Puzzles and patterns, by room
    const std::map<std::string, int>& Puzzles() const { return Data().Puzzles; }
    int GetPuzzlesValue(const std::string& game) const;
    int GetPuzzlesCount(const std::string& game) const override;
    bool HasCompletePuzzle(const std::string& game, int additionalPuzzles) const override;
    int GetRandomMissingPuzzlePart(const std::string& game, int additionalPuzzles) const override;
    void AddPartPuzzle(int mask, const std::string& game) override;
    void SetPuzzlesForGame(const std::string& game, int count);
    void AddSpecialPattern(const std::string& game, int count) override;
    int GetSpecialPatterns(const std::string& game) const override;
    void ClearProgressForGames(const std::vector<std::string>& games);

    // ---- Stickers
    StickerPackResult OpenStickerPack(const StickerPackConfig& pack, const StickerAlbumConfig& album);

    // ---- Others
    Event<> InactivityTimeChecking; // the profile is ready; listeners check how long the player was away
    void CheckInactivityTime() { InactivityTimeChecking(); }
    std::int64_t GetLaunchDayTime() const; // Unix seconds
    Ref<PlayerTexturesCache> TexturesCache() const; // his own picture and frame

private:
    // While a Batch exists, nothing is saved or announced. Its maker then saves all changes at once.
    struct Batch {
        explicit Batch(Player& player) : player(player) { player.ignoreChanges = true; }
        ~Batch() { player.ignoreChanges = false; }
        Player& player;
    };
    PlayerData& Own() { return const_cast<PlayerData&>(Data()); }
    void CreateNewUser(bool remoteConfig);
    void LoadUser();
    void ListenToRecords();
    template<PlayerField field> void OnRecordChanged();

    // ---- The first two save the change, the others leave that to the caller
    void SetBalance(PlayerField field, std::int64_t value);
    void Add(PlayerField field, std::int64_t count, const std::string& context, bool realMoney);
    void Receive(PlayerField field, std::int64_t count, const std::string& context, bool realMoney);
    void ReceivePowerups(int count, PowerUpType type, const std::string& context, bool realMoney);
    void Grant(const RewardItems& reward, bool realMoney, const std::string& context, PlayerFields& changed);

    std::unique_ptr<PlayerData> data;
    Ref<const BingoConfig> config;
    DateTime formerActivity;
    std::int64_t coinsToAdd = 0; // granted before there was a profile
    bool initialized = false, ignoreChanges = false, hasServersActivity = false;
    XPMode experienceMode = XPMode::Classic;

    BOOST_DESCRIBE_CLASS(Player, (Component), (), (), ())
};

}
