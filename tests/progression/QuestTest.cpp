#include "content/ScenesManager.h"
#include "model/GameFlow.h"
#include "model/RewardUtility.h"
#include "progression/QuestManager.h"
#include "tests/progression/ShippedGame.h"
#include "tests/support/Tags.h"

using namespace bingo;

TEST(QuestBoardTest, StarsOpenStopsAndSections)
{
    struct { std::vector<std::vector<int>> stars; int section; RoomCoordinates lastOpened; int missingForLast; } cases[]{
        {{{0, 0, 0}, {0, 0, 0}}, 0, {0, 0}, 9},
        {{{1, 0, 0}, {0, 0, 0}}, 0, {0, 1}, 8},
        {{{0, 3, 0}, {0, 0, 0}}, 0, {0, 0}, 6}, // the way is blocked before it
        {{{3, 3, 2}, {0, 0, 0}}, 0, {0, 2}, 1},
        {{{3, 3, 3}, {0, 0, 0}}, 1, {1, 0}, 0},
        {{{3, 3, 3}, {3, 3, 3}}, 2, {1, 2}, 0},
    };
    for(auto& [stars, section, lastOpened, missing] : cases) {
        QuestProgressData progress;
        for(auto& rooms : stars) {
            progress.RoomData.emplace_back();
            for(int count : rooms) {
                auto& tasks = progress.RoomData.back().emplace_back().QuestTaskInfos;
                for(int task = 0; task < 3; ++task) tasks.push_back({"", "", task < count, 1, "", false, false});
            }
        }
        QuestBoard board(progress, QuestBoard::Stars::Earned);
        SCOPED_TRACE(testing::PrintToString(stars));
        EXPECT_EQ(board.CurrentSectionIndex(), section);
        EXPECT_EQ(board.LastOpenedRoom(), lastOpened);
        EXPECT_EQ(board.MissingFor(1), missing);
        EXPECT_EQ(QuestBoard(progress, QuestBoard::Stars::Seen).AllStars(), 0);
    }
}

struct QuestTest : ShippedGame {
    QuestTest()
    {
        managers->Add<ScenesManager>();
        quests = managers->Add<QuestManager>();
        quests->Initialize(rooms, config);
    }
    void Complete(int sections)
    {
        auto& progress = player->Quest().ActiveQuestProgress;
        for(int i = 0; i < sections; ++i)
            for(auto& room : progress->RoomData[std::size_t(i)]) for(auto& task : room.QuestTaskInfos) task.CurrentValue = task.NeededValue;
    }

    Held<GameFlow> rooms = New<GameFlow>(std::vector<Scene>(), std::vector<Lobby>());
    Ref<QuestManager> quests;
};

TEST_F(QuestTest, EverySectionIsPaidOnceAndTheWholeWayMore)
{
    int section = RewardUtility::GetCoins(quests->SectionReward()), whole = RewardUtility::GetCoins(quests->QuestCompleteReward());
    EXPECT_GT(whole, section);
    EXPECT_TRUE(quests->ProcessTaskCompletion().reward.empty());

    auto coins = player->Coins();
    Complete(1);
    for(int visits = 0; visits < 2; ++visits) quests->ProcessTaskCompletion();
    EXPECT_EQ(player->Coins(), coins + section);

    auto former = quests->QuestName();
    Complete(4);
    EXPECT_TRUE(quests->ProcessTaskCompletion().now.IsCompleted());
    EXPECT_EQ(player->Coins(), coins + section + whole);
    EXPECT_TRUE(quests->HasActiveQuest()); // the next one
    EXPECT_NE(quests->QuestName(), former);
    EXPECT_EQ(quests->Board().AllStars(), 0);
}

TEST_F(QuestTest, ItsTimeRunsOut)
{
    EXPECT_TRUE(quests->HasActiveQuest());
    Frames(1, 7 * 86400 - 5);
    EXPECT_TRUE(quests->HasActiveQuest());
    Frames(1, 10);
    EXPECT_FALSE(quests->HasActiveQuest());
    EXPECT_TRUE(quests->HasCompletedQuestForPopup());
}

TEST_F(QuestTest, TheLobbyTellsOfItNowAndThen)
{
    EXPECT_FALSE(quests->CanShowPromo()); // a new player is left alone
    player->Statistic().Set(&PlayerStatistic::RoundsPlayed, 1);
    EXPECT_TRUE(quests->CanShowPromo());
    quests->ProcessTaskCompletion(); // he was on the map
    EXPECT_FALSE(quests->CanShowPromo());
    Frames(1, 2 * 86400 + 1);
    EXPECT_TRUE(quests->CanShowPromo());
    Frames(1, 5 * 86400);
    EXPECT_FALSE(quests->CanShowPromo());
}

TEST_F(QuestTest, ItsOwnRoomsAreOpenAsLongAsItLasts)
{
    EXPECT_TRUE(rooms->QuestGames().empty());
    config->Get<QuestsConfig>().Initialize(Tags(R"({"games_server": "https://rooms.test/", "quests": {"Quests": [{"Name": "Snow", "Duration": 1, "QuestGames": [{"Name": "igloo", "Portal": {"Url": "igloo.zip"}}],
        "QuestRooms": [[{"RoomName": "igloo", "QuestTaskTemplates": [{"Name": "PlayXRounds", "NeededValue": 1}]}]]}]}})"));
    quests->SetConfig(config); // it doesn't know the quest that ran
    TakeComplaints();
    EXPECT_EQ(quests->QuestName(), "Snow");
    ASSERT_TRUE(quests->GetRoom({0, 0}));
    EXPECT_EQ(quests->GetRoom({0, 0})->Portal.Url, "https://rooms.test/igloo.zip");

    config->Get<QuestsConfig>().Initialize(Tags(R"({"quests": {"Quests": [{"Name": "Sun", "Duration": 1}]}})"));
    quests->SetConfig(config);
    TakeComplaints();
    EXPECT_TRUE(rooms->QuestGames().empty());
    EXPECT_FALSE(quests->HasActiveQuest()); // one without stops is none
}

// What the game ships with can be played: its rooms are there, and each of its tasks is counted.
TEST_F(QuestTest, TheShippedQuestsHaveRoomsAndTasksThatCount)
{
    auto& shipped = config->Get<QuestsConfig>();
    std::set<std::string> known;
    for(auto& game : LocalTagConfigProvider(ReadShippedTagConfig()).GetObjectByTag<boost::json::array>("games_exotic_bingo")) known.emplace(game.at("Name").as_string());
    ASSERT_FALSE(shipped.Quests.empty());
    for(auto& quest : shipped.Quests)
        for(auto& section : quest.QuestRooms)
            for(auto& room : section) {
                EXPECT_TRUE(known.contains(room.RoomName)) << room.RoomName;
                EXPECT_EQ(room.QuestTaskTemplates.size(), 3u);
                for(auto& task : room.QuestTaskTemplates) EXPECT_TRUE(TasksCounter::IsKnown(task.Name)) << task.Name;
            }
}
