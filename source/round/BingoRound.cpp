/*
 * Runs one bingo round: it calls the balls, lets the opponents play them, handles the player's
 * daubs and power-ups, and decides when the round is over. The constructor deals the cards, Begin
 * places the round's gifts, and Update then drives all timers. Taps, magic balls and landed
 * power-ups mark cells, and a card that wins goes through GoodBingo to AddToTop, which uses up the
 * shared stock of bingos. When that stock, the balls or the player's open cards run out, the round
 * is paused, and it may be extended or ended by Finish. Since many steps can end the round, inPlay
 * is tested again after them.
 */
#include "round/BingoRound.h"
#include "analytics/Analytic.h"
#include "core/BingoGameConfig.h"
#include "core/MathUtility.h"
#include "core/RoomsConfig.h"

namespace bingo {

BingoRound::BingoRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider)
    : TimeTillNextCall(setup.game.WaitToStart), TimeBetweenCalls(setup.timeBetweenCalls), game(setup.game),
      room(std::make_shared<BingoRoomConfig>(setup.room)), combinations(setup.lines), others(setup.others), localUser(setup.player),
      botErrorProbability(setup.botErrorProbability), countSteps(std::max(setup.countSteps, 1)), freeCells(setup.freeCells),
      cooldown(float(setup.powerUpCooldown))
{
    // The player's cards must be dealt before SeatOthers, which starts its card count from them.
    // countSteps is at least 1 because ChargePowerUp divides by it.
    numbersNotYetCalled = ballsProvider.GetSequence();
    for(int i = 0; i < setup.cards; ++i) cards.push_back({cardProvider.GetUserCard()});
    powerups.UpdateData(setup.powerups);
    leftSteps = countSteps;
    SeatOthers(cardProvider);
}

void BingoRound::SeatOthers(ICardProvider& provider)
{
    allCardsCount = int(cards.size());
    for(auto& other : others) {
        int count = MathUtility::GetRandom(room->CardsPerPlayerMin, room->CardsPerPlayerMax);
        for(int i = 0; i < count; ++i) other->Cards.push_back(provider.GetBotCard());
        allCardsCount += count;
    }
    // The number of bingos is a share of all cards, rounded up and at least 1: 41 cards at 15
    // percent give 6.15, so 7.
    auto share = float(MathUtility::GetRandom(room->BingosPerRoomPersentMin, room->BingosPerRoomPersentMax)) / 100;
    OfferBingos(std::max(1, int(std::ceil(share * float(allCardsCount)))));
}

// Placing the gifts already reports changed and daubed cells, so listeners have to be attached
// before this call.
void BingoRound::Begin() { AddBonusCells(); }

void BingoRound::AddBonusCells()
{
    auto add = [&](PowerUpType type, int count) {
        // A count of 0 must not go on, since ApplyPowerUp takes a power-up without cells for a
        // multiplier.
        if(count <= 0) return;
        auto powerUp = GetPowerUp(type);
        powerUp->countCellsInCard = count;
        // Must be set before ApplyPowerUp: it makes the cells take effect without a flight and
        // leaves the player's aim alone.
        powerUp->IsInitialPowerUp = true;
        ApplyPowerUp(powerUp);
    };
    add(PowerUpType::ChestCell, MathUtility::GetRandom(room->InitialChestCellsMin, room->InitialChestCellsMax));
    add(PowerUpType::MoneyCell, MathUtility::GetRandom(room->InitialCoinCellsMin, room->InitialCoinCellsMax));
    add(PowerUpType::WildCell, freeCells);
}

// ---- Time

void BingoRound::Update(float seconds)
{
    // Comes before the test of inPlay, so the opponents still play out the numbers already called
    // after the round has ended.
    UpdateOthers(seconds);
    if(!inPlay) return;
    OnUpdate(seconds);
    ChargePowerUp(seconds);
    UpdateFlights(seconds);
    if(offerWait && (*offerWait -= seconds) <= 0) OfferExtraTime();
    if(inPlay && !PausedBingoBalls) UpdateCalls(seconds);
}

void BingoRound::UpdateCalls(float seconds)
{
    // The last number is announced first and called when this wait is over.
    if(lastNumberWait && (*lastNumberWait -= seconds) <= 0) {
        lastNumberWait.reset();
        CallNextNumber();
        if(!inPlay) return;
    }
    // The subtraction is done first, so the time between calls runs on during the wait for the
    // last number. With 5 seconds between calls and a wait of 3, the number comes after 3 seconds
    // and the end after 5.
    if((TimeTillNextCall -= seconds) > 0 || lastNumberWait) return;
    TimeTillNextCall = TimeBetweenCalls;
    // With 3 extra balls, the turns that find 3, 2 and 1 go on, and the one that finds 0 ends the
    // round.
    if(numbersNotYetCalled.empty() || (extraBallsLeft && (*extraBallsLeft)-- <= 0)) return EndUnlessTaken(true);
    if(numbersNotYetCalled.size() > 1) return CallNextNumber();
    lastNumberWait = LastNumberSeconds;
    LastNumberComes();
}

// If a call fails, it is skipped, and the next one comes at its usual time.
void BingoRound::CallNextNumber()
try {
    if(numbersNotYetCalled.empty()) return;
    auto ball = TakeNextBall();
    called[std::size_t(ball.Number)] = true;
    MarkNumberAtUserCards(ball.Number);
    ++calledBallsCount;
    BallCalled(ball);
    Events.NumberWasCalled(ball.Number);
    // The opponents start on the number one to two seconds after the call, each number with its
    // own pass, so passes can overlap.
    if(!others.empty()) passes.push_back({ball.Number, 0, MathUtility::GetRandom(1.f, 2.f)});
}
catch(...) {
    Analytic::ReportError("error_CallNextNumber", "a call is given up:", "GAME_LOGIC");
}

BallData BingoRound::TakeNextBall()
{
    BallData ball;
    // The player's magic balls go ahead of the sequence. Their number is also taken out of it, or
    // it would be called twice.
    if(!magicBalls.empty()) {
        ball = {magicBalls.front(), true, localUser};
        magicBalls.erase(magicBalls.begin());
        std::erase(numbersNotYetCalled, ball.Number);
        return ball;
    }
    ball.Number = numbersNotYetCalled.front();
    numbersNotYetCalled.erase(numbersNotYetCalled.begin());
    // The count doesn't include this ball yet. With InitialNonMagicBallsCount at 5, the ball taken
    // after 5 calls is still plain, and the one after 6 can be the first magic one. The test of
    // others also keeps the choice of a user below from an empty list.
    ball.MagicBall = !others.empty() && calledBallsCount > game.MagicBalls.InitialNonMagicBallsCount
        && MathUtility::GetRandomBool(game.MagicBalls.MagicBallProbability);
    if(ball.MagicBall) ball.User = MathUtility::SelectRandomValue(others);
    return ball;
}

// A daub ahead of its call counts for a bingo from now on. It earns nothing else.
void BingoRound::MarkNumberAtUserCards(int number)
{
    for(int i = 0; i < int(cards.size()); ++i) {
        auto at = cards[std::size_t(i)].data.Find(number);
        if(!at) continue;
        auto& cell = Cell(i, *at);
        // True only if this call is what makes the daub valid. A cell already marked as called, by
        // a magic ball or a power-up, was followed up at that time and isn't again.
        bool isAhead = !std::exchange(cell.numberWasCalled, true) && cell.clickedPosition;
        if(isAhead && !cards[std::size_t(i)].IsLocked()) FollowDaub(i);
    }
}

// Replaces the whole list without comparing it, so a number that is missing from the order won't
// be drawn, and a repeated one would come twice.
bool BingoRound::TrySetUncalledNumbersOrder(std::vector<int> order)
{
    if(inPlay) numbersNotYetCalled = std::move(order);
    return inPlay;
}

// Takes the number out of the sequence, so it won't be drawn from there. False if it is no longer
// in it or the round is over.
bool BingoRound::TryReserveUncalledNumber(int number) { return inPlay && std::erase(numbersNotYetCalled, number) > 0; }

// ---- Opponents. For each number they take turns, and miss some.

void BingoRound::UpdateOthers(float seconds)
{
    for(std::size_t i = 0; i < passes.size();) {
        passes[i].wait -= seconds;
        // A long frame can cover several turns, so the pass steps until its wait is positive
        // again. A finished pass is erased without advancing i, as the next one moves into its
        // place.
        bool goesOn = true;
        while(goesOn && passes[i].wait <= 0) goesOn = StepBots(passes[i]);
        if(goesOn) ++i;
        else if(i < passes.size()) passes.erase(passes.begin() + std::ptrdiff_t(i));
    }
}

bool BingoRound::StepBots(BotPass& pass)
{
    if(pass.next >= others.size()) return false;
    auto other = others[pass.next++];
    // A card for which PlayNumber returns true is out of the round.
    std::erase_if(other->Cards, [&](CardData& card) { return PlayNumber(other, card, pass.number); });
    // The time is split among the opponents: 20 of them play about 0.1 seconds apart, so a number
    // takes about 2 seconds in all. The lower bound of 1 prevents a division by zero if the list
    // has been emptied meanwhile.
    pass.wait += MathUtility::GetRandom(1.8f, 2.2f) / float(std::max(others.size(), std::size_t(1)));
    return true;
}

bool BingoRound::Overlooks() const { return MathUtility::GetRandom(0.f, 1.f) < botErrorProbability; }

// ---- Daubs

void BingoRound::TapCalled(int card, GridPosition at)
{
    if(!inPlay || cards[std::size_t(card)].IsLocked()) return;
    // A power-up still flying to this cell takes effect before the tap is judged. If it daubs the
    // cell, the tap has nothing left to do.
    Land(card, at);
    auto& cell = Cell(card, at);
    if(cell.clickedPosition) return;
    if(!cell.numberWasCalled) return WrongDaub(card, at);
    Daub(card, at, Why::Tap);
}

void BingoRound::Daub(int card, GridPosition at, Why why)
{
    auto& cell = Cell(card, at);
    cell.clickedPosition = true;
    CellDaubed(card, at, why);
    // A daub of an uncalled number stops here: it brings no profit and no step towards a power-up.
    // MarkNumberAtUserCards picks it up if the number is called later.
    if(!cell.numberWasCalled) return Events.NotCalledNumberWasMarked(card, cell.number);
    Events.CalledNumberWasMarked(card, cell.number);
    // Steps count only after the cooldown and while there is a power-up to charge, so
    // ChargePowerUp needn't look at the cooldown.
    if(leftSteps > 0 && cooldownLeft <= 0 && powerups.Count() > 0) --leftSteps;
    // An instant bingo takes the place of the cell's profit.
    if(cell.HasInstantBingo()) GoodBingo(card);
    else CellProfited(card, at, cell.powerup.get(), why);
    // The lines above can end the round or lock the card, so both are tested again.
    if(inPlay && !cards[std::size_t(card)].IsLocked()) FollowDaub(card);
}

bool BingoRound::DropMagicBall(int card, GridPosition at)
{
    if(!inPlay || cards[std::size_t(card)].IsLocked()) return false;
    Land(card, at);
    int number = Cell(card, at).number;
    if(Cell(card, at).clickedPosition) return false;
    bool canBeCalled = std::ranges::find(numbersNotYetCalled, number) != numbersNotYetCalled.end();
    // Only a number still to come is queued, and just once. It then becomes one of the next balls,
    // while the player's cards are daubed right away.
    if(canBeCalled && std::ranges::find(magicBalls, number) == magicBalls.end()) magicBalls.push_back(number);
    // The number is daubed on each open card, the target among them. A daub can bring the last
    // bingo, so the loop stops when the round ends.
    for(int i = 0; inPlay && i < int(cards.size()); ++i) {
        auto place = cards[std::size_t(i)].data.Find(number);
        if(!place || cards[std::size_t(i)].IsLocked()) continue;
        Land(i, *place);
        auto& cell = Cell(i, *place);
        if(cell.clickedPosition) continue;
        // Must precede Daub, which would otherwise treat the number as uncalled.
        cell.numberWasCalled = cell.hasMagicBall = true;
        Daub(i, *place, Why::MagicBall);
    }
    return true;
}

// ---- Power-ups

float BingoRound::PowerUpCooldown() const { return cooldownLeft > 0 ? cooldownLeft / cooldown : 0; }

void BingoRound::ChargePowerUp(float seconds)
{
    cooldownLeft -= seconds;
    // The charge follows the share of steps done, rising by at most 1 per second. With 1 of 4
    // steps left the target is 0.75, so from 0.5 a frame of 0.1 seconds brings it to 0.6. It
    // reaches 1 only when no steps are left.
    charge = std::min(1 - float(leftSteps) / float(countSteps), charge + seconds);
    if(charge < 1 || currentPowerUp != PowerUpType::Undefined || powerups.Count() == 0) return;
    currentPowerUp = powerups.GetRandomPowerUp();
    Events.PowerUpIsReady();
}

void BingoRound::AddPowerUps(const std::map<PowerUpType, int>& owned) { powerups.UpdateData(owned); }

bool BingoRound::UsePowerUp()
{
    if(!inPlay || currentPowerUp == PowerUpType::Undefined) return false;
    auto type = currentPowerUp;
    // If no cell could be taken, the power-up stays ready and isn't used up.
    if(!ApplyPowerUp(GetPowerUp(type))) return false;
    powerups.Remove(type);
    ++usedPowerups[type];
    currentPowerUp = PowerUpType::Undefined;
    leftSteps = countSteps;
    charge = 0;
    cooldownLeft = powerups.Count() > 0 ? cooldown : 0; // without a cooldown for power-ups that are bought after the last one
    Events.PowerUpWasUsed(type);
    return true;
}

// The round's own gifts are on their cells at once; the player's power-ups fly there.
bool BingoRound::ApplyPowerUp(const std::shared_ptr<PowerUpData>& powerUp)
{
    if(powerUp->countCellsInCard == 0) {
        MultiplierUsed(powerUp->powerUpType);
        return true;
    }
    std::vector<std::pair<int, GridPosition>> taken;
    // An aimed power-up takes just the chosen cell, whatever its cell count, and the aim is spent.
    if(aim && !powerUp->IsInitialPowerUp) {
        taken.push_back(*std::exchange(aim, {}));
        PowerUpsHelper::TakeCell(Cell(taken.front().first, taken.front().second), powerUp);
    } else for(int i = 0; i < int(cards.size()); ++i)
        if(!cards[std::size_t(i)].IsLocked())
            for(auto at : PowerUpsHelper::TakeCells(cards[std::size_t(i)].data, powerUp)) taken.push_back({i, at});
    // All cells are chosen before the first takes effect, because a daub can lock a card or end
    // the round.
    bool isDaub = powerUp->powerUpProfitType == PowerUpProfitType::Daub;
    for(auto [card, at] : taken) {
        if(!powerUp->IsInitialPowerUp) {
            flights.push_back({card, at, powerUp, FlySeconds});
            PowerUpFlies(card, at, *powerUp);
        } else if(isDaub) DaubByPowerUp(card, at, Why::Gift);
        else CellChanged(card, at);
    }
    // False tells UsePowerUp that nothing was placed.
    return !taken.empty();
}

void BingoRound::UpdateFlights(float seconds)
{
    for(auto& flight : flights) flight.left -= seconds;
    // Looking at the front is enough: flights are added at the back with the same duration, so
    // they are due in order.
    while(inPlay && !flights.empty() && flights.front().left <= 0) // a failure here doesn't end the round
        try { Land(flights.front().card, flights.front().at); }
        catch(...) { Analytic::ReportError(LandingError(), "Exception during OnPowerUpFlyAnimationCompleted"); }
}

// Two power-ups can fly to one cell: coins, and then a daub that replaces them.
void BingoRound::Land(int card, GridPosition at)
{
    auto isThere = [&](auto& flight) { return flight.card == card && flight.at == at; };
    for(auto found = std::ranges::find_if(flights, isThere); found != flights.end(); found = std::ranges::find_if(flights, isThere)) {
        auto powerUp = found->powerUp;
        // The flight is removed before its effect, so an effect that throws isn't tried again in
        // each frame. The search then starts anew, since erasing invalidates the iterator.
        flights.erase(found);
        if(powerUp->powerUpProfitType == PowerUpProfitType::Daub) DaubByPowerUp(card, at, Why::PowerUp);
        else PowerUpLanded(card, at);
    }
}

void BingoRound::DaubByPowerUp(int card, GridPosition at, Why why)
{
    auto& cell = Cell(card, at);
    // The number counts as called even if its ball is still to come, so that later call won't
    // follow up the daub again. Unlike Daub, this path takes no step off the charge of the next
    // power-up.
    cell.numberWasCalled = cell.clickedPosition = cell.isFilled = true;
    CellDaubed(card, at, why);
    if(why != Why::Gift) Events.CellDaubedByPowerup(card, cell.number);
    if(why != Why::Gift && cell.powerup2) CellProfited(card, at, cell.powerup2.get(), why);
    if(!cards[std::size_t(card)].IsLocked()) FollowDaub(card);
}

// ---- Bingos

std::optional<BingoLine> BingoRound::FindLine(const CardData& card) const
{
    // Gives the first matching line in the order of the setup. A bingo made by an instant cell
    // alone has no line, so the result can be empty although HasBingo is true.
    auto found = std::ranges::find_if(combinations, [&](auto& line) { return card.CheckBingoCombination(line.GridPositions); });
    return found == combinations.end() ? std::nullopt : std::optional(*found);
}

bool BingoRound::HasBingo(const CardData& card, bool isBot) const
{
    if(std::ranges::any_of(combinations, [&](auto& line) { return card.CheckBingoCombination(line.GridPositions); })) return true;
    for(int x = 0; x < CardData::Side; ++x)
        for(int y = 0; y < CardData::Side; ++y) {
            auto& cell = card.At({x, y});
            // For a bot, the call of an instant cell's number is enough; the player must have
            // daubed it as well.
            if(cell.HasInstantBingo() && cell.numberWasCalled && (cell.clickedPosition || isBot)) return true;
        }
    return false;
}

void BingoRound::GoodBingo(int card)
{
    if(!inPlay || cards[std::size_t(card)].IsLocked()) return;
    // With 6 bingos in all and 4 left, this one is third. If extra time has raised those left to
    // 8, the result would be -1 and becomes 1.
    int place = std::max(1, countAllBingo + 1 - countLeftBingo); // extra time adds bingos, so the difference can be negative
    userPlacesNumbers.push_back(place);
    // Set before AddToTop and CheckUserCardsStates, which both look at isBingo to see which cards
    // are still open.
    cards[std::size_t(card)].isBingo = EndsCard(card);
    cards[std::size_t(card)].place = place;
    Events.CardBingo(card, place);
    AddToTop(localUser);
    CheckUserCardsStates();
}

void BingoRound::AddToTop(const std::shared_ptr<UserData>& user)
{
    if(countLeftBingo <= 0) return;
    --countLeftBingo;
    topUsers.push_back(user);
    BingoTaken(*user, int(topUsers.size()));
    if(countLeftBingo > 0 || !inPlay) return;
    // With the last bingo gone the balls stop, but the round stays in play, so the player can
    // still act until offerWait runs out in Update.
    PausedBingoBalls = true;
    if(extension->IsActive()) return;
    // A completed card that the player hasn't claimed yet selects a delay of its own.
    bool canClaim = std::ranges::any_of(cards, [&](auto& card) { return !card.isBingo && HasBingo(card.data, false); });
    offerWait = canClaim ? game.DelayForUnclaimedBingo : game.DelayBeforeRoundEndPopup;
}

int BingoRound::CardsWithoutBingo() const { return int(std::ranges::count(cards, false, &Card::isBingo)); }
void BingoRound::CheckUserCardsStates() { if(CardsWithoutBingo() == 0) EndUnlessTaken(false); }

// ---- The end

void BingoRound::OfferExtraTime()
{
    // Cleared first, or Update would come here again in the next frame.
    offerWait.reset();
    if(CardsWithoutBingo() == 0 || numbersNotYetCalled.empty()) return Finish(true);
    // Unless the extension takes over, the round stays paused here until StartExtraTime or Finish
    // is called.
    if(!extension->TryHandleRoundOver()) ExtraTimePossible();
}

void BingoRound::StartExtraTime()
{
    if(!inPlay) return;
    extraBallsLeft = game.ExtraTimeBalls;
    // From now on the player competes alone, with one more bingo for each of his open cards.
    // Passes still under way end at their next step, as StepBots finds nobody left.
    others.clear();
    countLeftBingo += CardsWithoutBingo();
    PausedBingoBalls = false;
}

void BingoRound::EndUnlessTaken(bool showRoundOver)
{
    // Paused before the extension is asked, so that it can resume the balls itself if it takes
    // over.
    PausedBingoBalls = true;
    if(!extension->TryHandleOverlayFinished()) Finish(showRoundOver);
}

void BingoRound::Finish(bool showRoundOver)
{
    if(inPlay) LetAllArrive(); // this may bring the last bingo, which ends the round
    // If LetAllArrive has already ended the round through a nested call, this one stops here, so
    // Finished is reported once.
    if(!std::exchange(inPlay, false)) return;
    PausedBingoBalls = true;
    Finished(showRoundOver);
}

}
