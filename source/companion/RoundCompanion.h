#pragma once
#include "companion/AICompanionView.h"
#include "companion/EnergyState.h"
#include "companion/CompanionRecords.h"

namespace bingo {

class CompanionAssists;
class Player;

// The owl beside the cards. It speaks of what happens in the round, and points out overlooked numbers when the player taps it. It
// also throws magic balls and extra time; CompanionAssists decides when.
class RoundCompanion : public Component {
public:
    static Ref<RoundCompanion> Instance() { return instance; } // in the player's room; none in the lobby
    void Watch(Ref<BingoRound> newRound);
    void Stand(bool besideTheCards); // else below them
    bool IsPlaying() const { return round && round->InPlay(); }

    // ---- For the screen that shows the cards
    bool PointsOut() const { return pointsOut; } // called numbers are marked on the cards
    Event<> HintsChanged;
    Event<SceneObject&, int, GridPosition> BallThrown; // to this card and cell; the listener only moves it
    Event<SceneObject&> ClockThrown;

    // ---- The owl says the lines and throws. The task ends when the thing has landed.
    Task<> ThrowMagicBallAsync(MagicBallCuePlan plan);
    Task<> ThrowExtraTimeAsync(ExtraTimeStartCuePlan plan);
    Task<> SayAsync(std::vector<CompanionDialogLine> lines); // until they have been read
    void Hush() { owl->Hush(); }

    // ---- After the round the owl speaks beside the prizes
    void StandAtPrizes(Ref<AICompanionView> view) { atPrizes = view; }
    Task<bool> TellAsync(std::vector<CompanionDialogLine> lines, float lingerSeconds); // false: the player went on before it began

    static constexpr float OverlookedSeconds = 6, PointingSeconds = 30, FlySeconds = 0.8f;

protected:
    void OnCreated() override;
    void Update() override;

private:
    void Say(const CompanionDialogLine& line, float readingSeconds = AICompanionView::ReadingSeconds); // at once
    void Say(CompanionSituation situation, std::int64_t value = 0);
    void Mention(CompanionSituation situation, std::int64_t value = 0); // unless the owl has spoken a short while ago
    void SayHello();
    bool HasWelcomeGift() const;
    void OfferHints();
    void OnAccepted();
    void OnOwlClicked();
    void OnNumberWasCalled(int number);
    void OnNearMiss(int, int number) { Mention(CompanionSituation::NearBingo, number); }
    void OnQuickDaubs() { Mention(CompanionSituation::QuickDaubs); }
    void OnBingoIsReady(int) { Say(CompanionSituation::BingoIsReady); }
    void OnCardBingo(int, int) { Say(CompanionSituation::Bingo); }
    void OnCardBlocked(int) { Say(CompanionSituation::FalseClaim); }
    void OnFinished(bool) { Hush(); }
    Task<> SayAndThrow(std::vector<CompanionDialogLine> lines);
    void OnCameForward(bool value);
    Ref<SceneObject> TakeFromWing(const Template<>& thing);

    inline static Ref<RoundCompanion> instance;
    Ref<AICompanionView> beside, below;
    Template<> magicBall, clock; // in flight

    Ref<Player> player;
    Ref<CompanionAssists> assists;
    Ref<BingoRound> round;
    Ref<AICompanionView> owl; // beside or below, whichever is shown
    Ref<AICompanionView> atPrizes;
    CompanionDialog dialog;
    float time = 0, quietUntil = 0, pointsUntil = 0;
    int level = 0;
    bool pointsOut = false, hasOffered = false, standsBeside = true, isAside = false;

    BOOST_DESCRIBE_CLASS(RoundCompanion, (Component), (), (), (beside, below, magicBall, clock))
};

}
