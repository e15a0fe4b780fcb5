/*
 * Runs the owl in the room: it comments on the round, marks called numbers for a while, and throws
 * balls and clocks. Watch ties it to a round and resets its clocks; from then on round events and
 * Update lead to Say, which speaks at once, or Mention, which keeps a pause. The throws are
 * coroutines that speak first, then let the thing fly, and guard objects tidy up however they end.
 */
#include "companion/RoundCompanion.h"
#include "companion/CompanionPopup.h"
#include "companion/CompanionRoundTracker.h"
#include "companion/assist/CompanionAssists.h"
#include "core/AudioManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "model/Player.h"
#include "tutorial/TutorialController.h"

namespace bingo {

REGISTER(RoundCompanion);

namespace {
// The pause after a line or question. One said at time 20 sets quietUntil to 34; Mention and the
// search for overlooked numbers wait until then, while Say doesn't.
constexpr float QuietSeconds = 14;

// A thrown thing disappears when it has landed, or when the player leaves the round.
struct Flight {
    Ref<SceneObject> thing;
    // Runs on cancellation too, when the coroutine's locals are destroyed.
    ~Flight() { if(thing) thing->Destroy(); }
};

// A ball that doesn't land, for whatever reason, costs nothing.
struct Throw {
    Held<MagicBallAssist> balls;
    int card, number;
    bool hasLanded = false;
    // Covers each way out of the throw: an early return, an exception, a cancelled wait, or a drop
    // that the round refused.
    ~Throw() { if(!hasLanded) balls->OnThrowFailed(card, number); }
};
}

void RoundCompanion::OnCreated()
{
    instance = this;
    player = Player::Instance();
    assists = CompanionAssists::Instance();
    // Both views are connected once, so Stand can switch between them without touching the
    // handlers.
    for(auto& view : {beside, below}) {
        view->Accepted.Add(this, &RoundCompanion::OnAccepted);
        view->OwlClicked.Add(this, &RoundCompanion::OnOwlClicked);
    }
    assists->Tracker->NearMiss.Add(this, &RoundCompanion::OnNearMiss);
    assists->Tracker->QuickDaubs.Add(this, &RoundCompanion::OnQuickDaubs);
    CompanionPopupController::CameForward.Add(this, &RoundCompanion::OnCameForward);
    // Sets owl, which the other methods use without a check.
    Stand(true);
}

void RoundCompanion::Stand(bool besideTheCards)
{
    standsBeside = besideTheCards;
    owl = besideTheCards ? beside : below;
    // While the owl is aside both views are hidden, but owl still names the one to come back to.
    beside->Owner().SetActive(besideTheCards && !isAside);
    below->Owner().SetActive(!besideTheCards && !isAside);
}

void RoundCompanion::OnCameForward(bool value)
{
    isAside = value;
    Stand(standsBeside);
}

void RoundCompanion::Watch(Ref<BingoRound> newRound)
{
    round = newRound;
    // time starts again at 0, so the two limits must as well. A pointsUntil of 80 from the last
    // round would otherwise mark numbers for the first 80 seconds of this one.
    time = quietUntil = pointsUntil = 0;
    pointsOut = hasOffered = false;
    assists->Watch(round);
    round->Events.NumberWasCalled.Add(this, &RoundCompanion::OnNumberWasCalled);
    round->Events.BingoIsReady.Add(this, &RoundCompanion::OnBingoIsReady);
    round->Events.CardBingo.Add(this, &RoundCompanion::OnCardBingo);
    round->Events.CardBlocked.Add(this, &RoundCompanion::OnCardBlocked);
    round->Finished.Add(this, &RoundCompanion::OnFinished);
    // Comes last because Say needs the new round and stores a new quietUntil.
    SayHello();
}

void RoundCompanion::Update()
{
    if(!round || !round->InPlay()) return;
    time += clocks.Delta();
    // Numbers are marked for any of three reasons: the player accepted the owl's help, a free
    // round of help is on, or bought hints are still running.
    bool hasHints = time < pointsUntil || assists->Hints->PointsOut() || TimeManager::UnixTime() < player->Purchases().DaubHintsTime;
    // Stores the new state and compares it with the old one, so the sound and event come only when
    // it changes.
    if(std::exchange(pointsOut, hasHints) != hasHints) {
        if(pointsOut) AudioManager::PlaySound("DaubHint");
        HintsChanged();
    }
    if(pointsOut || round->PausedBingoBalls || time < quietUntil || owl->IsSpeaking()) return;
    int number = assists->Tracker->FindOverlooked(OverlookedSeconds);
    if(number == 0) return;
    // The gift is offered before an overlooked number is mentioned, and hasOffered keeps the offer
    // from coming back every time the pause ends.
    if(HasWelcomeGift() && !hasOffered) OfferHints();
    else Mention(CompanionSituation::Overlooked, number);
}

// ---- The owl's words

void RoundCompanion::Say(const CompanionDialogLine& line, float readingSeconds)
{
    if(!IsPlaying() || TutorialController::IsTeaching()) return;
    if(owl->IsAsking()) hasOffered = false; // the new line replaces the question, which may come again
    owl->Say(line, readingSeconds);
    quietUntil = time + QuietSeconds;
}

void RoundCompanion::Say(CompanionSituation situation, std::int64_t value)
{
    if(auto line = dialog.Next(situation, value)) Say(*line);
}

void RoundCompanion::Mention(CompanionSituation situation, std::int64_t value)
{
    if(time >= quietUntil && !owl->IsSpeaking()) Say(situation, value);
}

void RoundCompanion::SayHello()
{
    // level is 0 before the first round, so the first hello is never about a new level. After a
    // round at level 4, a player now at 5 hears LevelUp; the next round at 5 begins with
    // RoundStart.
    bool hasRisen = level > 0 && player->Level() > level;
    level = player->Level();
    Say(hasRisen ? CompanionSituation::LevelUp : CompanionSituation::RoundStart, level);
}

void RoundCompanion::OnNumberWasCalled(int number)
{
    if(!pointsOut) return;
    HintsChanged();
    if(assists->Tracker->WinsWith(number)) Say(CompanionSituation::TapForBingo, number);
}

// ---- The owl points out called numbers. New players get their first hints as a gift.

bool RoundCompanion::HasWelcomeGift() const
{
    auto& statistic = player->Statistic();
    // The count must exceed the minimum: with a minimum of 3, the gift is open from 4 rounds
    // played.
    return !statistic.GotFreeBonusHints && statistic.RoundsPlayed > GameContext::BingoConfig->PlayerConfig.MinRoundsBeforeWelcomeHints;
}

void RoundCompanion::OfferHints()
{
    if(TutorialController::IsTeaching()) return; // the owl is busy with the lesson
    auto line = dialog.Next(CompanionSituation::HintOffer);
    if(!line) return;
    // Set only once there is a line to ask with, so a missing line doesn't use up the offer.
    hasOffered = true;
    owl->Ask(*line);
    quietUntil = time + QuietSeconds;
}

// The player taps the owl for help, or for a kind word.
void RoundCompanion::OnOwlClicked()
{
    if(!round || !round->InPlay() || owl->IsSpeaking()) return;
    // With numbers already marked, or none overlooked for long enough, there is nothing to help
    // with, so the owl cheers. Otherwise it offers hints if they are a gift or the energy
    // suffices, and else is tired.
    if(pointsOut || !assists->Tracker->FindOverlooked(OverlookedSeconds)) Say(CompanionSituation::Cheer);
    else if(HasWelcomeGift() || EnergyState().CanCharge(EconomyConfig::LoadOrDefault().daubHintPerRound)) OfferHints();
    else Say(CompanionSituation::Tired);
}

void RoundCompanion::OnAccepted()
{
    if(!HasWelcomeGift()) {
        int cost = EconomyConfig::LoadOrDefault().daubHintPerRound;
        // A cost of 0 skips the payment. If the energy can't be taken, nothing has changed yet.
        if(cost > 0 && !EnergyState().TryPrepayEnergy(AssistFeature::DaubHint, cost)) return;
        // At time 12 this marks numbers until 42; Update sees it and raises HintsChanged.
        pointsUntil = time + PointingSeconds;
        return Say(CompanionSituation::HintsAccepted);
    }
    int seconds = GameContext::BingoConfig->PlayerConfig.InitBonusHints;
    // Ends HasWelcomeGift, so the next accepted offer costs energy.
    player->Statistic().Set(&PlayerStatistic::GotFreeBonusHints, true);
    player->Purchases().AddDaubHints(seconds, TimeManager::UnixTime(), "welcome_hints", false, false, true);
    // Whole minutes: 300 seconds are spoken of as 5.
    Say(CompanionSituation::WelcomeHints, seconds / 60);
}

Task<bool> RoundCompanion::TellAsync(std::vector<CompanionDialogLine> lines, float lingerSeconds)
{
    // Waits for the prizes or the next round, whichever comes first. If both are there, the prizes
    // win.
    co_await Delay(Until([this] { return atPrizes || IsPlaying(); }), DestroyToken());
    auto speaker = atPrizes;
    if(!speaker) co_return false;
    // Cancelling the view's token stops the remaining lines, yet the result is still true because
    // the telling had begun.
    try { for(auto& line : lines) co_await speaker->SpeakAsync(line, lingerSeconds, speaker->DestroyToken()); }
    catch(const Cancelled&) {} // the player has left his prizes
    co_return true;
}

// ---- The owl's throws

// The last line stays readable while the ball or the clock flies.
Task<> RoundCompanion::SayAndThrow(std::vector<CompanionDialogLine> lines)
{
    float linger = GameContext::BingoConfig->ApplicationConfig.AiCompanion.messageLingerSeconds;
    for(std::size_t i = 0; i < lines.size(); ++i) {
        // Each further line waits for the one before; the first is said at once.
        if(i > 0) co_await Delay(Until([this] { return !owl->IsSpeaking(); }), DestroyToken());
        Say(lines[i], linger);
    }
    // Waits for the wing to be free, so the thing about to fly doesn't meet another one there.
    co_await Delay(Until([this] { return !owl->HoldsSomething(); }), DestroyToken());
}

Task<> RoundCompanion::SayAsync(std::vector<CompanionDialogLine> lines)
{
    co_await SayAndThrow(lines);
    co_await Delay(Until([this] { return !owl->IsSpeaking(); }), DestroyToken());
}

Task<> RoundCompanion::ThrowMagicBallAsync(MagicBallCuePlan plan)
{
    // Made before anything can fail, so that even a number not found on the card is reported as a
    // failed throw.
    Throw ball{assists->MagicBall, plan.CardIndex, plan.MissingNumber};
    // Watch may replace round during the waits, so the throw keeps to the round it began in.
    auto thrownIn = round;
    auto& card = thrownIn->Cards().at(std::size_t(ball.card));
    auto at = card.data.Find(ball.number).value();
    auto isOfUse = [&] { return thrownIn && thrownIn->InPlay() && !card.IsLocked() && !card.data.At(at).clickedPosition; };
    if(isOfUse()) co_await SayAndThrow(plan.Lines); // takes seconds, so the card is checked again below
    // TryThrow comes after the second check, so no ball is taken for a card that was locked or a
    // cell that was clicked meanwhile.
    if(!isOfUse() || !ball.balls->TryThrow(ball.card, ball.number)) co_return LogInfo("The card has no use for the owl's ball any more.");
    Flight flight{TakeFromWing(magicBall)};
    BallThrown(*flight.thing, ball.card, at);
    co_await Delay(Seconds(FlySeconds), DestroyToken());
    // The round has the last word: if it refuses the ball, the guard reports the throw as failed.
    ball.hasLanded = thrownIn->DropMagicBall(ball.card, at);
}

Task<> RoundCompanion::ThrowExtraTimeAsync(ExtraTimeStartCuePlan plan)
{
    co_await SayAndThrow(plan.Lines);
    Flight flight{TakeFromWing(clock)};
    ClockThrown(*flight.thing);
    co_await Delay(Seconds(FlySeconds), DestroyToken());
}

Ref<SceneObject> RoundCompanion::TakeFromWing(const Template<>& thing)
{
    auto taken = AddChild(thing, Ref(&Owner()));
    taken->SetWorldPosition(owl->WingPosition());
    return taken;
}

}
