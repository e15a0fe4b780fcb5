#pragma once
#include "core/PowerUpType.h"
#include "engine/Object.h"
#include "model/Reward.h"

namespace bingo {

using namespace engine;

enum class PowerUpProfitType { Undefined, Reward, Bingo, Daub, Multiplier };

// What a power-up does, and on how many cells of each card. Every use gets its own copy.
struct PowerUpData {
    PowerUpType powerUpType = PowerUpType::MoneyCell;
    PowerUpProfitType powerUpProfitType = PowerUpProfitType::Undefined;
    std::optional<Reward> reward{};
    int countCellsInCard = 0;
    bool IsInitialPowerUp = false; // the round itself has placed it
};

struct GridPosition {
    int x = 0, y = 0; // column from the left, row from the top
    bool operator==(const GridPosition&) const = default;
};

struct CellData {
    int number = 0; // 0: the free centre
    bool numberWasCalled = false, clickedPosition = false, hasMagicBall = false, isFilled = false; // by a power-up
    std::shared_ptr<const PowerUpData> powerup, powerup2; // powerup2: a reward that a daubing power-up has replaced

    bool HasInstantBingo() const { return powerup && powerup->powerUpProfitType == PowerUpProfitType::Bingo; }
    bool Counts() const { return numberWasCalled && clickedPosition; }
};

class IProgressData;

// One card of 75-ball bingo: column c has five of the numbers 15c + 1 to 15c + 15.
class CardData {
public:
    static constexpr int Side = 5, NumbersInColumn = 15, Numbers = Side * NumbersInColumn;

    CellData& At(GridPosition at) { return cells[std::size_t(at.x * Side + at.y)]; }
    const CellData& At(GridPosition at) const { return const_cast<CardData*>(this)->At(at); }

    static int GetColumnByNumber(int number) { return (number - 1) / NumbersInColumn; }
    std::optional<GridPosition> Find(int number) const;
    bool CheckBingoCombination(std::span<const GridPosition> combination) const; // all of them called and daubed
    std::vector<int> GetNumbers() const;

    std::shared_ptr<IProgressData> Progress; // only in rooms where cards collect things

private:
    std::array<CellData, Side * Side> cells;
};

struct BingoLine {
    std::string Name;
    std::vector<GridPosition> GridPositions;
    static const std::vector<BingoLine>& GetClassicLines(); // rows, columns, diagonals and the four corners
};

// The player or one of his opponents in the room.
struct UserData {
    std::string Name, Country, AvatarUrl, FrameUrl;
    bool HasDefaultAvatar = true, IsPlayer = false;
    std::vector<CardData> Cards; // of an opponent; the player's cards are in BingoRound
};

// A called ball, as it is shown and spoken.
struct BallData {
    int Number = 0;
    bool MagicBall = false;
    std::shared_ptr<const UserData> User; // who threw the magic ball

    std::string Name() const { return std::string(1, "bingo"[CardData::GetColumnByNumber(Number)]); }
};

// Deals the cards. Tutorials, and rooms with other rules, have their own.
class ICardProvider : public Object {
public:
    virtual CardData GetUserCard() = 0;
    virtual CardData GetBotCard() { return GetUserCard(); }
};

class BasicCardProvider : public ICardProvider {
public:
    explicit BasicCardProvider(bool hasFreeCentre = true) : hasFreeCentre(hasFreeCentre) {}
    CardData GetUserCard() override;

private:
    bool hasFreeCentre;
};

class IBallsSequenceProvider : public Object {
public:
    virtual std::vector<int> GetSequence() = 0; // in the order of the calls
};

class BasicBallsSequenceProvider : public IBallsSequenceProvider {
public:
    std::vector<int> GetSequence() override { return ShuffleNumbers(CardData::Numbers); }
    static std::vector<int> ShuffleNumbers(int max);
};

}
