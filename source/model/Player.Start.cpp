/*
 * Brings the profile into being at launch, stored or new, and fits balances, rooms and dates to
 * the config. Initialize sets config first, because both paths read it; each path then creates
 * data, notes formerActivity before later saves move the activity date, and attaches the record
 * listeners. SetServersActivityDate has to follow Initialize, which sets formerActivity anew.
 */
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/BingoConfig.h"
#include "core/Saturating.h"
#include "core/TimeManager.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/PlayerStorage.h"

namespace bingo {

namespace {

constexpr int NewPlayerGameSpeed = 3;
constexpr int FirstYear = 2026; // of the game: a clock that shows an earlier one is wrong

std::map<PowerUpType, int> StartPowerups(const StartBalance& config)
{
    return {
        {PowerUpType::WildCell, config.InitWildCellPowerUps}, {PowerUpType::MoneyCell, config.InitMoneyCellPowerUps},
        {PowerUpType::ChestCell, config.InitChestCellPowerUps}, {PowerUpType::DoubleWildCell, config.InitDoubleWildCellPowerUps},
        {PowerUpType::DoubleXp, config.InitDoubleXpPowerUps}, {PowerUpType::DoubleMoney, config.InitDoubleMoneyPowerUps},
        {PowerUpType::InstantBingo, config.InitInstantBingoPowerUps},
    };
}

}

void Player::Initialize(const BingoConfig& newConfig, bool remoteConfig)
{
    config = &newConfig;
    if(PlayerStorage::Exists()) LoadUser();
    else CreateNewUser(remoteConfig);
    if(coinsToAdd > 0) AddCoins(std::exchange(coinsToAdd, 0), TransactionContext::Initialization, false);
    AnalyticEventsHelper::SendLaunchNumberAnalytic(data->Statistic.LaunchNumber);
    initialized = true;
}

// On a new device, only the server knows when he was last there. Its later answers tell of this run.
void Player::SetServersActivityDate(DateTime last, bool isNewDevice)
{
    // The exchange runs before the test of the date, so an empty first answer also shuts out the
    // later ones.
    if(std::exchange(hasServersActivity, true) || last == DateTime()) return;
    // On a new device formerActivity is the moment of creation, and max would choose it over an
    // older server date. Elsewhere the later of the two counts: local May 3 and server May 8 give
    // May 8.
    formerActivity = isNewDevice ? last : std::max(formerActivity, last);
}

// ---- A new player

PlayerData Player::CreateNewPlayerData() const
{
    auto& start = config->PlayerConfig;
    PlayerData player;
    player.Bingo = start.InitBingos;
    player.Coins = start.InitCoins;
    player.Keys = start.InitKeys;
    player.Powerups = StartPowerups(start);
    player.GamesData.GamesCount = config->RoomsConfig.StartGamesCount;
    player.GamesData.GamesCountVIP = config->RoomsConfig.StartGamesCountVIP;
    player.Statistic.SetLaunchDay(DateTime::UtcNow());
    player.Statistic.LaunchNumber = 1;
    player.Statistic.StartBalance = start;
    player.PersonalData.GenerateFields(config->ImagesConfiguration);
    player.GameSpeed = NewPlayerGameSpeed;
    player.Gifts.GiftNextTime = TimeManager::UnixTime(); // the first one is there at once
    player.LastActivityDateUtc = TimeManager::UtcTime();
    return player;
}

void Player::CreateNewUser(bool remoteConfig)
{
    data = std::make_unique<PlayerData>(CreateNewPlayerData());
    formerActivity = data->LastActivityDateUtc;
    data->Statistic.WasCreatedFromRemoteConfig = remoteConfig;
    PlayerStorage::Create(*data);
    // Listening starts after Create, so filling the records above causes no separate saves.
    ListenToRecords();
}

// What he has won or spent since then stays won or spent.
void Player::UpdateStartBalance(const BingoConfig& newConfig)
{
    const StartBalance& start = newConfig.PlayerConfig;
    // Without a stored start balance the differences below are zero, and the balances stay as they
    // are.
    auto given = Own().Statistic.StartBalance.value_or(start);
    // Shifts a balance by the difference and stops at 0. With 100 given before and 150 now, 30
    // becomes 80; with 50 now, 30 would become -20 and ends as 0.
    auto move = [](auto& balance, int now, int before) { balance = std::max(Plus(balance, now - before), {}); };
    move(data->Bingo, start.InitBingos, given.InitBingos);
    move(data->Coins, start.InitCoins, given.InitCoins);
    if(data->Statistic.GotFreeBonus) move(data->Coins, start.InitBonusCoins, given.InitBonusCoins);
    move(data->Keys, start.InitKeys, given.InitKeys);
    auto powerups = StartPowerups(start), givenPowerups = StartPowerups(given);
    for(auto& [type, count] : powerups) move(data->Powerups[type], count, givenPowerups[type]);
    data->Statistic.StartBalance = start;
    data->GamesData.GamesCount = newConfig.RoomsConfig.StartGamesCount;
    data->GamesData.GamesCountVIP = newConfig.RoomsConfig.StartGamesCountVIP;
    data->Statistic.WasCreatedFromRemoteConfig = true;
    // The fields above are written directly, not through Set, so this one call saves and announces
    // them together.
    SaveAndNotifyChanges({PlayerField::Coins, PlayerField::BingoChips, PlayerField::Keys, PlayerField::Gifts, PlayerField::Powerups,
        PlayerField::GamesData, PlayerField::Statistic});
}

// ---- The stored one

void Player::LoadUser()
{
    data = std::make_unique<PlayerData>();
    data->GameSpeed = NewPlayerGameSpeed;
    data->LastActivityDateUtc = TimeManager::UtcTime();
    PlayerStorage::Load(*data);
    formerActivity = data->LastActivityDateUtc;

    auto& statistic = data->Statistic;
    // A first day in the future comes from a clock that was ahead, unless the clock is far behind now.
    auto now = DateTime::UtcNow(), firstDay = statistic.GetLaunchDayTime();
    // With the clock in 2027, a first day in 2031 is replaced by now. With the clock in 2001, a
    // first day in 2026 is kept. A missing or unreadable day comes back as DateTime() and is
    // replaced as well.
    bool hasLaunchDay = firstDay != DateTime() && (firstDay <= now || now.Year() < FirstYear);
    if(!hasLaunchDay) statistic.SetLaunchDay(now);
    statistic.LaunchNumber = Plus(statistic.LaunchNumber, 1);

    ListenToRecords();
    // SetLaunchDay above ran before Player listened to the record, so the change is raised again
    // here to be stored.
    if(!hasLaunchDay) statistic.OnChanged(); // or it would be the first day for ever
    if(!data->GamesData.GamesCount) CalculateGamesDataFromExperience();
    data->PersonalData.GenerateFields(config->ImagesConfiguration);
}

void Player::CalculateGamesDataFromExperience()
{
    auto& rooms = config->RoomsConfig;
    int level = Own().Experience.Level, open = 0;
    // Adds 1 for each of these rooms whose level the player has reached: at level 5, requirements
    // of 1, 4 and 8 give 2, which come on top of StartGamesCount.
    for(int room = 0; room < rooms.OldGamesCount; ++room)
        open += level >= rooms.GetConfigByIndex(XPMode::Classic, room).LevelRequiredToUnlockRoom;
    data->GamesData.Set(&GamesDataFields::GamesCountVIP, rooms.StartGamesCountVIP);
    data->GamesData.Set(&GamesDataFields::GamesCount, rooms.StartGamesCount + open);
}

void Player::ReloadGames(const GameFlow& flow)
{
    std::vector<std::string> rooms, exotic;
    auto add = [](std::vector<std::string>& names, auto& games) { for(auto& game : games) names.push_back(game->Name); };
    add(rooms, flow.AllGames());
    add(rooms, flow.AllGamesVIP());
    add(rooms, flow.QuestGames());
    PlayerStorage::LoadPatterns(Own(), rooms); // not those of the exotic rooms
    add(rooms, flow.ExoticGames());
    PlayerStorage::LoadPuzzles(Own(), rooms);
}

}
