#include "round/RoundRewards.h"
#include "analytics/Analytic.h"
#include "core/BingoConfig.h"
#include "core/MathUtility.h"
#include "model/GameFlow.h"
#include "model/IPlayer.h"
#include "model/PuzzlesUtility.h"
#include "round/CollectionRewards.h"

namespace bingo {

namespace {

// By place; beyond the table its last entry holds, and without a table nothing is multiplied.
int ForPlace(int base, int place, const std::vector<float>& multipliers)
{
    if(multipliers.empty()) return base;
    auto index = std::min(std::size_t(std::max(place, 1) - 1), multipliers.size() - 1);
    return MathUtility::Round(float(base) * multipliers[index]);
}

void AddIf(std::vector<Reward>& rewards, int count, EntityType type, const std::string& game = "")
{
    if(count > 0) rewards.push_back({count, type, PowerUpType::Undefined, game});
}

}

RoundRewards::RoundRewards(IPlayer& player, const BingoConfig& config, const BingoRoomConfig& room, const CardTypeConfig& cardType, const GameFlow& rooms)
    : player(player), config(config), room(room), cardType(cardType), rooms(rooms)
{
}

int RoundRewards::AddCoins(int base)
{
    resources.Coins += base * CoinsMultiplier;
    return base * CoinsMultiplier;
}

int RoundRewards::AddXp(int base)
{
    xp += base * XpMultiplier;
    return base * XpMultiplier;
}

int RoundRewards::AddXPFromCellDaub() { return AddXp(room.XPRewardPerGoodDaub); }

// ---- The end of a round

void RoundRewards::GenerateRoundRewards(const RoundParams& round)
{
    RewardData played{RewardSource::CountCards, round.CountCards, {}};
    AddIf(played.Rewards, xp, EntityType::xp);
    AddIf(played.Rewards, resources.Coins, EntityType::money);
    entries.push_back(std::move(played));
    AddBingoPlaces(round);
    if(round.SelectedMode == PatternsMode::Special && !round.UserPlaces.empty()) CompletePattern(round);
    if(chests > 0) OpenChests(round);
    AddCardTypeBonus(round.CardType);
    if(X2Xp && xp > 0) {
        entries.push_back({RewardSource::X2Xp, 0, {{xp, EntityType::xp}}});
        xp *= 2;
    }
    if(X2Puzzles && puzzles) {
        RewardData more{RewardSource::X2Puzzles, 0, {}};
        for(int left = std::popcount(unsigned(puzzles)); left > 0 && AddPuzzlePart(*round.Game, more); --left) {}
        if(!more.Rewards.empty()) entries.push_back(std::move(more));
    }
}

void RoundRewards::AddBingoPlaces(const RoundParams& round)
{
    auto& game = config.BingoGameConfig;
    int missing = config.RoomsConfig.SpecialPatternTaskCount - player.GetSpecialPatterns(round.Game->Name);
    for(int place : round.UserPlaces) {
        RewardData entry{RewardSource::Bingo, place, {}};
        if(round.SelectedMode == PatternsMode::Special) {
            if(++patterns <= missing) AddIf(entry.Rewards, 1, EntityType::partPattern, round.Game->Name);
            else ++notRewardedPatterns;
        }
        AddIf(entry.Rewards, AddCoins(ForPlace(room.CoinsRewardPerBingo, place, game.BingoRewardMultipliersCoins)), EntityType::money);
        AddIf(entry.Rewards, AddXp(ForPlace(room.XPRewardPerBingo, place, game.BingoRewardMultipliersXp)), EntityType::xp);
        int chips = MathUtility::Round(float(ForPlace(room.BingoChipsRewardPerBingo, place, game.BingoRewardMultipliersBingo)) * cardType.CardPriceMultiplier);
        resources.Bingos += chips;
        AddIf(entry.Rewards, chips, EntityType::bingo);
        entries.push_back(std::move(entry));
    }
}

void RoundRewards::CompletePattern(const RoundParams& round)
{
    int before = player.GetSpecialPatterns(round.Game->Name), task = config.RoomsConfig.SpecialPatternTaskCount;
    if(before >= task || before + int(round.UserPlaces.size()) < task) return;
    RewardData entry{RewardSource::SpecialPattern, 0, {}};
    Receive(CollectionRewards::ForSpecialPattern(*round.Game, rooms, config.RoomsConfig), entry);
    entries.push_back(std::move(entry));
    Analytic::SendEvent("pattern_collection_complete", {{"game", round.Game->Name}});
}

// Who has little finds what he needs more often, and more of it.
void RoundRewards::OpenChests(const RoundParams& round)
{
    auto& name = round.Game->Name;
    auto& balance = config.BingoGameConfig.BalanceConfig;
    auto forChips = balance.GetBingoChipsBalanceConfig(player.Bingo(), round.CardType);
    auto forPowerups = balance.GetPowerupsBalanceConfig(player.PowerupsCount());
    auto orRoom = [](auto balanced, auto room) { return balanced > 0 ? balanced : room; };
    auto amount = [](int balanced, int room) { return balanced == BalanceConfig::AsTheRoomHas ? room : balanced; };
    int limit = std::min(config.BingoGameConfig.MaxPuzzlesInRound, PuzzlesUtility::FullCollectionPuzzlesCount - player.GetPuzzlesCount(name));
    RewardData entry{RewardSource::Chest, chests, {}};
    auto before = resources;
    for(int chest = 0, pieces = 0; chest < chests; ++chest) {
        static const std::vector kinds{EntityType::money, EntityType::xp, EntityType::bingo, EntityType::powerup, EntityType::partPuzzle};
        std::vector weights{room.CoinsChestRewardProbability, room.XPChestRewardProbability,
            orRoom(forChips.ChestRewardProbability, room.BingoChipsChestRewardProbability),
            orRoom(forPowerups.ChestRewardProbability, room.BoosterChestRewardProbability), pieces < limit ? room.PuzzlePieceChestRewardProbability : 0};
        switch(MathUtility::SelectRandomValue(kinds, weights)) {
            case EntityType::money:
                AddIf(entry.Rewards, AddCoins(MathUtility::GetRandom(room.CoinsRewardPerChestMin, room.CoinsRewardPerChestMax)), EntityType::money);
                break;
            case EntityType::xp:
                AddIf(entry.Rewards, AddXp(MathUtility::GetRandom(room.XPRewardPerChestMin, room.XPRewardPerChestMax)), EntityType::xp);
                break;
            case EntityType::bingo: {
                int chips = MathUtility::GetRandom(amount(forChips.RewardPerChestMin, room.BingoChipsRewardPerChestMin),
                    amount(forChips.RewardPerChestMax, room.BingoChipsRewardPerChestMax));
                resources.Bingos += chips;
                AddIf(entry.Rewards, chips, EntityType::bingo);
                break;
            }
            case EntityType::powerup: {
                int count = MathUtility::GetRandom(room.BoosterRewardPerChestMin, amount(forPowerups.RewardPerChestMax, room.BoosterRewardPerChestMax));
                resources.Powerups += count;
                AddIf(entry.Rewards, count, EntityType::powerup);
                break;
            }
            default:
                ++pieces;
                AddPuzzlePart(*round.Game, entry);
        }
    }
    fromChests = resources.Subtract(before);
    entries.push_back(std::move(entry));
}

bool RoundRewards::AddPuzzlePart(const bingo::Game& game, RewardData& entry)
{
    int piece = player.GetRandomMissingPuzzlePart(game.Name, puzzles);
    if(piece <= 0) return false;
    puzzles |= piece;
    entry.Rewards.push_back({piece, EntityType::partPuzzle, PowerUpType::Undefined, game.Name});
    if(!player.HasCompletePuzzle(game.Name, puzzles)) return true;
    RewardData complete{RewardSource::Puzzle, 0, {}};
    Receive(CollectionRewards::ForPuzzle(game, rooms, config.RoomsConfig), complete);
    entries.push_back(std::move(complete));
    Analytic::SendEvent("puzzle_collection_complete", {{"game", game.Name}});
    return true;
}

// The better the cards, the more the chests hold and the more is learned.
void RoundRewards::AddCardTypeBonus(CardType type)
{
    RewardData entry{RewardSource::CardType, 0, {}, type};
    int more = MathUtility::Round((cardType.XPMultiplier - 1) * float(xp));
    if(more > 0) xp += more;
    AddIf(entry.Rewards, more, EntityType::xp);
    RewardItems bonus;
    bonus.Coins = MathUtility::Round((cardType.ChestRewards - 1) * float(fromChests.Coins));
    bonus.Bingos = MathUtility::Round((cardType.ChestRewards - 1) * float(fromChests.Bingos));
    bonus.Powerups = MathUtility::Round((cardType.ChestRewards - 1) * float(fromChests.Powerups));
    resources.Add(bonus);
    AddIf(entry.Rewards, bonus.Coins, EntityType::money);
    AddIf(entry.Rewards, bonus.Bingos, EntityType::bingo);
    AddIf(entry.Rewards, bonus.Powerups, EntityType::powerup);
    if(!entry.Rewards.empty()) entries.insert(entries.begin(), std::move(entry));
}

void RoundRewards::Receive(const RewardItems& reward, RewardData& entry)
{
    auto multiplied = reward;
    multiplied.Coins *= CoinsMultiplier;
    resources.Add(multiplied);
    AddIf(entry.Rewards, multiplied.Coins, EntityType::money);
    AddIf(entry.Rewards, reward.Bingos, EntityType::bingo);
    AddIf(entry.Rewards, reward.Powerups, EntityType::powerup);
    AddIf(entry.Rewards, reward.MagicBalls, EntityType::magicBall);
    AddIf(entry.Rewards, reward.Keys, EntityType::key);
    AddIf(entry.Rewards, reward.ExtraTime, EntityType::extraTime);
}

// ---- Paying

void RoundRewards::AddRewardsToPlayer(const std::string& gameName)
{
    if(xp > 0) {
        int oldLevel = player.Level();
        player.AddXp(xp);
        CheckLevelUp(oldLevel);
    }
    player.AddReward(resources, false, "round_reward");
    if(patterns > 0) player.AddSpecialPattern(gameName, patterns);
    if(puzzles > 0) player.AddPartPuzzle(puzzles, gameName);
}

void RoundRewards::CheckLevelUp(int oldLevel)
{
    for(int level = oldLevel + 1; level <= player.Level(); ++level) {
        auto& reached = config.LevelsConfig.GetConfigForLevel(player.ExperienceMode(), level);
        levelUp.NewLevel = level;
        levelUp.LevelCoins += reached.LevelUpRewardCoins;
        levelUp.LevelBingos += reached.LevelUpRewardBingoChips;
    }
    resources.Coins += levelUp.LevelCoins;
    resources.Bingos += levelUp.LevelBingos;
}

}
