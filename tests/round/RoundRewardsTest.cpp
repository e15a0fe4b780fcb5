/*
 * Works out by hand-sized numbers what a round pays for bingos, chests, puzzle pieces and a won
 * pattern, and which level that leads to. The fixture fills in a tiny configuration; Play opens
 * the chests, lets RoundRewards settle the round, copies the total and then pays it out. The
 * player stays the same while each call of Play makes a new RoundRewards, so balances, pieces and
 * pattern wins add up from call to call within one test.
 */
#include "core/BingoConfig.h"
#include "model/GameFlow.h"
#include "round/RoundRewards.h"
#include "tests/model/Profile.h"

using namespace bingo;

struct RoundRewardsTest : Profile {
    RoundRewardsTest()
    {
        auto& game = config.BingoGameConfig;
        // The entry for place n is the n-th one, and places beyond the list take the last: place 9
        // pays once the base amount.
        game.BingoRewardMultipliersCoins = game.BingoRewardMultipliersXp = {3, 2, 1};
        game.BingoRewardMultipliersBingo = {2, 1};
        game.MaxPuzzlesInRound = 2;
        for(auto type : {CardType::Classic, CardType::Super}) game.BalanceConfig.CardTypeBingoChipsBalanceConfigs[type] = {};
        config.RoomsConfig.SpecialPatternCompletionRewards = {{.Keys = 1}};
        room.CoinsRewardPerBingo = 100;
        room.XPRewardPerBingo = 10;
        room.BingoChipsRewardPerBingo = 5;
        // With min equal to max, a draw between them can give one amount only.
        room.CoinsRewardPerChestMin = room.CoinsRewardPerChestMax = 20;
        room.BingoChipsRewardPerChestMin = room.BingoChipsRewardPerChestMax = 2;
        card.CardPriceMultiplier = card.ChestRewards = card.XPMultiplier = 1;
        pond->Name = "pond";
        pond->SpecialPattern.Reward.Coins = 500;
        rooms.SetGames({pond}, 1, {}, 0, {}, config.RoomsConfig);
        player->ReloadGames(rooms);
    }

    // Chests are added before the round is settled, since the total is made from what was
    // collected by then.
    RewardItems Play(std::vector<int> places, int chests = 0, PatternsMode mode = PatternsMode::Standard)
    {
        RoundRewards rewards(*player, config, room, card, rooms);
        PowerUpData chest{PowerUpType::ChestCell};
        while(chests-- > 0) rewards.AddCellProfit(&chest, true);
        rewards.GenerateRoundRewards({pond, 1, std::move(places), mode});
        auto paid = rewards.Resources();
        rewards.AddRewardsToPlayer("pond");
        return paid;
    }

    BingoRoomConfig room;
    CardTypeConfig card;
    GameFlow rooms{{}, {}};
    Held<Game> pond = New<Game>();
};

TEST_F(RoundRewardsTest, BingosPayByTheirPlaceAndTheCardsPower)
{
    // Chips have their own, shorter list: place 2 pays 2 * 100 coins but only 1 * 5 chips.
    EXPECT_EQ(Play({1, 2, 9}), (RewardItems{.Coins = 300 + 200 + 100, .Bingos = 10 + 5 + 5}));
    card.CardPriceMultiplier = 4;
    // The price multiplier raises the chips, 5 * 2 * 4 = 40, and leaves the coins alone.
    EXPECT_EQ(Play({1}), (RewardItems{.Coins = 300, .Bingos = 40}));
    EXPECT_EQ(Play({}), RewardItems());
}

TEST_F(RoundRewardsTest, ChestsHoldWhatThePlayerLacks)
{
    room.CoinsChestRewardProbability = 1e-9f; // only drawn if the player lacks nothing
    auto& balance = config.BingoGameConfig.BalanceConfig;
    // A row holds up to and including its threshold, and -1 stands for the room's own amount, here
    // 2.
    balance.CardTypeBingoChipsBalanceConfigs[CardType::Classic] = {
        {.BalanceThreshold = 10, .RewardPerChestMin = 7, .RewardPerChestMax = 7, .ChestRewardProbability = 1},
        {.BalanceThreshold = 50, .RewardPerChestMin = -1, .RewardPerChestMax = -1, .ChestRewardProbability = 1},
        {.BalanceThreshold = BalanceConfig::NoLimit, .RewardPerChestMin = -1, .RewardPerChestMax = -1}};
    player->SetBingo(10);
    // All three chests go by the balance before the round. If the first 7 chips counted at once,
    // the balance of 17 would fall into the second row.
    EXPECT_EQ(Play({}, 3), RewardItems{.Bingos = 21});
    EXPECT_EQ(Play({}, 1), RewardItems{.Bingos = 2}) << "as the room has it";
    player->SetBingo(51);
    EXPECT_EQ(Play({}, 2), RewardItems{.Coins = 40});
}

TEST_F(RoundRewardsTest, AFewPuzzlePiecesARoundUntilThePuzzleIsComplete)
{
    room.PuzzlePieceChestRewardProbability = 1;
    room.CoinsChestRewardProbability = 1e-9f;
    room.CollectionCompletionRewardCoins = 1500;
    // This is a copy, so the room must be filled in before it is made.
    pond->RoomConfig = std::make_shared<BingoRoomConfig>(room);
    for(int round = 1; round <= 5; ++round) {
        EXPECT_EQ(Play({}, 3).Coins, 20) << "the third chest has no piece";
        EXPECT_EQ(player->GetPuzzlesCount("pond"), 2 * round);
    }
    // Ten pieces are there, and two more complete the puzzle.
    EXPECT_EQ(Play({}, 3).Coins, 1500 + 20);
    EXPECT_EQ(Play({}, 1).Coins, 20);
}

TEST_F(RoundRewardsTest, APatternWonOftenEnoughPaysOnce)
{
    EXPECT_EQ(Play({9, 9}, 0, PatternsMode::Special).Coins, 200);
    // The wins of both rounds count together: this is the third.
    EXPECT_EQ(Play({9}, 0, PatternsMode::Special), (RewardItems{.Coins = 100 + 500, .Bingos = 5, .Keys = 1}));
    EXPECT_EQ(Play({9}, 0, PatternsMode::Special).Coins, 100);
}

TEST_F(RoundRewardsTest, DoubleExperienceReachesALevelThatPays)
{
    config.LevelsConfig.Initialize(Tags(R"({"vip_levels_config": [{"XPRequiredToCompleteLevel": 1}], "levels_config": [{"Level": 1, "XPRequiredToCompleteLevel": 40},
        {"Level": 2, "XPRequiredToCompleteLevel": 100, "LevelUpRewardCoins": 70, "LevelUpRewardBingoChips": 3}]})"));
    RoundRewards rewards(*player, config, room, card, rooms);
    rewards.X2Xp = true;
    // Place 1 brings 3 * 10 experience, short of the 40 needed; doubled, it is 60.
    rewards.GenerateRoundRewards({pond, 1, {1}, PatternsMode::Standard});
    rewards.AddRewardsToPlayer("pond");
    EXPECT_EQ(player->Level(), 2);
    EXPECT_EQ(player->Coins(), 500 + 300 + 70);
    EXPECT_EQ(player->Bingo(), 100 + 10 + 3);
}

// A multiplier applies to later rewards. The bonus of a card power is based on the amounts before any multiplier.
TEST_F(RoundRewardsTest, MultipliersAndBetterCardsAddUp)
{
    room.XPRewardPerGoodDaub = 10;
    room.CoinsChestRewardProbability = 1;
    card.ChestRewards = 1.5f;
    card.XPMultiplier = 2;
    RoundRewards rewards(*player, config, room, card, rooms);
    PowerUpData coins{PowerUpType::MoneyCell, PowerUpProfitType::Reward, Reward{50, EntityType::money}}, chest{PowerUpType::ChestCell};
    EXPECT_EQ(rewards.AddCellProfit(&coins, false).coins, 50);
    EXPECT_EQ(rewards.CoinsForBingo(1), 300);
    rewards.CoinsMultiplier = 3;
    rewards.XpMultiplier = 2;
    EXPECT_EQ(rewards.CoinsForBingo(1), 900) << "a bingo is paid at the end";
    // With true as its second argument, a cell brings its coins but no experience.
    EXPECT_EQ(rewards.AddCellProfit(&coins, true).coins, 150);
    EXPECT_EQ(rewards.AddCellProfit(&chest, false).xp, 20);
    rewards.GenerateRoundRewards({pond, 1, {1}, PatternsMode::Standard, CardType::Super});
    EXPECT_EQ(rewards.Resources().Coins, 50 + 150 + 3 * 300 + 3 * 20 + 10) << "half a chest more, not multiplied";
    // The last bracket is the card's bonus, (2 - 1) times the plain amounts of two daubs and a
    // bingo.
    EXPECT_EQ(rewards.Xp(), 10 + 20 + 2 * 30 + (10 + 10 + 30)) << "as much again of what was learned";
    EXPECT_EQ(rewards.WinPopupRewards().front().Source, RewardSource::CardType);
}
