#pragma once
#include "companion/AICompanionView.h"
#include "round/BingoRound.h"

namespace bingo {

class Player;

// The owl beside the cards. It lives through the round with the player, and when he overlooks numbers it offers, once a
// round, to point them out. Who has daub hints sees them without asking.
class RoundCompanion : public Component {
public:
    void Watch(Ref<BingoRound> round);
    void Stand(bool besideTheCards); // else below them
    bool PointsOut() const { return pointsOut; } // called numbers are to be seen on the cards
    Event<> HintsChanged;

    static constexpr float OverlookedSeconds = 6, PointingSeconds = 30;

protected:
    void OnCreated() override;
    void Update() override;

private:
    void Say(CompanionSituation situation, int value = 0);     // at once
    void Mention(CompanionSituation situation, int value = 0); // unless it has spoken a short while ago
    int FindOverlooked() const; // the number that has waited longest, 0: none
    void OfferHints();
    void OnAccepted();
    void OnOwlClicked();
    void OnNumberWasCalled(int number);
    void OnCalledNumberWasMarked(int card, int number);
    void OnBingoIsReady(int) { Say(CompanionSituation::BingoIsReady); }
    void OnCardBingo(int, int) { Say(CompanionSituation::Bingo); }
    void OnCardBlocked(int) { Say(CompanionSituation::FalseClaim); }
    void OnFinished(bool);

    Ref<AICompanionView> beside, below;

    Ref<Player> player;
    Ref<BingoRound> round;
    Ref<AICompanionView> owl; // the one of them that is there
    CompanionDialog dialog;
    std::array<float, CardData::Numbers + 1> calledAt{};
    std::set<int> nearCards; // of which it has spoken
    float time = 0, quietUntil = 0, pointsUntil = 0;
    int level = 0;
    bool pointsOut = false, hasOffered = false;

    BOOST_DESCRIBE_CLASS(RoundCompanion, (Component), (), (), (beside, below))
};

}
