/*
 * Checks daily tasks from the counting of an action to the payment of the reward. Amounts arrive
 * through Counted with the name of a room; a task that has reached its goal waits for a fitting
 * moment, such as the round's rewards, then it is paid and the next one opens. Completed tasks
 * also advance a row over several days, which has its own prize. Further tests cover the choice of
 * rooms, the generation of tasks and the way a real round is turned into amounts.
 */
#include "progression/DailyTasksManager.h"
#include "model/RewardUtility.h"
#include "progression/TasksGenerator.h"
#include "round/ClassicRound.h"
#include "round/ProgressRound.h"
#include "round_ui/GameController.h"
#include "tests/progression/ShippedGame.h"

using namespace bingo;
using Moment = TasksCounter::Moment;
using State = bingo::TaskState;

struct DailyTasksTest : ShippedGame {
    DailyTasksTest() { tasks->Initialize(config); }

    // Stores the tasks in the profile before the start, so that the manager takes these up instead
    // of generating its own.
    void Begin(const DailyTasksSequence& sequence, const std::vector<TaskInfo>& today)
    {
        player->SetDailyTasks({sequence, today});
        tasks->EnsureTasksStarted();
    }
    std::vector<State> States() const
    {
        std::vector<State> states;
        for(auto& task : tasks->DailyTasks()) states.push_back(task->GetState());
        return states;
    }
    void NextDay()
    {
        // A single frame as long as the rest of the day reaches midnight, and ten more seconds
        // lead well into the new day.
        Frames(1, TimeManager::GetTimeToNextLocalDay().TotalSeconds());
        Pass(10);
    }
    int RewardCoins(bool isBig = false) const { return RewardUtility::GetCoins(tasks->GetTaskReward(isBig)); }

    Ref<DailyTasksManager> tasks = managers->Add<DailyTasksManager>();
    DailyTasksSequence row{.NeededValue = 9, .DaysCount = 3, .StartDate = TimeManager::UnixTime()};
};

// Only the first open task makes progress, and only in its room. It is completed after the player has seen the round's rewards.
TEST_F(DailyTasksTest, ComeOneAfterTheOtherAndAreEachPaidOnce)
{
    using enum State;
    Begin(row, {{"UseXBoosters", "room_pond", 0, 1, "", false, false}, {"UseXBoosters", "", 0, 2, "", true, false},
        {"EarnXCoins", "", 0, 100, "", false, false}});
    auto coins = player->Coins();
    // The meadow isn't the first task's room. The second task has no room of its own but is still
    // locked, so it gains nothing either: its value of 5 further down comes from the later count
    // alone.
    counter->Counted({{"UseXBoosters", 1}}, "room_meadow");
    EXPECT_EQ(tasks->CurrentTask()->ToTaskInfo().CurrentValue, 0);
    counter->Counted({{"UseXBoosters", 1}}, "room_pond");
    counter->MomentCame(Moment::Balance);
    EXPECT_EQ(States(), (std::vector{InProgress, Locked, Locked}));
    counter->MomentCame(Moment::RoundRewards);
    EXPECT_EQ(States(), (std::vector{Completed, InProgress, Locked}));
    EXPECT_EQ(player->Coins(), coins + RewardCoins());

    counter->Counted({{"UseXBoosters", 5}}, "room_meadow");
    counter->MomentCame(Moment::RoundRewards);
    counter->MomentCame(Moment::RoundRewards);
    EXPECT_EQ(player->Coins(), coins + RewardCoins() + RewardCoins(true));
    EXPECT_EQ(tasks->TasksCount(), 1);
    EXPECT_EQ(tasks->DailyTasksSequence().CurrentValue, 2);
    EXPECT_EQ(player->DailyTasks()->DailyTasks[1].CurrentValue, 5) << "it is saved";

    player->AddCoins(100, "test", false);
    // The coins task is completed at the moment of the balance, the same moment that left the
    // boosters task in progress above.
    counter->MomentCame(Moment::Balance);
    EXPECT_FALSE(tasks->CurrentTask());
}

TEST_F(DailyTasksTest, ARowOfDaysHasAPrizeOfItsOwn)
{
    row.CurrentValue = 8;
    Begin(row, {{"LevelUp", "", 0, 1, "", false, false}});
    auto coins = player->Coins();
    // The row stands at 8 of 9, so this first attempt has to bring nothing. The level task makes
    // it 9, and after that two taps bring the prize once.
    tasks->CollectSequence();
    EXPECT_EQ(player->Coins(), coins);
    counter->Counted({{"LevelUp", 1}}, "room_pond");
    counter->MomentCame(Moment::NewLevel);
    for(int taps = 0; taps < 2; ++taps) tasks->CollectSequence();
    EXPECT_EQ(player->Coins(), coins + RewardCoins() + RewardUtility::GetCoins(tasks->GetTasksSequenceReward()));
    NextDay();
    EXPECT_EQ(tasks->DailyTasksSequence().CurrentValue, 0) << "a new row";
}

// A task that was reached before midnight is paid, even if the player hasn't seen it yet. A series ends with its last day.
TEST_F(DailyTasksTest, EveryDayBringsNewOnes)
{
    tasks->EnsureTasksStarted();
    EXPECT_TRUE(tasks->DailyTasksSequence().IsFirstTimeTasks);
    EXPECT_EQ(tasks->DailyTasksSequence().NeededValue, 9);
    for(int day = 0; day < 14; ++day) {
        EXPECT_EQ(tasks->DailyTasks().size(), 4u);
        EXPECT_LT(tasks->DailyTasksSequence().DayIndex, tasks->DailyTasksSequence().DaysCount);
        auto reached = tasks->CurrentTask()->ToTaskInfo();
        // Reaches the goal without a moment that would complete the task, so the payment has to
        // come from the change of day.
        counter->Counted({{reached.Name, reached.NeededValue}}, reached.Scene);
        auto coins = player->Coins();
        NextDay();
        EXPECT_EQ(player->Coins(), coins + RewardCoins()) << "day " << day;
    }
}

// The device's clock was far ahead when the start of the series was stored, or only its day.
TEST_F(DailyTasksTest, ARowFromTheFutureGoesOnToday)
{
    // One row starts 700 days ahead; the other claims day index 5 in a row of 3 days, where 2 is
    // the last. Both begin again today with index 0, and the single stored task gives way to 4 new
    // ones.
    auto started = row, counted = row;
    started.StartDate += 700 * 86400;
    counted.DayIndex = 5;
    for(auto& ahead : {started, counted}) {
        player->SetDailyTasks({ahead, {{"LevelUp", "", 0, 1, "", false, true}}});
        tasks->EnsureTasksStarted();
        auto& today = tasks->DailyTasksSequence();
        EXPECT_EQ(std::tuple(today.DayIndex, today.StartDate, today.DaysCount), std::tuple(0, TimeManager::UnixTime(), 3));
        EXPECT_EQ(tasks->TasksCount(), 4);
    }
}

TEST_F(DailyTasksTest, AFormerProfileGoesOn)
{
    // This row comes without a NeededValue, which has to be filled in. Of the three tasks the
    // finished one, 50 of 50, is paid and removed, PlayXRounds goes as well, and the bingo task
    // stays with its 1 of 5.
    Begin({.StartDate = TimeManager::UnixTime(), .IsFirstTimeTasks = true},
        {{"DaubXNumbers", "", 50, 50, "", false, false}, {"PlayXRounds", "", 0, 3, "", false, false},
            {"ClaimBingoXTimes", "", 1, 5, "", false, false}});
    EXPECT_EQ(player->Coins(), config->PlayerConfig.InitCoins + RewardCoins()) << "a finished one is paid before it goes";
    ASSERT_EQ(tasks->DailyTasks().size(), 1u);
    EXPECT_EQ(tasks->CurrentTask()->ToTaskInfo().CurrentValue, 1);
    EXPECT_GT(tasks->DailyTasksSequence().NeededValue, 0);
    EXPECT_FALSE(tasks->DailyTasksSequence().RewardWasCollected);

    auto other = *player->DailyTasks(); // from another device
    other.DailyTasks = {{"UseXBoosters", "", 0, 1, "", false, false}};
    // The manager takes over the new tasks from the profile without being started again.
    player->SetDailyTasks(other);
    EXPECT_EQ(tasks->CurrentTask()->ToTaskInfo().Name, "UseXBoosters");
}

TEST_F(DailyTasksTest, NoRoomIsAskedForWhatItCannotGive)
{
    auto& provider = *BingoScenesProvider::Instance();
    player->Experience().SetLevel(2); // pond and meadow are open
    // With 11 pieces in place the meadow can still give one, so a task for 2 falls back to the
    // pond.
    player->SetPuzzlesForGame("meadow", 11);
    // An empty optional means that no room can serve the task, while an empty string means that it
    // isn't tied to one room. So 5 puzzle pieces may come from anywhere, but 13 are refused.
    struct { const char* name; SceneType type; const char* task; int needed; std::optional<std::string> scene; } cases[]{
        {"room_pond", SceneType::Specific, "ClaimBingoXTimes", 1, "room_pond"},
        {"room_wood", SceneType::Specific, "ClaimBingoXTimes", 1, {}},
        {"room_gone", SceneType::Specific, "ClaimBingoXTimes", 1, {}},
        {"", SceneType::Last, "ClaimBingoXTimes", 1, "room_meadow"},
        {"", SceneType::Last, "CollectXPuzzlePieces", 1, "room_meadow"},
        {"", SceneType::Last, "CollectXPuzzlePieces", 2, "room_pond"},
        {"", SceneType::Previous, "CollectXPuzzlePieces", 5, "room_pond"},
        {"", SceneType::Any, "CollectXPuzzlePieces", 5, ""},
        {"", SceneType::Any, "CollectXPuzzlePieces", 13, {}},
        {"", SceneType::Last, "ClaimBingoWithPatternXTimes", 1, "room_meadow"},
    };
    for(auto& [name, type, task, needed, scene] : cases)
        EXPECT_EQ(provider.TryGetScene(name, type, task, needed), scene) << name << " " << int(type) << " " << task << " " << needed;

    BingoTasksConfig impossible;
    // One template names a room that doesn't exist, the other an unknown kind of task. Neither can
    // become a task, and the generator has to give up instead of searching on without end.
    impossible.StandardTemplates = {{1, "ClaimBingoXTimes", "room_gone", SceneType::Specific, 1, "", false, false},
        {0, "Gone", "", SceneType::Any, 1, "", false, false}};
    EXPECT_TRUE(TasksGenerator::CreateTasks(impossible, impossible.StandardTemplates).empty()) << "and it comes to an end";
    impossible.StandardTemplates.push_back({1, "EarnXCoins", "", SceneType::Any, 7, "", true, false});
    EXPECT_EQ(TasksGenerator::CreateTasks(impossible, impossible.StandardTemplates).size(), 1u) << "that one may only stand first";
}

// Rooms that only exist in quests, and new wonder rooms, are recognised by their kind of round, and collected things by the
// number of their track.
TEST_F(DailyTasksTest, CountWhatCardsCollect)
{
    // Static because make_shared takes its arguments by reference and the lambda below captures
    // nothing.
    static constexpr int StepsForTrack = 2;
    struct Sum : Object {
        TasksCounter::Amounts all;
        void Add(const TasksCounter::Amounts& amounts, const std::string&) { for(auto& [kind, amount] : amounts) all[kind] += amount; }
    };
    rooms->ExoticGames().front()->Name = "observatory"; // as if it came with a new configuration
    for(std::string room : {"cats", "igloo", "observatory"}) {
        bool isKnown = room == "cats";
        Sum sum;
        counter->Counted.Add(&sum, &Sum::Add);
        auto cards = New<ProgressCardProvider>(false, [] { return std::make_shared<UpgradeData>(4, StepsForTrack, 4); });
        auto balls = New<BasicBallsSequenceProvider>();
        BingoRound::Setup table{.game = config->BingoGameConfig, .room = config->RoomsConfig.GetConfigByIndex(XPMode::Classic, 0),
            .powerups = {}, .others = {}, .player = std::make_shared<UserData>()};
        auto round = New<ProgressRound>(table, *cards, *balls, std::map<PowerUpType, int>());
        auto game = New<ExoticGame>();
        game->Name = room;
        game->Loots = isKnown ? std::vector<std::string>{"cat_white", "cat_pink", "cat_brown", "cat_blue"}
            : std::vector<std::string>{"flake", "lamp", "fir", "sled"};
        GameController::RoundBegins(*round, *game);
        round->Begin();
        // At most 4000 steps of 0.1 seconds, 400 seconds of play, so a round that doesn't end
        // can't hang the test.
        for(int i = 0; i < 4000 && round->InPlay(); ++i) {
            round->Update(0.1f);
            auto& card = round->Cards()[0].data;
            for(int number : card.GetNumbers()) if(card.At(*card.Find(number)).numberWasCalled) round->Tap(0, *card.Find(number));
        }

        auto& tracks = round->Arrived(0);
        int all = std::accumulate(tracks.begin(), tracks.end(), 0);
        EXPECT_GE(tracks[0], StepsForTrack);
        EXPECT_EQ(sum.all["CatParadeCollectXCats"], all);
        EXPECT_EQ(sum.all["CatParadeCollectXWhiteCats"], tracks[0]);
        // A division of whole numbers: with 2 steps for a track, 5 white ones would make 2 bingos.
        EXPECT_EQ(sum.all["CatParadeClaimBingoWithWhiteCatXTimes"], tracks[0] / StepsForTrack);
        // In the known room cat_pink is the loot of track 1. In the others no loot bears that
        // name, and track 3 counts for it.
        EXPECT_EQ(sum.all["CatParadeCollectXPinkCats"], tracks[isKnown ? 1 : 3]);
        // Outside the cats' room the same pieces count for cats and for sushi alike, but not for
        // babies.
        EXPECT_EQ(sum.all["SushiBarCollectXSushiPieces"], isKnown ? 0 : all);
        EXPECT_EQ(sum.all["NurseryDeliverXBabies"], 0);
    }
    EXPECT_EQ(TasksCounter::Kinds().size(), 69u);
}
