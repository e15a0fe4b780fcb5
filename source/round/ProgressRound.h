#pragma once
#include "round/BingoRound.h"
#include "round/ProgressData.h"

namespace bingo {

// Deals cards with progress data.
class ProgressCardProvider : public BasicCardProvider {
public:
    using MakeData = std::function<std::shared_ptr<IProgressData>()>;
    ProgressCardProvider(bool hasFreeCentre, MakeData makeData) : BasicCardProvider(hasFreeCentre), makeData(std::move(makeData)) {}
    CardData GetUserCard() override;

private:
    MakeData makeData;
};

// The rules of the rooms where cards collect things. Only called numbers can be daubed. The thing that a daub wins flies to
// its track. When enough tracks are full, the card has its bingo, and nobody has to claim it.
class ProgressRound : public BingoRound {
public:
    static constexpr float LootSeconds = 1.1f; // from the cell to its track

    ProgressRound(const Setup& setup, ICardProvider& cardProvider, IBallsSequenceProvider& ballsProvider,
        const std::map<PowerUpType, int>& othersPowerups);
    void Tap(int card, GridPosition at) override { TapCalled(card, at); }
    bool HasInstantBingos() const override { return false; }

    IProgressData& Progress(int card) const { return *Cards()[std::size_t(card)].data.Progress; }
    const std::vector<int>& Arrived(int card) const { return arrived[std::size_t(card)]; } // steps of each track

    Event<int, GridPosition, IProgressData::Step> LootCreated, LootFlies; // in that cell; from that cell to its track
    Event<int, IProgressData::Step> LootArrived;

protected:
    void FollowDaub(int card) override;
    bool PlayNumber(const std::shared_ptr<UserData>& other, CardData& card, int number) override;
    void OnUpdate(float seconds) override;
    void LetAllArrive() override;
    const char* LandingError() const override { return "g_p_error_power_up_fly_animation_completed"; }

    virtual void OnDaubed(int card, GridPosition at, std::optional<IProgressData::Step> won);
    void Collect(int card, GridPosition at, IProgressData::Step won); // lets it fly to its track

private:
    struct Loot { int card; IProgressData::Step won; float left; };
    struct Helped { PowerupsGameCollection powerUps; int leftSteps; };

    void ChargeOther(UserData& other);
    void ArriveFirst();

    std::vector<std::vector<int>> arrived;
    std::vector<std::set<int>> counted; // numbers whose daub has been counted
    std::vector<Loot> flying;
    std::map<PowerUpType, int> othersPowerups;
    std::map<const UserData*, Helped> helped;
    int countSteps;
};

}
