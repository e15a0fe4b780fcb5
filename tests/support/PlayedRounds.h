/*
 * Simulates rounds without any screen and checks them from two sides. Play sets up a ClassicRound
 * and its RoundRewards, lets a Witness listen to the events, and alternates time steps with the
 * player's actions in Use until the round is over. The Witness checks the order of events and
 * passes profits on to the rewards; CheckRewards then compares what is shown with what is paid.
 * The configuration, the player and the card and ball providers are shared by successive calls of
 * Play.
 */
#pragma once
#include "core/BingoConfig.h"
#include "core/TagConfigProvider.h"
#include "engine/Random.h"
#include "model/GameFlow.h"
#include "model/IPlayer.h"
#include "model/PuzzlesUtility.h"
#include "round/ClassicRound.h"
#include "round/RoundRewards.h"

namespace bingo {

// Plays whole rounds with the shipped configuration, well or carelessly, and checks that everything adds up. A check that fails
// throws.
class PlayedRounds : public Object {
public:
    PlayedRounds()
    {
        config->Initialize(LocalTagConfigProvider(ReadShippedTagConfig()));
        game->Name = "pond";
        // Nine cells of the five by five card: both diagonals, which share the centre. The mask
        // reads the same in either bit order.
        game->SpecialPattern.Mask = 0b10001'01010'00100'01010'10001;
        game->RoomConfig = std::make_shared<BingoRoomConfig>(config->RoomsConfig.GetConfigByIndex(XPMode::Classic, 0));
    }

    void Play(int cards, int others, bool isCareless, bool isSpecial)
    {
        auto& room = *game->BingoRoomConfig();
        auto& power = config->CardsConfig.GetCardConfig(CardType::Super);
        BingoRound::Setup setup{.game = config->BingoGameConfig, .room = room, .cards = cards, .freeCells = power.FreeCells,
            .powerups = {{PowerUpType::WildCell, 3}, {PowerUpType::InstantBingo, 2}, {PowerUpType::MoneyCell, 2},
            {PowerUpType::ChestCell, 2}, {PowerUpType::DoubleMoney, 1}}, .others = {}, .player = std::make_shared<UserData>()};
        setup.player->IsPlayer = true;
        if(isSpecial) setup.lines = {{"cross", {}}};
        // The special pattern is also given to the round as a line, cell by cell, so that the
        // round and the rewards work from the same shape.
        if(isSpecial) for(auto [column, row] : game->SpecialPattern.GetValue()) setup.lines.front().GridPositions.push_back({column, row});
        while(others-- > 0) setup.others.push_back(std::make_shared<UserData>());
        auto round = New<ClassicRound>(setup, *cardProvider, *balls);
        RoundRewards rewards(player, *config, room, power, rooms);
        // Has to listen before Begin, or it could miss the first events and its counts would be
        // wrong.
        auto witness = New<Witness>(*round, rewards);
        round->Begin();
        for(int steps = 0; round->InPlay(); ++steps) {
            // 4000 steps of 0.25 seconds allow a round 1000 seconds of its own time.
            Check(steps < 4000, "it hangs");
            round->Update(0.25f);
            Use(*round, isCareless);
        }
        // Gives a finished round ten more seconds, so that a second Finished event would show up
        // in the next check.
        round->Update(10);
        Check(witness->finished == 1, "it ends once");
        Check(witness->won.size() == round->UserPlacesNumbers().size(), "every bingo has a place");
        CheckRewards(*round, rewards, isSpecial);
    }

private:
    static void Check(bool isRight, const char* what) { if(!isRight) throw std::logic_error(what); }

    // Keeps its own record of the round. It refers to the round and the rewards without owning
    // them, so it must not be used after they are gone.
    struct Witness : Object {
        Witness(BingoRound& round, RoundRewards& rewards) : rewards(rewards), round(round)
        {
            round.BallCalled.Add(this, &Witness::OnBall);
            round.CellProfited.Add(this, &Witness::OnProfited);
            round.BingoTaken.Add(this, &Witness::OnTaken);
            round.MultiplierUsed.Add(this, &Witness::OnMultiplierUsed);
            round.ExtraTimePossible.Add(this, &Witness::OnExtraTime);
            round.Finished.Add(this, &Witness::OnFinished);
            round.Events.CardBingo.Add(this, &Witness::OnCardBingo);
        }
        // Inserting into the set fails for a number that is already there, and that failure is the
        // check. The cells and the winning cards below work alike.
        void OnBall(const BallData& ball) { Check(called.insert(ball.Number).second, "a number is called once"); }
        void OnProfited(int card, GridPosition at, const PowerUpData* powerUp, BingoRound::Why why)
        {
            Check(paid.insert({card, at.x, at.y}).second, "a cell pays once");
            rewards.AddCellProfit(powerUp, why == BingoRound::Why::PowerUp);
        }
        void OnMultiplierUsed(PowerUpType) { ++rewards.CoinsMultiplier; }
        // Counts the places as they are taken, whoever takes them: the first must be 1, the next
        // 2.
        void OnTaken(const UserData&, int place) { Check(place == ++places, "places follow each other"); }
        void OnCardBingo(int card, int place)
        {
            Check(won.insert(card).second, "a card wins once");
            // Outside extra time this relies on CardBingo being raised before BingoTaken: with two
            // places taken the card must get 3, while places is still 2. In extra time any place
            // from 1 to 3 would do.
            Check(round.IsExtraTime() ? place >= 1 && place <= places + 1 : place == places + 1, "a bingo gets the next place");
        }
        // Chance decides between going on and ending here, so that many rounds cover both ways.
        void OnExtraTime() { engine::random.Range(0, 1) ? round.StartExtraTime() : round.Finish(false); }
        void OnFinished(bool) { ++finished; }

        RoundRewards& rewards;
        BingoRound& round;
        std::set<int> called, won;
        std::set<std::array<int, 3>> paid;
        int places = 0, finished = 0;
    };

    // Daubs called numbers and claims bingos. A careless player overlooks half of them, and claims false ones.
    static void Use(BingoRound& round, bool isCareless)
    {
        for(int card = 0; card < int(round.Cards().size()); ++card) {
            auto& data = round.Cards()[std::size_t(card)].data;
            // The careless player decides anew at each step, so an overlooked number is usually
            // found soon: after three steps about one in eight is still open.
            for(int x = 0; x < CardData::Side; ++x)
                for(int y = 0; y < CardData::Side; ++y)
                    if(auto& cell = data.At({x, y}); cell.numberWasCalled && !cell.clickedPosition && !(isCareless && engine::random.Range(0, 1)))
                        round.Tap(card, {x, y});
            // Now and then he taps a cell whether its number was called or not; the round has to
            // cope with that.
            if(isCareless && engine::random.Range(0, 99) == 0) round.Tap(card, {engine::random.Range(0, 4), engine::random.Range(0, 4)});
            if(round.HasBingo(data, false) || (isCareless && engine::random.Range(0, 199) == 0)) round.Claim(card);
        }
        // Runs at each step while the count stands at twelve, so it may happen more than once in a
        // round.
        if(!isCareless && round.CalledBallsCount() == 12) round.DropMagicBall(0, {engine::random.Range(0, 4), engine::random.Range(0, 4)});
        round.UsePowerUp();
    }

    // The player gets what he is shown.
    void CheckRewards(const BingoRound& round, RoundRewards& rewards, bool isSpecial)
    {
        // Has to come first: the comparisons below read what this generates.
        rewards.GenerateRoundRewards({game, int(round.Cards().size()), round.UserPlacesNumbers(),
            isSpecial ? PatternsMode::Special : PatternsMode::Standard, CardType::Super});
        // A type that isn't shown reads as 0 here, so it passes only if none of it was won.
        std::map<EntityType, int> shown;
        for(auto& entry : rewards.WinPopupRewards()) for(auto& reward : entry.Rewards) shown[reward.Type] += reward.Count;
        Check(shown[EntityType::money] == rewards.Resources().Coins, "all coins are shown");
        Check(shown[EntityType::bingo] == rewards.Resources().Bingos, "all chips are shown");
        Check(shown[EntityType::powerup] == rewards.Resources().Powerups, "all power-ups are shown");
        Check(shown[EntityType::xp] == rewards.Xp(), "all experience is shown");
        Check(shown[EntityType::partPuzzle] == rewards.NewPuzzleParts(), "all pieces are shown");
        // The player lives on between rounds, so the last round's payment must be cleared before
        // this one is compared.
        player.received = {};
        rewards.AddRewardsToPlayer(game->Name);
        Check(player.received == rewards.Resources(), "all is paid");
    }

    // A player whose level and balances never change, so that one round doesn't alter them for the
    // next. Puzzle pieces and special patterns do add up from round to round.
    struct PlainPlayer : IPlayer {
        RewardItems received;
        int pieces = 0, patterns = 0;
        int Level() const override { return 1; }
        XPMode ExperienceMode() const override { return XPMode::Classic; }
        bool AddXp(std::int64_t) override { return false; }
        std::int64_t Bingo() const override { return 100; }
        int PowerupsCount() const override { return 10; }
        // These three record nothing. Rewards paid through them instead of AddReward would be
        // missing from received, and the final check would fail.
        void AddBingos(std::int64_t, const std::string&, bool) override {}
        void AddCoins(std::int64_t, const std::string&, bool) override {}
        void AddPowerups(int, PowerUpType, const std::string&, bool) override {}
        void AddReward(const RewardItems& reward, bool, const std::string&) override { received.Add(reward); }
        void AddSpecialPattern(const std::string&, int count) override { patterns += count; }
        int GetSpecialPatterns(const std::string&) const override { return patterns; }
        void AddPartPuzzle(int mask, const std::string&) override
        {
            // Pieces are bits, and a full set starts again from none. If a set had four, 0b0111
            // with 0b1000 would make 0b1111, which is stored as 0.
            pieces = (pieces | mask) == (1 << PuzzlesUtility::FullCollectionPuzzlesCount) - 1 ? 0 : pieces | mask;
        }
        int GetPuzzlesCount(const std::string&) const override { return std::popcount(unsigned(pieces)); }
        bool HasCompletePuzzle(const std::string&, int more) const override
        {
            return std::popcount(unsigned(pieces | more)) == PuzzlesUtility::FullCollectionPuzzlesCount;
        }
        int GetRandomMissingPuzzlePart(const std::string&, int more) const override
        {
            // Not random: takes the lowest piece that is neither owned nor in more, and returns
            // its bit, not its index. With 0b0101 taken the result is 0b0010; -1 means that
            // nothing is missing.
            for(int piece = 0; piece < PuzzlesUtility::FullCollectionPuzzlesCount; ++piece) if(!((pieces | more) >> piece & 1)) return 1 << piece;
            return -1;
        }
    };

    Held<BingoConfig> config = New<BingoConfig>();
    Held<Game> game = New<Game>();
    GameFlow rooms{{}, {}};
    PlainPlayer player;
    Held<BasicCardProvider> cardProvider = New<BasicCardProvider>();
    Held<BasicBallsSequenceProvider> balls = New<BasicBallsSequenceProvider>();
};

}
