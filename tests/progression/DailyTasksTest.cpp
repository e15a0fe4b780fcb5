#include "progression/DailyTasksManager.h"
#include "model/GameFlow.h"
#include "model/RewardUtility.h"
#include "round/ClassicRound.h"
#include "round/ProgressRound.h"
#include "round_ui/GameController.h"
#include "tests/progression/ShippedGame.h"

using namespace bingo;

struct DailyTasksTest : ShippedGame {
    DailyTasksTest()
    {
        tasks = managers->Add<DailyTasksManager>();
        tasks->EnsureTasksStarted();
    }
    BingoRound::Setup Table() const
    {
        return {.game = config->BingoGameConfig, .room = config->RoomsConfig.GetConfigByIndex(XPMode::Classic, 0), .powerups = {}, .others = {},
            .player = std::make_shared<UserData>()};
    }
    void PlayRound(const std::string& room)
    {
        auto cards = New<BasicCardProvider>();
        auto balls = New<BasicBallsSequenceProvider>();
        auto round = New<ClassicRound>(Table(), *cards, *balls);
        auto game = New<Game>();
        game->Name = room;
        GameController::RoundBegins(*round, *game);
        round->Begin();
        round->Finish(false);
        for(int i = 0; i < 100 && round->InPlay(); ++i) round->Update(0.25f);
    }

    Ref<DailyTasksManager> tasks;
};

TEST_F(DailyTasksTest, PayOnceAndWhereTheyCount)
{
    player->SetDailyTasks({player->DailyTasks()->DailyTasksSequence, {{"PlayXRounds", "pond", 0, 1, "", false, false}, {"PlayXRounds", "", 0, 3, "", false, false}}});
    PlayRound("meadow");
    EXPECT_EQ(tasks->ReadyCount(), 0);
    tasks->Collect(0);
    PlayRound("pond");
    EXPECT_EQ(tasks->ReadyCount(), 1);
    EXPECT_EQ(tasks->Tasks()[1].CurrentValue, 2);

    auto coins = player->Coins();
    for(int taps = 0; taps < 3; ++taps) tasks->Collect(0);
    EXPECT_EQ(player->Coins(), coins + RewardUtility::GetCoins(tasks->GetTaskReward(false)));
    EXPECT_EQ(tasks->ReadyCount(), 0);
}

TEST_F(DailyTasksTest, CountWhatCardsCollect)
{
    std::vector<TaskInfo> goals;
    for(auto kind : {"CatParadeCollectXCats", "CatParadeCollectXWhiteCats", "CatParadeClaimBingoWithWhiteCatXTimes", "SushiBarCollectXSushiPieces"})
        goals.push_back({kind, "", 0, 100, "", false, false});
    player->SetDailyTasks({player->DailyTasks()->DailyTasksSequence, goals});

    static constexpr int StepsForTrack = 2;
    auto cards = New<ProgressCardProvider>(false, [] { return std::make_shared<UpgradeData>(4, StepsForTrack, 4); });
    auto balls = New<BasicBallsSequenceProvider>();
    auto round = New<ProgressRound>(Table(), *cards, *balls, std::map<PowerUpType, int>());
    auto game = New<ExoticGame>();
    game->Name = "cats";
    game->Loots = {"cat_white", "cat_pink", "cat_brown", "cat_blue"};
    GameController::RoundBegins(*round, *game);
    round->Begin();
    for(int i = 0; i < 4000 && round->InPlay(); ++i) {
        round->Update(0.1f);
        auto& card = round->Cards()[0].data;
        for(int number : card.GetNumbers()) if(card.At(*card.Find(number)).numberWasCalled) round->Tap(0, *card.Find(number));
    }

    auto& tracks = round->Arrived(0);
    auto counted = tasks->Tasks();
    EXPECT_GE(tracks[0], StepsForTrack);
    EXPECT_EQ(counted[0].CurrentValue, std::accumulate(tracks.begin(), tracks.end(), 0));
    EXPECT_EQ(counted[1].CurrentValue, tracks[0]);
    EXPECT_EQ(counted[2].CurrentValue, tracks[0] / StepsForTrack);
    EXPECT_EQ(counted[3].CurrentValue, 0);
}

// For two weeks: every day has its tasks, no kind twice, and what wasn't taken is paid in the night.
TEST_F(DailyTasksTest, EveryDayBringsNewOnes)
{
    for(int day = 0; day < 14; ++day) {
        auto data = *player->DailyTasks();
        EXPECT_EQ(data.DailyTasksSequence.DayIndex, day);
        EXPECT_EQ(data.DailyTasks.size(), 4u);
        std::set<std::string> kinds;
        for(auto& task : data.DailyTasks) EXPECT_TRUE(kinds.insert(task.Name).second) << task.Name << " twice on day " << day;
        data.DailyTasks = {{"PlayXRounds", "", 1, 1, "", false, false}};
        player->SetDailyTasks(data);

        auto coins = player->Coins();
        Frames(1, TimeManager::GetTimeToNextLocalDay().TotalSeconds());
        Pass(10);
        EXPECT_EQ(player->Coins(), coins + RewardUtility::GetCoins(tasks->GetTaskReward(false)));
    }
}
