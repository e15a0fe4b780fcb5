/*
 * Builds a one-time reward from a coin amount and an extra bundle chosen by the room's position in
 * its list. Both public functions differ only in where the coins and the bundles come from.
 */
#include "round/CollectionRewards.h"
#include "model/GameFlow.h"

namespace bingo {

namespace {

template<class Games> const RewardItems* Find(const Game& game, const Games& games, const std::vector<RewardItems>& more)
{
    auto found = std::ranges::find(games, game.Name, [](auto& one) { return one->Name; });
    // The bundles repeat along the list: with 3 of them, the room at index 4 gets bundle 4 % 3 =
    // 1. The test for an empty list also prevents a division by zero.
    return found == games.end() || more.empty() ? nullptr : &more[std::size_t(found - games.begin()) % more.size()];
}

RewardItems With(int coins, const Game& game, const GameFlow& rooms, const std::vector<RewardItems>& more)
{
    RewardItems reward;
    reward.Coins = coins;
    // The first list that has the room's name decides, and positions start again from 0 in each
    // list.
    auto added = Find(game, rooms.AllGames(), more);
    if(!added) added = Find(game, rooms.AllGamesVIP(), more);
    if(!added) added = Find(game, rooms.ExoticGames(), more);
    if(!added) added = Find(game, rooms.QuestGames(), more);
    if(added) reward.Add(*added);
    return reward;
}

}

RewardItems CollectionRewards::ForPuzzle(const Game& game, const GameFlow& rooms, const RoomsConfig& config)
{
    return With(game.BingoRoomConfig() ? game.BingoRoomConfig()->CollectionCompletionRewardCoins : 0, game, rooms,
        config.CollectionCompletionRewards);
}

RewardItems CollectionRewards::ForSpecialPattern(const Game& game, const GameFlow& rooms, const RoomsConfig& config)
{
    return With(game.SpecialPattern.Reward.Coins, game, rooms, config.SpecialPatternCompletionRewards);
}

}
