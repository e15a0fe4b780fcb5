#include "companion/RoundCompanion.h"
#include "companion/CompanionRoundOverExtension.h"
#include "companion/language/AIService.h"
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
constexpr float QuietSeconds = 14, CueDelaySeconds = 0.25f;

// What was thrown is gone when it has landed, or when the round was left meanwhile.
struct Flight {
    Ref<SceneObject> thing;
    ~Flight() { if(thing) thing->Destroy(); }
};
}

void RoundCompanion::OnCreated()
{
    player = Player::Instance();
    for(auto& view : {beside, below}) {
        view->Accepted.Add(this, &RoundCompanion::OnAccepted);
        view->Declined.Add(this, &RoundCompanion::OnDeclined);
        view->OwlClicked.Add(this, &RoundCompanion::OnOwlClicked);
    }
    tracker->NearMiss.Add(this, &RoundCompanion::OnNearMiss);
    tracker->QuickDaubs.Add(this, &RoundCompanion::OnQuickDaubs);
    CompanionRoundOverExtension::Install(this);
    AIService::Instance()->OnPromptResult.Add(this, &RoundCompanion::OnPromptResult);
    Stand(true);
}

void RoundCompanion::Stand(bool besideTheCards)
{
    owl = besideTheCards ? beside : below;
    beside->Owner().SetActive(besideTheCards);
    below->Owner().SetActive(!besideTheCards);
}

void RoundCompanion::Watch(Ref<BingoRound> newRound)
{
    round = newRound;
    policy = std::make_unique<AssistPolicy>(GameContext::BingoConfig->ApplicationConfig.AiCompanion);
    time = quietUntil = pointsUntil = 0;
    pointsOut = hasOffered = hasThrown = false;
    throws.clear();
    tracker->Watch(round);
    round->Events.NumberWasCalled.Add(this, &RoundCompanion::OnNumberWasCalled);
    round->Events.BingoIsReady.Add(this, &RoundCompanion::OnBingoIsReady);
    round->Events.CardBingo.Add(this, &RoundCompanion::OnCardBingo);
    round->Events.CardBlocked.Add(this, &RoundCompanion::OnCardBlocked);
    round->Finished.Add(this, &RoundCompanion::OnFinished);
    SayHello();
}

void RoundCompanion::Update()
{
    if(!round || !round->InPlay()) return;
    time += clocks.Delta();
    tracker->Update(clocks.Delta());
    bool hasHints = time < pointsUntil || TimeManager::UnixTime() < player->Purchases().DaubHintsTime;
    if(std::exchange(pointsOut, hasHints) != hasHints) {
        if(pointsOut) AudioManager::PlaySound("DaubHint");
        HintsChanged();
    }
    if(pointsOut || time < quietUntil || owl->IsSpeaking()) return;
    int number = tracker->FindOverlooked(OverlookedSeconds);
    if(number == 0) return;
    if(hasOffered || !policy->CanOfferHints()) Mention(CompanionSituation::Overlooked, number);
    else OfferHints();
}

// ---- What it says

void RoundCompanion::Say(const CompanionDialogLine& line)
{
    if(TutorialController::IsTeaching()) return;
    if(owl->IsAsking()) hasOffered = false; // something greater came between
    owl->Say(line);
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
    bool hasRisen = level > 0 && player->Level() > level;
    level = player->Level();
    if(!promise.empty()) Say(std::exchange(promise, {}).front());
    else Say(hasRisen ? CompanionSituation::LevelUp : CompanionSituation::RoundStart, level);
}

void RoundCompanion::OnNumberWasCalled(int number)
{
    if(!pointsOut) return;
    HintsChanged();
    if(tracker->WinsWith(number)) Say(CompanionSituation::TapForBingo, number);
}

void RoundCompanion::OnFinished(bool)
{
    policy->DaubHint.EndRound(0);
    policy->MagicBall.EndRound(player->MagicBalls());
    policy->ExtraTime.EndRound(player->ExtraTimesOrVIPInfinity());
    if(TutorialController::IsTeaching()) return;
    PrepareQuestion();
    if(!words) LookBack().Forget();
}

// After the first round it says who it is.
Task<> RoundCompanion::LookBack()
{
    if(player->Statistic().RoundsPlayed <= 1) co_await FindWords({.reason = "first_round_intro", .context = {.variant = OfferVariant::Idle, .emotion = CompanionEmotion::Reassure, .idle = {.isFirstIntro = true}}});
    else co_await AIService::Instance()->GeneratePostRoundRecapAsync(Summary(), round->UserPlacesNumbers().empty() ? "calm_supportive" : "cheerful");
}

RoundSnapshot RoundCompanion::Summary() const
{
    auto& places = round->UserPlacesNumbers();
    RoundSnapshot summary{.missed = tracker->CountMissed(), .claimed = int(places.size()), .activeCards = int(round->Cards().size()), .bingoTotal = round->CountAllBingo(), .claimPlaces = places, .throws = throws};
    if(!places.empty()) summary.bestPlace = *std::ranges::min_element(places);
    for(auto& one : summary.throws) one.completed = round->Cards()[std::size_t(one.cardIndex)].isBingo;
    return summary;
}

// A word about the round comes too late when the next one runs, and is one too many while it still cheers for a bingo.
void RoundCompanion::OnPromptResult(const PromptResult& result)
{
    if(!result.quickReplies.empty()) question = result;
    else if(!round->InPlay() && (!owl->IsSpeaking() || result.isCompanionFirstIntro)) owl->SayAtOnce(MakeDialogLine(result.speechText, result.emotion));
}

// ---- It points out numbers

void RoundCompanion::OfferHints()
{
    auto line = dialog.Next(CompanionSituation::HintOffer);
    if(!line) return;
    hasOffered = true;
    owl->Ask(*line);
    quietUntil = time + QuietSeconds;
}

// Who taps it wants help, or a good word.
void RoundCompanion::OnOwlClicked()
{
    if(!round || !round->InPlay() || owl->IsSpeaking()) return;
    if(pointsOut || !tracker->FindOverlooked(OverlookedSeconds)) Say(CompanionSituation::Cheer);
    else if(policy->Energy.CanCharge(policy->Costs.daubHintPerRound)) OfferHints();
    else Say(CompanionSituation::Tired);
}

// New players get their first hints as a gift; later ones are the owl's own help, for a short while.
void RoundCompanion::OnAccepted()
{
    auto& gift = GameContext::BingoConfig->PlayerConfig;
    auto& statistic = player->Statistic();
    if(statistic.GotFreeBonusHints || statistic.RoundsPlayed <= gift.MinRoundsBeforeWelcomeHints) {
        if(!policy->Energy.TryCharge(policy->Costs.daubHintPerRound)) return;
        pointsUntil = time + PointingSeconds;
        return Say(CompanionSituation::HintsAccepted);
    }
    statistic.Set(&PlayerStatistic::GotFreeBonusHints, true);
    player->Purchases().AddDaubHints(gift.InitBonusHints, TimeManager::UnixTime(), "welcome_hints", false, false, true);
    Say(CompanionSituation::WelcomeHints, gift.InitBonusHints / 60);
}

void RoundCompanion::OnDeclined() { policy->DaubHint.Answer(false); }

// ---- It throws things. Who has never played a round to its end is left to find his own way.

void RoundCompanion::OnNearMiss(int card, int number)
{
    auto balls = player->MagicBalls();
    bool canHelp = !hasThrown && round->CountLeftBingo() > 0 && player->Statistic().RoundsPlayed > 0 && !TutorialController::IsTeaching();
    auto mode = canHelp ? policy->MagicBallMode(balls) : AssistPolicy::Mode::None;
    if(mode != AssistPolicy::Mode::None) StartRoutine(ThrowMagicBall(card, number, mode));
    else Mention(policy->MagicBall.HasRunOut(balls) ? CompanionSituation::OutOfMagicBalls : CompanionSituation::NearBingo, number);
}

// One in a round. It counts when it has landed: a ball that comes too late has cost nothing.
Routine RoundCompanion::ThrowMagicBall(int card, int number, AssistPolicy::Mode mode)
{
    hasThrown = true;
    co_await Seconds(CueDelaySeconds);
    Say(mode == AssistPolicy::Mode::Purchase ? CompanionSituation::OwnMagicBall : CompanionSituation::MagicBall, number);
    co_await Until([this] { return !owl->HoldsSomething(); });
    auto at = *round->Cards()[std::size_t(card)].data.Find(number);
    Flight flight{TakeFromWing(magicBall)};
    BallThrown(*flight.thing, card, at);
    co_await Seconds(FlySeconds);
    hasThrown = !round->IsCalled(number) && round->DropMagicBall(card, at);
    if(!hasThrown) co_return;
    throws.push_back({card, number, true});
    if(mode == AssistPolicy::Mode::Purchase && player->MagicBalls() > 0) player->UseMagicBall();
    policy->MagicBall.CountUse(mode);
}

AssistPolicy::Mode RoundCompanion::ExtraTimeMode() const
{
    if(player->Statistic().RoundsPlayed == 0 || TutorialController::IsTeaching() || !tracker->IsClose(player->MagicBalls() > 0)) return AssistPolicy::Mode::None;
    return policy->ExtraTimeMode(player->ExtraTimesOrVIPInfinity());
}

Routine RoundCompanion::ThrowExtraTime(AssistPolicy::Mode mode)
{
    Say(mode == AssistPolicy::Mode::Purchase ? CompanionSituation::OwnExtraTime : CompanionSituation::ExtraTime);
    co_await Until([this] { return !owl->HoldsSomething(); });
    Flight flight{TakeFromWing(clock)};
    ClockThrown(*flight.thing);
    co_await Seconds(FlySeconds);
    policy->ExtraTime.CountUse(mode);
}

Ref<SceneObject> RoundCompanion::TakeFromWing(const Template<>& thing)
{
    auto taken = AddChild(thing, Ref(&Owner()));
    taken->SetWorldPosition(owl->WingPosition());
    return taken;
}

}
