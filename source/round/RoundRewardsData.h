#pragma once
#include "core/CardType.h"
#include "core/RewardItems.h"
#include "model/PatternsMode.h"
#include "round/Card.h"

namespace bingo {

class Game;

// What an entry in the list of a round's rewards was paid for.
enum class RewardSource { CountCards, Bingo, Chest, Puzzle, SpecialPattern, X2Xp, X2Puzzles, CardType };
BOOST_DESCRIBE_ENUM(RewardSource, CountCards, Bingo, Chest, Puzzle, SpecialPattern, X2Xp, X2Puzzles, CardType)

struct RewardData {
    RewardSource Source = RewardSource::CountCards;
    int Number = 0;                                    // of cards or chests, or the bingo's place
    std::vector<Reward> Rewards;                       // in the order of their flight; a puzzle piece's count is its bit
    bingo::CardType CardType = bingo::CardType::None;  // of the cards played, or of the bonus
};

// A round's rewards for the popup that shows them. They have already been paid.
struct RoundRewardsData {
    std::vector<RewardData> RewardsTypesData; // in the order of their appearance
    Ref<bingo::Game> Game;
    PatternsMode GameMode = PatternsMode::Standard;
    int NotRewardedPatterns = 0;              // bingos with the pattern after its task was complete
    int SpecialPatternTaskCount = 0;          // parts that complete the pattern's task
    int NewPuzzleParts = 0;                   // as a mask
    std::vector<std::shared_ptr<UserData>> Users; // the winners, by place
    RewardItems Resources;                    // what an advertisement can double
    RewardItems LevelUp{};                    // shown afterwards, with the new level
};

}
