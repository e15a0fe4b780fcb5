#pragma once
#include "round/BingoRound.h"

namespace bingo {

// The rules of the rooms where a card wins up to four times: each complete line is a bingo, and nobody has
// to claim it. Only called numbers can be daubed.
class MultiBingoRound : public BingoRound {
public:
    static constexpr int MaxBingoCount = 4;

    MultiBingoRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider);
    void Tap(int card, GridPosition at) override { TapCalled(card, at); }
    int BingoCount(int card) const { return bingoCounts[std::size_t(card)]; }
    const std::vector<BingoLine>& DrawnLines(int card) const { return drawn[std::size_t(card)]; }

    Event<int, const BingoLine&> LineDrawn; // on that card; its bingo follows

protected:
    void FollowDaub(int card) override;
    bool PlayNumber(const std::shared_ptr<UserData>& other, CardData& card, int number) override;

    bool EndsCard(int card) override;
    const char* LandingError() const override { return "g_mb_error_power_up_fly_animation_completed"; }

private:
    std::vector<int> bingoCounts;
    std::vector<std::vector<BingoLine>> drawn; // of each card
};

}
