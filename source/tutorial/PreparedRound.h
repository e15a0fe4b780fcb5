/*
 * Lets a lesson fix how a round starts, with chosen cards and calls, while the basic providers
 * supply the rest.
 */
#pragma once
#include "round/Card.h"

namespace bingo {

// Deals these cards to the player first, and then random ones.
class PreparedCardProvider : public BasicCardProvider {
public:
    explicit PreparedCardProvider(std::vector<CardData> cards) : cards(std::move(cards)) {}
    CardData GetUserCard() override { return dealt < cards.size() ? cards[dealt++] : BasicCardProvider::GetUserCard(); }
    // Bots draw at random and leave the prepared cards to the player.
    CardData GetBotCard() override { return BasicCardProvider::GetUserCard(); }

private:
    std::vector<CardData> cards;
    std::size_t dealt = 0;
};

// Calls these numbers first.
class PreparedSequenceProvider : public BasicBallsSequenceProvider {
public:
    explicit PreparedSequenceProvider(std::vector<int> first) : first(std::move(first)) {}
    std::vector<int> GetSequence() override
    {
        auto all = first;
        // Skips what has been called already, so no prepared number comes twice: 7, 3 before a
        // basic 3, 5, 7, 9 gives 7, 3, 5, 9.
        for(int number : BasicBallsSequenceProvider::GetSequence())
            if(std::ranges::find(first, number) == first.end()) all.push_back(number);
        return all;
    }

private:
    std::vector<int> first;
};

}
