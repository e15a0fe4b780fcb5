/*
 * Chooses how much help the player gets, and carries it out by tapping and claiming on the round
 * for him. Watch ties it to a new round. After that Update checks the purchases again at each
 * call, while the round's events trigger the daubs and claims. ModeChanged tells others of a
 * switch.
 */
#include "round_ui/AutoDaubersManager.h"
#include "companion/assist/CompanionAssists.h"
#include "core/AudioManager.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "model/Player.h"

namespace bingo {

REGISTER(AutoDaubersManager);

void AutoDaubersManager::OnCreated() { player = Player::Instance(); }

void AutoDaubersManager::Watch(Ref<BingoRound> newRound)
{
    isManual = false;
    round = nullptr; // SetCurrentMode must not depend on the last round
    SetCurrentMode();
    round = newRound;
    round->Events.NumberWasCalled.Add(this, &AutoDaubersManager::OnNumberWasCalled);
    round->Events.BingoIsReady.Add(this, &AutoDaubersManager::OnBingoIsReady);
    if(auto companion = CompanionAssists::Instance()) { // the owl may help in this round
        // Daubing comes second, so it wins if the companion does both.
        if(companion->Hints->PointsOut()) ForceDaubHintForCurrentRound();
        if(companion->Hints->Daubs()) ForceAutoDaubForCurrentRound();
    }
}

void AutoDaubersManager::Update()
{
    SetCurrentMode();
    bool daubs = mode == Mode::AutoDaub && round && round->InPlay();
    // The exchange makes the sound play once, when daubing starts.
    if(std::exchange(isDaubing, daubs) != daubs && daubs) AudioManager::PlaySound("AutoDaub");
}

void AutoDaubersManager::ForceManuallyMode()
{
    isManual = true;
    SetMode(Mode::Manually);
}

void AutoDaubersManager::SetCurrentMode()
{
    bool inPlay = round && round->InPlay();
    if(isManual && inPlay) return;
    auto now = TimeManager::UnixTime();
    auto& bought = player->Purchases();
    if(now < bought.AutoDaubsTime) SetMode(Mode::AutoDaub);
    else if(now < bought.DaubHintsTime) SetMode(inPlay && mode == Mode::AutoDaub ? mode : Mode::DaubHint);
    else if(!inPlay) SetMode(Mode::Manually);
}

void AutoDaubersManager::SetMode(Mode value)
{
    if(std::exchange(mode, value) != value) ModeChanged();
}

void AutoDaubersManager::OnNumberWasCalled(int number)
{
    if(mode != Mode::AutoDaub) return;
    // InPlay is asked before each card, so the loop ends if a tap ends the round.
    for(int card = 0; round->InPlay() && card < int(round->Cards().size()); ++card) {
        auto& data = round->Cards()[std::size_t(card)].data;
        if(auto at = data.Find(number); at && !data.At(*at).clickedPosition) round->Tap(card, *at);
    }
}

void AutoDaubersManager::OnBingoIsReady(int card)
{
    if(mode == Mode::AutoDaub) round->Claim(card);
}

}
