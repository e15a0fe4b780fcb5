/*
 * Adds up what a round earns and then pays it to the player. For each daub, AddCellProfit books
 * experience and coins and counts chests. GenerateRoundRewards then adds the bingos, a finished
 * pattern, the chests, the card type's bonus and the doublings, in that order, because later steps
 * work on the totals of earlier ones. AddRewardsToPlayer pays these totals (resources, xp,
 * puzzles, patterns), while entries lists the gains by their source. Nothing here resets the
 * totals, so an object serves for one round, and generating has to come before paying.
 */
#include "round/RoundRewards.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/BingoConfig.h"
#include "core/MathUtility.h"
#include "model/GameFlow.h"
#include "model/IPlayer.h"
#include "model/PuzzlesUtility.h"
#include "round/CollectionRewards.h"

namespace bingo {

namespace {

// Multiplies by the factor for this place. Places after the end of the table have the factor of its last entry.
int ForPlace(int base, int place, const std::vector<float>& multipliers)
{
    if(multipliers.empty()) return base;
    // The clamp to 1 comes before the subtraction, so place 0 counts as the first. With base 100
    // and factors {2, 1.5, 1}, place 2 gives 150 and place 7 gives 100.
    auto index = std::min(std::size_t(std::max(place, 1) - 1), multipliers.size() - 1);
    return MathUtility::Round(float(base) * multipliers[index]);
}

void Tell(const std::string& event, const Game& game, const RewardData& complete)
{
    auto sum = [&](EntityType type) {
        int count = 0;
        for(auto& reward : complete.Rewards) if(reward.Type == type) count += reward.Count;
        return count;
    };
    Analytic::SendEvent(event, {{"game", game.Name}, {"coins", sum(EntityType::money)}, {"powerups", sum(EntityType::powerup)},
        {"magic_balls", sum(EntityType::magicBall)}, {"keys", sum(EntityType::key)}, {"extra_time", sum(EntityType::extraTime)}});
}

void AddIf(std::vector<Reward>& rewards, int count, EntityType type, const std::string& game = "")
{
    if(count > 0) rewards.push_back({count, type, PowerUpType::Undefined, game});
}

}

RoundRewards::RoundRewards(IPlayer& player, const BingoConfig& config, const BingoRoomConfig& room, const CardTypeConfig& cardType,
    const GameFlow& rooms)
    : player(player), config(config), room(room), cardType(cardType), rooms(rooms)
{
}

int RoundRewards::BaseCoins(int place) const { return ForPlace(room.CoinsRewardPerBingo, place, config.BingoGameConfig.BingoRewardMultipliersCoins); }

// The multiplied amount is both booked and returned, so that the entry shows what is paid.
int RoundRewards::AddCoins(int base)
{
    resources.Coins += base * CoinsMultiplier;
    return base * CoinsMultiplier;
}

// Keeps two totals: with base 10 and multiplier 2, xpLearned grows by 10 and xp by 20. The card
// type's bonus is worked out from the first.
int RoundRewards::LearnXp(int base)
{
    xpLearned += base;
    xp += base * XpMultiplier;
    return base * XpMultiplier;
}

RoundRewards::CellProfit RoundRewards::AddCellProfit(const PowerUpData* powerUp, bool isDaubedByPowerUp)
{
    // A cell that a power-up daubed earns no experience, but a chest or coins in it still count.
    CellProfit profit{.xp = isDaubedByPowerUp ? 0 : LearnXp(room.XPRewardPerGoodDaub)};
    if(!powerUp) return profit;
    profit.isChest = powerUp->powerUpType == PowerUpType::ChestCell;
    if(profit.isChest) ++chests;
    if(powerUp->powerUpType == PowerUpType::MoneyCell) profit.coins = AddCoins(powerUp->reward->Count);
    return profit;
}

// ---- The end of a round

void RoundRewards::GenerateRoundRewards(const RoundParams& round)
{
    // This entry must come first: xp and the coins hold only what was booked during play until the
    // bingos are added.
    entries.push_back({RewardSource::CountCards, round.CountCards, {{xp, EntityType::xp}, {resources.Coins, EntityType::money}}, round.CardType});
    AddBingoPlaces(round);
    if(round.SelectedMode == PatternsMode::Special && !round.UserPlaces.empty()) CompletePattern(round);
    if(chests > 0) OpenChests(round);
    if(round.CardType != CardType::Classic) AddCardTypeBonus(round);
    if(X2Xp && xp > 0) {
        // The entry shows the added half: 80 points give an entry of 80 and a total of 160.
        entries.push_back({RewardSource::X2Xp, 0, {{xp, EntityType::xp}}});
        xp *= 2;
    }
    if(X2Puzzles && puzzles) {
        RewardData more{RewardSource::X2Puzzles, 0, {}};
        // puzzles has one bit for each piece, so popcount gives the number won in this round. If
        // the player lacks fewer pieces, fewer are added, and without a new piece there is no
        // entry.
        if(AddPuzzleParts(std::popcount(unsigned(puzzles)), *round.Game, more)) entries.push_back(std::move(more));
    }
}

void RoundRewards::AddBingoPlaces(const RoundParams& round)
{
    auto& game = config.BingoGameConfig;
    int missing = config.RoomsConfig.SpecialPatternTaskCount - player.GetSpecialPatterns(round.Game->Name);
    for(int place : round.UserPlaces) {
        RewardData entry{RewardSource::Bingo, place, {}};
        if(round.SelectedMode == PatternsMode::Special) {
            // With a task of 10 and 8 collected, missing is 2: of three bingos, the first two get
            // a pattern reward and the third is counted as not rewarded.
            if(++patterns <= missing) AddIf(entry.Rewards, 1, EntityType::partPattern, round.Game->Name);
            else ++notRewardedPatterns;
        }
        AddIf(entry.Rewards, AddCoins(BaseCoins(place)), EntityType::money);
        AddIf(entry.Rewards, LearnXp(ForPlace(room.XPRewardPerBingo, place, game.BingoRewardMultipliersXp)), EntityType::xp);
        int chips = MathUtility::Round(float(ForPlace(room.BingoChipsRewardPerBingo, place,
            game.BingoRewardMultipliersBingo)) * cardType.CardPriceMultiplier);
        resources.Bingos += chips;
        AddIf(entry.Rewards, chips, EntityType::bingo);
        entries.push_back(std::move(entry));
    }
}

void RoundRewards::CompletePattern(const RoundParams& round)
{
    int before = player.GetSpecialPatterns(round.Game->Name), task = config.RoomsConfig.SpecialPatternTaskCount;
    // Pays only in the round that reaches the goal: with a task of 10, 8 before and 2 bingos pay,
    // but 10 before don't. This relies on the player's count not yet including the round.
    if(before >= task || before + int(round.UserPlaces.size()) < task) return;
    RewardData entry{RewardSource::SpecialPattern, 0, {}};
    Receive(CollectionRewards::ForSpecialPattern(*round.Game, rooms, config.RoomsConfig), entry);
    Tell("pattern_collection_complete", *round.Game, entry);
    entries.push_back(std::move(entry));
}

// The fewer chips or power-ups a player has, the more of them he finds.
void RoundRewards::OpenChests(const RoundParams& round)
{
    auto& name = round.Game->Name;
    auto& balance = config.BingoGameConfig.BalanceConfig;
    auto forChips = balance.GetBingoChipsBalanceConfig(player.Bingo(), round.CardType);
    auto forPowerups = balance.GetPowerupsBalanceConfig(player.PowerupsCount());
    // A probability from the balance falls back to the room's unless it is above 0, whereas an
    // amount does so only for the AsTheRoomHas mark.
    auto orRoom = [](auto balanced, auto room) { return balanced > 0 ? balanced : room; };
    auto amount = [](int balanced, int room) { return balanced == BalanceConfig::AsTheRoomHas ? room : balanced; };
    // Pieces stop at the round's maximum or at the number still missing, whichever is smaller.
    // Their weight is then 0 for the remaining chests.
    int limit = std::min(config.BingoGameConfig.MaxPuzzlesInRound, PuzzlesUtility::FullCollectionPuzzlesCount - player.GetPuzzlesCount(name));
    RewardData entry{RewardSource::Chest, chests, {}};
    for(int chest = 0, pieces = 0; chest < chests; ++chest) {
        static const std::vector kinds{EntityType::money, EntityType::xp, EntityType::bingo, EntityType::powerup, EntityType::partPuzzle};
        // Weights belong to kinds by position, so both lists must keep the same order.
        std::vector weights{room.CoinsChestRewardProbability, room.XPChestRewardProbability,
            orRoom(forChips.ChestRewardProbability, room.BingoChipsChestRewardProbability),
            orRoom(forPowerups.ChestRewardProbability, room.BoosterChestRewardProbability),
            pieces < limit ? room.PuzzlePieceChestRewardProbability : 0};
        switch(MathUtility::SelectRandomValue(kinds, weights)) {
            case EntityType::money: {
                int coins = MathUtility::GetRandom(room.CoinsRewardPerChestMin, room.CoinsRewardPerChestMax);
                // The amount before the multiplier is kept for the card type's bonus; AddCoins
                // books the multiplied one.
                fromChests.Coins += coins;
                AddIf(entry.Rewards, AddCoins(coins), EntityType::money);
                break;
            }
            case EntityType::xp:
                AddIf(entry.Rewards, LearnXp(MathUtility::GetRandom(room.XPRewardPerChestMin, room.XPRewardPerChestMax)), EntityType::xp);
                break;
            case EntityType::bingo: {
                int chips = MathUtility::GetRandom(amount(forChips.RewardPerChestMin, room.BingoChipsRewardPerChestMin),
                    amount(forChips.RewardPerChestMax, room.BingoChipsRewardPerChestMax));
                fromChests.Bingos += chips;
                AddIf(entry.Rewards, chips, EntityType::bingo);
                break;
            }
            case EntityType::powerup: {
                int count = MathUtility::GetRandom(room.BoosterRewardPerChestMin,
                    amount(forPowerups.RewardPerChestMax, room.BoosterRewardPerChestMax));
                fromChests.Powerups += count;
                while(count-- > 0) entry.Rewards.push_back({1, EntityType::powerup});
                break;
            }
            default:
                ++pieces;
                AddPuzzlePart(*round.Game, entry);
        }
    }
    // Coins are missing here because AddCoins has already booked them.
    resources.Bingos += fromChests.Bingos;
    resources.Powerups += fromChests.Powerups;
    entries.push_back(std::move(entry));
}

bool RoundRewards::AddPuzzlePart(const bingo::Game& game, RewardData& entry)
{
    // The pieces won so far go along, because the player receives them only in AddRewardsToPlayer.
    // The reward's count below holds the piece's bit, not an amount.
    int piece = player.GetRandomMissingPuzzlePart(game.Name, puzzles);
    if(piece <= 0) return false;
    puzzles |= piece;
    entry.Rewards.push_back({piece, EntityType::partPuzzle, PowerUpType::Undefined, game.Name});
    if(!player.HasCompletePuzzle(game.Name, puzzles)) return true;
    RewardData complete{RewardSource::Puzzle, 0, {}};
    Receive(CollectionRewards::ForPuzzle(game, rooms, config.RoomsConfig), complete);
    Tell("puzzle_collection_complete", game, complete);
    // This can move the elements of entries, so callers must pass an entry that isn't in the list
    // yet.
    entries.push_back(std::move(complete));
    return true;
}

int RoundRewards::AddPuzzleParts(int count, const bingo::Game& game, RewardData& entry)
{
    int added = 0;
    while(added < count && AddPuzzlePart(game, entry)) ++added;
    return added;
}

// Better cards earn more experience, and more from chests. The bonus is based on the amounts before any multiplier.
void RoundRewards::AddCardTypeBonus(const RoundParams& round)
{
    RewardData entry{RewardSource::CardType, 0, {}, round.CardType};
    // Only the part above factor 1 is new: factor 1.5 on 40 gives 20. Factors below 1 give 0, so a
    // card type never takes anything away.
    auto more = [](float factor, int base) { return std::max(0, MathUtility::Round((factor - 1) * float(base))); };
    int learned = more(cardType.XPMultiplier, xpLearned);
    // Added directly, not with LearnXp, so XpMultiplier doesn't act on the bonus. X2Xp, which is
    // applied later, does.
    xp += learned;
    RewardItems bonus;
    bonus.Coins = more(cardType.ChestRewards, fromChests.Coins);
    bonus.Bingos = more(cardType.ChestRewards, fromChests.Bingos);
    bonus.Powerups = more(cardType.ChestRewards, fromChests.Powerups);
    resources.Add(bonus);
    AddIf(entry.Rewards, learned, EntityType::xp);
    AddIf(entry.Rewards, bonus.Coins, EntityType::money);
    AddIf(entry.Rewards, bonus.Bingos, EntityType::bingo);
    AddIf(entry.Rewards, bonus.Powerups, EntityType::powerup);
    // All pieces so far come from chests, so 4 pieces at factor 1.5 give 2 more.
    AddPuzzleParts(more(cardType.ChestRewards, std::popcount(unsigned(puzzles))), *round.Game, entry);
    if(entry.Rewards.empty()) return;
    // Found only now, because AddPuzzleParts can append to entries and make an earlier iterator
    // invalid. Outside the special mode, the bonus is put before everything else.
    auto place = entries.begin();
    if(round.SelectedMode == PatternsMode::Special) // after the entries for the cards, the bingos and the pattern
        place = std::ranges::find_if(entries, [](auto& other) {
            return other.Source != RewardSource::CountCards && other.Source != RewardSource::Bingo && other.Source != RewardSource::SpecialPattern;
        });
    entries.insert(place, std::move(entry));
}

void RoundRewards::Receive(const RewardItems& reward, RewardData& entry)
{
    auto multiplied = reward;
    // Only the coins are multiplied. They stay out of fromChests, so the card type's bonus ignores
    // them.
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
        // Experience comes first: CheckLevelUp adds its coins and chips to resources, which are
        // paid just below. After AddReward, they would not reach the player.
        int oldLevel = player.Level();
        player.AddXp(xp);
        CheckLevelUp(oldLevel);
    }
    player.AddReward(resources, false, TransactionContext::RoundReward);
    if(patterns > 0) player.AddSpecialPattern(gameName, patterns);
    if(puzzles > 0) player.AddPartPuzzle(puzzles, gameName);
}

void RoundRewards::CheckLevelUp(int oldLevel)
{
    if(player.Level() <= oldLevel) return;
    auto opened = config.CardsConfig.GetCardTypeForLevel(oldLevel, player.Level());
    if(opened != CardType::None) levelUp.NewCardPowerUnlocked = opened;
    // Several levels can be gained at once: from 3 to 5, the rewards of levels 4 and 5 are summed,
    // and NewLevel ends at 5.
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
