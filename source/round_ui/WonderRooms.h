#pragma once
#include "round/WalkerRound.h"
#include "round_ui/GameController.h"

namespace bingo {

class ExoticGame;
class HowToPlayExoticBingoPopupController;

// A room with its own rules. They are explained on the player's first visit. Later, he is asked to
// watch an advertisement before some of the rounds.
class CustomLogicGameController : public GameController {
public:
    Held<BingoRound> CreateDemonstration(); // a round with one card, in which only the card's own numbers are called

protected:
    void OnFirstFrame() override;
    Task<bool> ShowStartRoundPopup() override;
    Held<BingoRound> CreateRound(const BingoRound::Setup& setup) final;
    PatternsMode ModeOf(PatternsMode) const override { return PatternsMode::Exotic; }
    bool SeatsAllKnownPlayers() const override { return false; }
    Held<RoundStatistic> CreateStatistic() override { return {}; } // the statistics only count rounds with the usual rules
    void CreateCombinationsView(const std::vector<BingoLine>&) override;
    std::optional<ScenarioLocation> GetOfferLocation(bool wasLevelUp) const override;
    virtual Held<BingoRound> CreateOwnRound(const BingoRound::Setup& setup, const ExoticGame& room) = 0;
    virtual int ShownAs(const CardData& card, GridPosition at) const = 0; // the order of the calls in a demonstration

private:
    Ref<HowToPlayExoticBingoPopupController> ShowHowToPlay();
    void OnRulesAsked() { ShowHowToPlay(); }

    std::string rules; // the text that explains them
    bool notFirstTime = false;
    BOOST_DESCRIBE_CLASS(CustomLogicGameController, (GameController), (), (), (rules))
};

// A room where cards collect things.
class ProgressGameController : public CustomLogicGameController {
public:
    bool TeachesCardPowers() const override { return false; }

protected:
    void OnFirstFrame() override;
    Held<BingoRound> CreateOwnRound(const BingoRound::Setup& setup, const ExoticGame& room) override;
    virtual std::shared_ptr<IProgressData> CreateProgressData(const ExoticGame& room) const = 0;
    int ShownAs(const CardData& card, GridPosition at) const override;
    void CountBingo(int card) override; // for the room's festival, by the track that brought the bingo
    Task<> ShowBonus(Ref<AfterRound> after) override;

    int stepsForProgress = 2, progressCountForBingo = 2;

private:
    std::vector<int> bingosByTrack; // of this round
    BOOST_DESCRIBE_CLASS(ProgressGameController, (CustomLogicGameController), (), (stepsForProgress, progressCountForBingo), ())
};

class UpgradeGameController : public ProgressGameController {
protected:
    std::shared_ptr<IProgressData> CreateProgressData(const ExoticGame& room) const override;
    BOOST_DESCRIBE_CLASS(UpgradeGameController, (ProgressGameController), (), (), ())
};

class TwoColumnsGameController : public ProgressGameController {
protected:
    std::shared_ptr<IProgressData> CreateProgressData(const ExoticGame&) const override
    {
        return std::make_shared<TwoColumnsData>(stepsForProgress, progressCountForBingo);
    }
    int ShownAs(const CardData&, GridPosition at) const override { return CardData::Side - at.y <= stepsForProgress ? at.x : CardData::Side; }
    BOOST_DESCRIBE_CLASS(TwoColumnsGameController, (ProgressGameController), (), (), ())
};

class CityFlightGameController : public ProgressGameController {
protected:
    std::shared_ptr<IProgressData> CreateProgressData(const ExoticGame&) const override { return std::make_shared<CityFlightData>(); }
    // Turbines first.
    int ShownAs(const CardData& card, GridPosition at) const override { return -ProgressGameController::ShownAs(card, at); }
    BOOST_DESCRIBE_CLASS(CityFlightGameController, (ProgressGameController), (), (), ())
};

// A room with a walker on each card.
class AIGameController : public UpgradeGameController {
protected:
    Held<BingoRound> CreateOwnRound(const BingoRound::Setup& setup, const ExoticGame& room) override;
    // From the centre outwards.
    int ShownAs(const CardData&, GridPosition at) const override { return std::abs(at.x - 2) + std::abs(at.y - 2); }

private:
    Walker::Figure figure;
    BOOST_DESCRIBE_CLASS(AIGameController, (UpgradeGameController), (), (), (figure))
};

class MultiBingoGameController : public CustomLogicGameController {
protected:
    Held<BingoRound> CreateOwnRound(const BingoRound::Setup& setup, const ExoticGame& room) override;
    // Line by line.
    int ShownAs(const CardData&, GridPosition at) const override
    {
        return at.y == 2 ? 0 : at.x == 2 ? 1 : at.x == at.y ? 2 : at.x + at.y == 4 ? 3 : 4;
    }
    BOOST_DESCRIBE_CLASS(MultiBingoGameController, (CustomLogicGameController), (), (), ())
};

}
