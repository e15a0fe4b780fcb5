#include "companion/RoundCompanion.h"
#include "companion/NearBingoDetector.h"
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
constexpr float QuietSeconds = 14;
}

void RoundCompanion::OnCreated()
{
    player = Player::Instance();
    for(auto& view : {beside, below}) {
        view->Accepted.Add(this, &RoundCompanion::OnAccepted);
        view->OwlClicked.Add(this, &RoundCompanion::OnOwlClicked);
    }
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
    time = quietUntil = pointsUntil = 0;
    pointsOut = hasOffered = false;
    nearCards.clear();
    round->Events.NumberWasCalled.Add(this, &RoundCompanion::OnNumberWasCalled);
    round->Events.CalledNumberWasMarked.Add(this, &RoundCompanion::OnCalledNumberWasMarked);
    round->Events.BingoIsReady.Add(this, &RoundCompanion::OnBingoIsReady);
    round->Events.CardBingo.Add(this, &RoundCompanion::OnCardBingo);
    round->Events.CardBlocked.Add(this, &RoundCompanion::OnCardBlocked);
    round->Finished.Add(this, &RoundCompanion::OnFinished);
    bool hasRisen = level > 0 && player->Level() > level;
    level = player->Level();
    Say(hasRisen ? CompanionSituation::LevelUp : CompanionSituation::RoundStart, level);
}

void RoundCompanion::Update()
{
    if(!round || !round->InPlay()) return;
    time += clocks.Delta();
    bool hasHints = time < pointsUntil || TimeManager::UnixTime() < player->Purchases().DaubHintsTime;
    if(std::exchange(pointsOut, hasHints) != hasHints) {
        if(pointsOut) AudioManager::PlaySound("DaubHint");
        HintsChanged();
    }
    if(pointsOut || time < quietUntil || owl->IsSpeaking()) return;
    if(int number = FindOverlooked()) hasOffered ? Mention(CompanionSituation::Overlooked, number) : OfferHints();
}

// ---- What it says

void RoundCompanion::Say(CompanionSituation situation, int value)
{
    if(TutorialController::IsTeaching()) return;
    if(owl->IsAsking()) hasOffered = false; // something greater came between
    if(auto line = dialog.Next(situation, value)) owl->Say(*line);
    quietUntil = time + QuietSeconds;
}

void RoundCompanion::Mention(CompanionSituation situation, int value)
{
    if(time >= quietUntil && !owl->IsSpeaking()) Say(situation, value);
}

void RoundCompanion::OnNumberWasCalled(int number)
{
    calledAt[std::size_t(number)] = time;
    if(!pointsOut) return;
    HintsChanged();
    for(auto& card : round->Cards())
        if(!card.IsLocked() && NearBingoDetector::TryGetNearBingo(card.data, round->Lines()) == number) return Say(CompanionSituation::TapForBingo, number);
}

void RoundCompanion::OnCalledNumberWasMarked(int card, int)
{
    auto& one = round->Cards()[std::size_t(card)];
    if(one.IsLocked() || nearCards.contains(card) || round->HasBingo(one.data, false)) return;
    auto missing = NearBingoDetector::TryGetNearBingo(one.data, round->Lines());
    if(!missing || round->IsCalled(*missing)) return;
    nearCards.insert(card);
    Mention(CompanionSituation::NearBingo, *missing);
}

void RoundCompanion::OnFinished(bool)
{
    if(round->UserPlacesNumbers().empty()) Say(CompanionSituation::RoundLost);
}

// ---- Its help

int RoundCompanion::FindOverlooked() const
{
    int longest = 0;
    float since = time - OverlookedSeconds;
    for(auto& card : round->Cards()) {
        if(card.IsLocked()) continue;
        for(int number : card.data.GetNumbers()) {
            auto& cell = card.data.At(*card.data.Find(number));
            if(!cell.numberWasCalled || cell.clickedPosition || calledAt[std::size_t(number)] > since) continue;
            longest = number;
            since = calledAt[std::size_t(number)];
        }
    }
    return longest;
}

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
    if(!pointsOut && FindOverlooked()) OfferHints();
    else Say(CompanionSituation::Cheer);
}

// New players get their first hints as a gift; later ones are the owl's own help, for a short while.
void RoundCompanion::OnAccepted()
{
    auto& gift = GameContext::BingoConfig->PlayerConfig;
    auto& statistic = player->Statistic();
    if(statistic.GotFreeBonusHints || statistic.RoundsPlayed <= gift.MinRoundsBeforeWelcomeHints) {
        pointsUntil = time + PointingSeconds;
        return Say(CompanionSituation::HintsAccepted);
    }
    statistic.Set(&PlayerStatistic::GotFreeBonusHints, true);
    player->Purchases().AddDaubHints(gift.InitBonusHints, TimeManager::UnixTime(), "welcome_hints", false, false, true);
    Say(CompanionSituation::WelcomeHints, gift.InitBonusHints / 60);
}

}
