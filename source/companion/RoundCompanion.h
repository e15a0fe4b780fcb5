#pragma once
#include "companion/AICompanionView.h"
#include "companion/AssistPolicy.h"
#include "companion/CompanionRecords.h"
#include "companion/CompanionRoundTracker.h"
#include "engine/Template.h"

namespace bingo {

class Player;

// The owl beside the cards. It lives through the round with the player and helps where it can: it points out overlooked
// numbers, throws a magic ball when only one is missing, and some extra time when a close round is over. What it may do
// again, and with whose balls, it asks afterwards.
class RoundCompanion : public Component {
public:
    void Watch(Ref<BingoRound> round);
    void Stand(bool besideTheCards); // else below them
    Task<> AskAfterRound();          // one thing at most

    // ---- What it does, for who shows the cards
    bool PointsOut() const { return pointsOut; } // called numbers are to be seen on the cards
    Event<> HintsChanged;
    Event<SceneObject&, int, GridPosition> BallThrown; // to that card and cell; it lands by itself
    Event<SceneObject&> ClockThrown;

    // ---- Extra time
    AssistPolicy::Mode ExtraTimeMode() const; // for this round, which would be over now
    Routine ThrowExtraTime(AssistPolicy::Mode mode);

    static constexpr float OverlookedSeconds = 6, PointingSeconds = 30, FlySeconds = 0.8f;

protected:
    void OnCreated() override;
    void Update() override;

private:
    void Say(const CompanionDialogLine& line);                          // at once
    void Say(CompanionSituation situation, std::int64_t value = 0);
    void Mention(CompanionSituation situation, std::int64_t value = 0); // unless it has spoken a short while ago
    void SayHello();
    void OfferHints();
    void OnAccepted();
    void OnDeclined();
    void OnOwlClicked();
    void OnNumberWasCalled(int number);
    void OnNearMiss(int card, int number);
    void OnQuickDaubs() { Mention(CompanionSituation::QuickDaubs); }
    void OnBingoIsReady(int) { Say(CompanionSituation::BingoIsReady); }
    void OnCardBingo(int, int) { Say(CompanionSituation::Bingo); }
    void OnCardBlocked(int) { Say(CompanionSituation::FalseClaim); }
    void OnFinished(bool);
    Task<> LookBack();
    RoundSnapshot Summary() const;
    void OnPromptResult(const PromptResult& result);
    Task<std::string> FindWords(OfferDecision about); // empty: he has said, or can ask, it
    void PrepareQuestion();
    Routine ThrowMagicBall(int card, int number, AssistPolicy::Mode mode);
    Ref<SceneObject> TakeFromWing(const Template<>& thing);

    Ref<AICompanionView> beside, below;
    Template<> magicBall, clock; // as they fly

    Ref<Player> player;
    Ref<BingoRound> round;
    Ref<AICompanionView> owl; // the one of them that is there
    CompanionDialog dialog;
    Held<CompanionRoundTracker> tracker = New<CompanionRoundTracker>();
    std::unique_ptr<AssistPolicy> policy; // of this round
    float time = 0, quietUntil = 0, pointsUntil = 0;
    int level = 0;
    bool pointsOut = false, hasOffered = false, hasThrown = false;
    std::vector<MagicBallThrowRecord> throws; // in this round

    // ---- What it asks afterwards
    std::shared_ptr<OfferDecision> decision;
    std::optional<Task<std::string>> words; // it seeks them while the player sees what he has won
    PromptResult question;
    std::vector<CompanionDialogLine> promise; // to a yes, when the next round begins

    BOOST_DESCRIBE_CLASS(RoundCompanion, (Component), (), (), (beside, below, magicBall, clock))
};

}
