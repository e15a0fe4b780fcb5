#include "round/BingoRound.h"
#include "core/BingoGameConfig.h"
#include "core/MathUtility.h"
#include "core/RoomsConfig.h"

namespace bingo {

BingoRound::BingoRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider)
    : TimeTillNextCall(setup.game.WaitToStart), game(setup.game), room(std::make_shared<BingoRoomConfig>(setup.room)), combinations(setup.lines),
      others(setup.others), localUser(setup.player), timeBetweenCalls(setup.timeBetweenCalls), botErrorProbability(setup.botErrorProbability),
      countSteps(setup.countSteps), freeCells(setup.freeCells)
{
    numbersNotYetCalled = ballsProvider.GetSequence();
    for(int i = 0; i < setup.cards; ++i) cards.push_back({cardProvider.GetUserCard()});
    powerups.UpdateData(setup.powerups);
    currentPowerUp = powerups.GetRandomPowerUp();
    leftSteps = countSteps;
    SeatOthers(cardProvider);
}

void BingoRound::SeatOthers(ICardProvider& provider)
{
    int sum = int(cards.size());
    countAllBingo = countLeftBingo = sum + 1;
    if(others.empty()) return;
    for(auto& other : others) {
        int count = MathUtility::GetRandom(room->CardsPerPlayerMin, room->CardsPerPlayerMax);
        for(int i = 0; i < count; ++i) other->Cards.push_back(provider.GetBotCard());
        sum += count;
    }
    auto share = float(MathUtility::GetRandom(room->BingosPerRoomPersentMin, room->BingosPerRoomPersentMax)) / 100;
    countAllBingo = countLeftBingo = std::max(1, int(std::ceil(share * float(sum))));
}

void BingoRound::Begin() { AddBonusCells(); }

void BingoRound::AddBonusCells()
{
    auto add = [&](PowerUpType type, int count) {
        if(count <= 0) return;
        auto powerUp = PowerUpsHelper::GetPowerUp(type, *room);
        powerUp->countCellsInCard = count;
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
    if(!inPlay) return;
    UpdateOthers(seconds);
    for(int i = 0; i < int(cards.size()); ++i) {
        auto& card = cards[std::size_t(i)];
        if(card.lockedFor <= 0 || (card.lockedFor -= seconds) > 0) continue;
        card.lockedFor = 0;
        Events.CardUnblocked(i);
        FollowDaub(i); // what was daubed meanwhile counts now
    }
    if(ending == Ending::NoBingoLeft && (endingWait -= seconds) <= 0) OfferExtraTime();
    if(!inPlay || PausedBingoBalls || (TimeTillNextCall -= seconds) > 0) return;
    TimeTillNextCall = timeBetweenCalls;
    if(numbersNotYetCalled.empty() || (extraBallsLeft && (*extraBallsLeft)-- <= 0)) return Finish(true);
    CallNextNumber();
}

void BingoRound::CallNextNumber()
{
    BallData ball;
    if(!magicBalls.empty()) {
        ball = {magicBalls.front(), true, localUser};
        magicBalls.erase(magicBalls.begin());
        std::erase(numbersNotYetCalled, ball.Number);
    } else {
        ball.Number = numbersNotYetCalled.front();
        numbersNotYetCalled.erase(numbersNotYetCalled.begin());
        if(!others.empty() && calledBallsCount > game.MagicBalls.InitialNonMagicBallsCount && MathUtility::GetRandomBool(game.MagicBalls.MagicBallProbability)) {
            ball.MagicBall = true;
            ball.User = MathUtility::SelectRandomValue(others);
        }
    }
    called[std::size_t(ball.Number)] = true;
    MarkNumberAtUserCards(ball.Number);
    ++calledBallsCount;
    BallCalled(ball);
    Events.NumberWasCalled(ball.Number);
    if(!others.empty()) passes.push_back({ball.Number, 0, MathUtility::GetRandom(1.f, 2.f)});
}

void BingoRound::MarkNumberAtUserCards(int number)
{
    for(int i = 0; i < int(cards.size()); ++i) {
        auto at = cards[std::size_t(i)].data.Find(number);
        if(!at) continue;
        auto& cell = cards[std::size_t(i)].data.At(*at);
        if(std::exchange(cell.numberWasCalled, true) || !cell.clickedPosition) continue;
        FollowDaub(i); // daubed ahead of its call
    }
}

// ---- The others. They look for each number one after the other, and overlook some.

void BingoRound::UpdateOthers(float seconds)
{
    for(std::size_t i = 0; i < passes.size();) {
        passes[i].wait -= seconds;
        bool goesOn = true;
        while(goesOn && passes[i].wait <= 0) goesOn = StepBots(passes[i]);
        if(goesOn) ++i;
        else passes.erase(passes.begin() + std::ptrdiff_t(i));
    }
}

bool BingoRound::StepBots(BotPass& pass)
{
    if(pass.next >= others.size()) return false;
    auto other = others[pass.next++];
    std::erase_if(other->Cards, [&](CardData& card) {
        if(MathUtility::GetRandom(0.f, 1.f) >= botErrorProbability)
            if(auto at = card.Find(pass.number)) card.At(*at).numberWasCalled = card.At(*at).clickedPosition = true;
        if(countLeftBingo <= 0 || !HasBingo(card, true)) return false;
        AddToTop(other);
        return true;
    });
    if(others.empty()) return false; // that was the round's last bingo
    pass.wait += MathUtility::GetRandom(1.8f, 2.2f) / float(others.size());
    return true;
}

// ---- Daubs

void BingoRound::Tap(int card, GridPosition at)
{
    if(!inPlay || cards[std::size_t(card)].IsLocked()) return;
    auto& cell = cards[std::size_t(card)].data.At(at);
    if(!cell.clickedPosition) return Daub(card, at, Why::Tap);
    if(cell.numberWasCalled) return;
    cell.clickedPosition = false;
    CellChanged(card, at);
    Events.NumberWasUnmarked(card, cell.number);
}

void BingoRound::Daub(int card, GridPosition at, Why why)
{
    auto& cell = cards[std::size_t(card)].data.At(at);
    cell.clickedPosition = true;
    CellDaubed(card, at, why);
    if(!cell.numberWasCalled) return Events.NotCalledNumberWasMarked(card, cell.number);
    Events.CalledNumberWasMarked(card, cell.number);
    ChargePowerUp();
    if(cell.HasInstantBingo()) return GoodBingo(card);
    TakeProfit(card, cell, false);
    FollowDaub(card);
}

void BingoRound::TakeProfit(int card, CellData& cell, bool byPowerUp)
{
    auto paid = byPowerUp ? cell.powerup2 : cell.powerup;
    if(byPowerUp && !paid) return;
    CellProfited(card, paid.get());
}

void BingoRound::FollowDaub(int card)
{
    auto& one = cards[std::size_t(card)];
    if(inPlay && !one.IsLocked() && HasBingo(one.data, false)) Events.BingoIsReady(card);
}

bool BingoRound::DropMagicBall(int card, GridPosition at)
{
    if(!inPlay || cards[std::size_t(card)].IsLocked()) return false;
    int number = cards[std::size_t(card)].data.At(at).number;
    if(cards[std::size_t(card)].data.At(at).clickedPosition) return false;
    if(!IsCalled(number) && std::ranges::find(magicBalls, number) == magicBalls.end()) magicBalls.push_back(number);
    for(int i = 0; i < int(cards.size()); ++i) {
        auto& other = cards[std::size_t(i)];
        auto place = other.data.Find(number);
        if(!place || other.IsLocked() || other.data.At(*place).clickedPosition) continue;
        auto& cell = other.data.At(*place);
        cell.numberWasCalled = cell.hasMagicBall = true;
        Daub(i, *place, Why::MagicBall);
    }
    return true;
}

// ---- Power-ups

float BingoRound::PowerUpCharge() const { return 1 - float(leftSteps) / float(std::max(countSteps, 1)); }

void BingoRound::ChargePowerUp()
{
    if(currentPowerUp == PowerUpType::Undefined || leftSteps <= 0) return;
    if(--leftSteps == 0) Events.PowerUpIsReady();
}

bool BingoRound::UsePowerUp()
{
    if(!inPlay || currentPowerUp == PowerUpType::Undefined || leftSteps > 0) return false;
    auto type = currentPowerUp;
    if(!ApplyPowerUp(PowerUpsHelper::GetPowerUp(type, *room))) return false;
    powerups.Remove(type);
    currentPowerUp = powerups.GetRandomPowerUp();
    leftSteps = countSteps;
    Events.PowerUpWasUsed(type);
    return true;
}

bool BingoRound::ApplyPowerUp(const std::shared_ptr<PowerUpData>& powerUp)
{
    if(powerUp->countCellsInCard == 0) {
        MultiplierUsed(powerUp->powerUpType);
        return true;
    }
    std::vector<std::pair<int, GridPosition>> taken;
    for(int i = 0; i < int(cards.size()); ++i)
        if(!cards[std::size_t(i)].IsLocked())
            for(auto at : PowerUpsHelper::TakeCells(cards[std::size_t(i)].data, powerUp)) taken.push_back({i, at});
    for(auto [card, at] : taken) {
        auto& cell = cards[std::size_t(card)].data.At(at);
        if(powerUp->powerUpProfitType != PowerUpProfitType::Daub) {
            CellChanged(card, at);
            continue;
        }
        cell.numberWasCalled = cell.clickedPosition = true;
        CellDaubed(card, at, powerUp->IsInitialPowerUp ? Why::Gift : Why::PowerUp);
        TakeProfit(card, cell, true);
        FollowDaub(card);
    }
    return !taken.empty();
}

// ---- Bingos

std::optional<BingoLine> BingoRound::FindLine(const CardData& card) const
{
    auto found = std::ranges::find_if(combinations, [&](auto& line) { return card.CheckBingoCombination(line.GridPositions); });
    return found == combinations.end() ? std::nullopt : std::optional(*found);
}

bool BingoRound::HasBingo(const CardData& card, bool isBot) const
{
    if(std::ranges::any_of(combinations, [&](auto& line) { return card.CheckBingoCombination(line.GridPositions); })) return true;
    for(int x = 0; x < CardData::Side; ++x)
        for(int y = 0; y < CardData::Side; ++y) {
            auto& cell = card.At({x, y});
            if(cell.HasInstantBingo() && cell.numberWasCalled && (cell.clickedPosition || isBot)) return true;
        }
    return false;
}

void BingoRound::Claim(int card)
{
    auto& one = cards[std::size_t(card)];
    if(!inPlay || one.IsLocked()) return;
    if(HasBingo(one.data, false)) return GoodBingo(card);
    one.lockedFor = BadCallLockTime;
    Events.CardBlocked(card);
}

void BingoRound::GoodBingo(int card)
{
    int place = int(topUsers.size()) + 1;
    userPlacesNumbers.push_back(place);
    cards[std::size_t(card)].isBingo = true;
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
    if(countLeftBingo > 0 || ending != Ending::None) return;
    PausedBingoBalls = true;
    ending = Ending::NoBingoLeft;
    bool canClaim = std::ranges::any_of(cards, [&](auto& card) { return !card.isBingo && HasBingo(card.data, false); });
    endingWait = canClaim ? game.DelayForUnclaimedBingo : game.DelayBeforeRoundEndPopup;
}

int BingoRound::CardsWithoutBingo() const { return int(std::ranges::count(cards, false, &Card::isBingo)); }
void BingoRound::CheckUserCardsStates() { if(CardsWithoutBingo() == 0) Finish(false); }

// ---- The end

void BingoRound::OfferExtraTime()
{
    ending = Ending::ExtraTimeAsked;
    if(CardsWithoutBingo() == 0 || numbersNotYetCalled.empty() || IsExtraTime()) return Finish(true);
    ExtraTimePossible();
}

void BingoRound::StartExtraTime()
{
    if(!inPlay) return;
    extraBallsLeft = game.ExtraTimeBalls;
    others.clear();
    passes.clear();
    ending = Ending::None;
    countLeftBingo += CardsWithoutBingo();
    PausedBingoBalls = false;
}

void BingoRound::Finish(bool showRoundOver)
{
    if(!std::exchange(inPlay, false)) return;
    PausedBingoBalls = true;
    Finished(showRoundOver);
}

}
