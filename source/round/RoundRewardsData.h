#pragma once
#include "core/CardType.h"
#include "core/RewardItems.h"
#include "model/PatternsMode.h"
#include "round/Card.h"

namespace bingo {

class Game;

// What one entry of the list after a round is for.
enum class RewardSource { CountCards, Bingo, Chest, Puzzle, SpecialPattern, X2Xp, X2Puzzles, CardType };
BOOST_DESCRIBE_ENUM(RewardSource, CountCards, Bingo, Chest, Puzzle, SpecialPattern, X2Xp, X2Puzzles, CardType)

struct RewardData {
    RewardSource Source = RewardSource::CountCards;
    int Number = 0;                                    // of cards, or the bingo's place
    std::vector<Reward> Rewards;                       // in the order in which they fly; a puzzle piece's count is its bit
    bingo::CardType CardType = bingo::CardType::None;  // that were played, or whose bonus it is
};

// What a round has paid, to be shown. It is the player's already.
struct RoundRewardsData {
    std::vector<RewardData> RewardsTypesData; // in the order in which they are shown
    Ref<bingo::Game> Game;
    PatternsMode GameMode = PatternsMode::Standard;
    int NotRewardedPatterns = 0;              // bingos after the room's pattern was complete
    int SpecialPatternTaskCount = 0;          // parts that complete it
    int NewPuzzleParts = 0;                   // as a mask
    std::vector<std::shared_ptr<UserData>> Users; // who got a bingo, by place
    RewardItems Resources;                    // all of it that can be paid a second time
    RewardItems LevelUp{};                    // is shown with the new level, afterwards
};

}
