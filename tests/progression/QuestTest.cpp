/*
 * Checks how a quest progresses, pays, ends and survives changes of clock, configuration and
 * storage. The board tests build progress by hand and ask what is open or complete. The others
 * start from the shipped game, where a quest already runs, change the stored progress or the time
 * directly, and then let the manager react through ProcessTaskCompletion, SetConfig or UpdateTime.
 * Player, configuration and rooms are shared with the manager, so a change in one of them shows in
 * its answers.
 */
#include "content/ScenesManager.h"
#include "core/PersistenceManager.h"
#include "engine/Json.h"
#include "engine/Resources.h"
#include "engine/Template.h"
#include "model/RewardUtility.h"
#include "progression/QuestDataCompressed.h"
#include "progression/QuestGenerator.h"
#include "progression/QuestManager.h"
#include "tests/progression/ShippedGame.h"
#include "tests/support/Tags.h"

using namespace bingo;

TEST(QuestBoardTest, StarsOpenStopsAndSections)
{
    // Each number is the count of stars in a room of three tasks, so a section of three rooms
    // holds nine. One star is enough to open the next room, as the second case shows. The last
    // column is what section 1 still needs: {3, 3, 2} gives 9 - 8 = 1. With both sections full the
    // current section is 2, one past the end, while the last opened room stays {1, 2}.
    struct { std::vector<std::vector<int>> stars; int section; RoomCoordinates lastOpened; int missingForLast; } cases[]{
        {{{0, 0, 0}, {0, 0, 0}}, 0, {0, 0}, 9},
        {{{1, 0, 0}, {0, 0, 0}}, 0, {0, 1}, 8},
        {{{0, 3, 0}, {0, 0, 0}}, 0, {0, 0}, 6}, // a room before it isn't complete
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
                // The comparison becomes the current value, against a needed value of 1. With a
                // count of 2, tasks 0 and 1 are reached and task 2 stays at 0.
                for(int task = 0; task < 3; ++task) tasks.push_back({"", "", task < count, 1, "", false, false});
            }
        }
        QuestBoard board(progress, QuestBoard::Stars::Earned);
        SCOPED_TRACE(testing::PrintToString(stars));
        EXPECT_EQ(board.CurrentSectionIndex(), section);
        EXPECT_EQ(board.LastOpenedRoom(), lastOpened);
        EXPECT_EQ(board.MissingFor(1), missing);
        // Both flags of each task are false, so no star has been shown to the player yet, even
        // where all are earned.
        EXPECT_EQ(QuestBoard(progress, QuestBoard::Stars::Seen).AllStars(), 0);
    }
}

TEST(QuestBoardTest, ATaskThatIsGoneBlocksNoWay)
{
    QuestProgressData progress{"", 0,
        {{{"a", {{"Gone", "", 0, 1, "", false, false}, {"Known", "", 1, 1, "", false, false}}}, {"b", {{"Gone", "", 0, 1, "", false, false}}},
        {"c", {{"Known", "", 1, 1, "", false, false}, {"Known", "", 1, 1, "", false, false}, {"Known", "", 1, 1, "", false, false},
            {"Known", "", 0, 1, "", false, false}}}}}};
    // The predicate tells which tasks still count. Room "b" has none left that does, so it must
    // not stand in the way of "c". Without the predicate the same progress stays incomplete.
    QuestBoard board(progress, QuestBoard::Stars::Earned, [](auto& task) { return task.Name == "Known"; });
    EXPECT_TRUE(board.IsRoomCompleted({0, 0}));
    EXPECT_TRUE(board.IsRoomOpened({0, 2}));
    EXPECT_TRUE(board.IsRoomCompleted({0, 2})) << "three of four";
    EXPECT_TRUE(board.IsCompleted());
    EXPECT_FALSE(QuestBoard(progress, QuestBoard::Stars::Earned).IsCompleted());
}

// Adds the quest manager to the shipped game. A quest runs as soon as Initialize is done, and
// tests rely on it when they use ActiveQuestProgress without a check.
struct QuestTest : ShippedGame {
    QuestTest()
    {
        managers->Add<ScenesManager>();
        quests = managers->Add<QuestManager>();
        quests->Initialize(rooms, config);
    }
    // Reaches the tasks of the first sections by writing their values, past the counter. Nothing
    // is paid before ProcessTaskCompletion is called. The running quest must have at least that
    // many sections.
    void Complete(int sections)
    {
        auto& progress = player->Quest().ActiveQuestProgress;
        for(int i = 0; i < sections; ++i)
            for(auto& room : progress->RoomData[std::size_t(i)]) for(auto& task : room.QuestTaskInfos) task.CurrentValue = task.NeededValue;
    }
    // Reads new tags into the configuration that the manager already holds, then tells it to
    // compare its running quest with them.
    void Configure(const char* tags)
    {
        config->Get<QuestsConfig>().Initialize(Tags(tags));
        quests->SetConfig(config);
    }

    Ref<QuestManager> quests;
};

TEST_F(QuestTest, EverySectionIsPaidOnceAndTheWholeWayMore)
{
    int section = RewardUtility::GetCoins(quests->SectionReward()), whole = RewardUtility::GetCoins(quests->QuestCompleteReward());
    EXPECT_GT(whole, section);
    EXPECT_TRUE(quests->ProcessTaskCompletion().reward.empty());
    EXPECT_EQ(quests->GetBoxDescription(0), "9 more stars open it");

    auto coins = player->Coins();
    Complete(1);
    // The second visit finds the section already paid and must add nothing.
    for(int visits = 0; visits < 2; ++visits) quests->ProcessTaskCompletion();
    EXPECT_EQ(player->Coins(), coins + section);
    EXPECT_EQ(quests->GetBoxDescription(0), "");

    auto former = quests->QuestName();
    Complete(4);
    Frames(1, 8 * 86400); // after the last star, the end date doesn't matter
    EXPECT_FALSE(quests->HasCompletedQuestForPopup());
    EXPECT_TRUE(quests->ProcessTaskCompletion().now.IsCompleted());
    // One section was paid before. The others were finished together with the quest, and that
    // single call brings the reward for the whole way instead of one for each of them.
    EXPECT_EQ(player->Coins(), coins + section + whole);
    EXPECT_TRUE(quests->HasActiveQuest()); // the next one
    EXPECT_NE(quests->QuestName(), former);
    EXPECT_EQ(quests->Board().AllStars(), 0);
    EXPECT_TRUE(player->Quest().QuestsUsage.QuestUsageInfos.at(former).QuestCompletedRewardCollected);
}

TEST_F(QuestTest, ItsTimeRunsOut)
{
    Counter changes(quests->QuestStateChanged);
    auto left = (quests->FinishDate() - TimeManager::UtcTime()).TotalSeconds();
    EXPECT_TRUE(quests->HasActiveQuest());
    // Stops five seconds before the end, so that the next frames cross it.
    Frames(1, left - 5);
    EXPECT_TRUE(quests->HasActiveQuest());
    Frames(3, 10);
    EXPECT_FALSE(quests->HasActiveQuest());
    EXPECT_TRUE(quests->HasCompletedQuestForPopup());
    EXPECT_GE(changes.count, 1);
}

TEST_F(QuestTest, AnEveningWithTheClockAheadHoldsNoneBack)
{
    auto& known = config->Get<QuestsConfig>();
    auto ahead = TimeManager::UnixTime() + 400 * 86400;
    QuestsUsage usage;
    // Each known quest appears to have been used 400 days from now. If the generator waited for
    // these times to pass, it would have nothing to offer.
    for(auto& quest : known.Quests) usage.QuestUsageInfos[quest.Name] = {ahead, ahead};
    EXPECT_TRUE(QuestGenerator::GenerateQuest(known, usage));

    auto end = quests->FinishDate();
    // A start in the future would put the end off by 400 days. After UpdateTime the end must lie
    // less than a day later than it did before.
    player->Quest().ActiveQuestProgress->StartDate = ahead;
    TimeManager::Instance()->UpdateTime();
    EXPECT_LT((quests->FinishDate() - end).TotalDays(), 1);
}

TEST_F(QuestTest, AWrongClockEndsNoneThatRuns)
{
    auto end = quests->FinishDate();
    for(int days : {-400, 400}) { // behind, and right again
        Frames(1, days * 86400);
        TimeManager::Instance()->UpdateTime();
        EXPECT_TRUE(quests->HasActiveQuest());
    }
    // The two jumps cancel out, -400 + 400 = 0, so the end must be back where it was, give or take
    // two seconds.
    EXPECT_NEAR((quests->FinishDate() - end).TotalSeconds(), 0, 2);

    auto ahead = TimeManager::UnixTime() + 2 * 86400; // all of them ended with the clock two days ahead, and one comes again
    for(auto& quest : config->Get<QuestsConfig>().Quests) player->Quest().QuestsUsage.QuestUsageInfos[quest.Name] = {ahead, ahead, true, true};
    player->Quest().ActiveQuestProgress.reset();
    quests->SetConfig(config);
    auto start = player->Quest().ActiveQuestProgress.value().StartDate;
    // Three days carry the clock past the stored times, which were two days ahead. The quest that
    // was chosen meanwhile must keep its start and not begin again.
    Frames(1, 3 * 86400);
    quests->SetConfig(config);
    EXPECT_EQ(player->Quest().ActiveQuestProgress.value().StartDate, start);
}

TEST_F(QuestTest, ItWaitsWhileNothingIsKnownOfAny)
{
    auto name = quests->QuestName();
    auto coins = player->Coins();
    Complete(1);
    // With no quest known, the running one is hidden and pays nothing, but its progress is kept.
    // Once the shipped tags are back, it goes on under the same name.
    Configure("{}");
    EXPECT_FALSE(quests->HasActiveQuest() || quests->HasCompletedQuestForPopup());
    EXPECT_TRUE(quests->ProcessTaskCompletion().reward.empty());
    config->Get<QuestsConfig>().Initialize(LocalTagConfigProvider(ReadShippedTagConfig()));
    quests->SetConfig(config);
    EXPECT_EQ(quests->QuestName(), name);
    EXPECT_TRUE(quests->HasActiveQuest());
    EXPECT_FALSE(quests->ProcessTaskCompletion().reward.empty()) << "what he had won is paid now";
    EXPECT_GT(player->Coins(), coins);
}

TEST_F(QuestTest, TheLobbyTellsOfItNowAndThen)
{
    EXPECT_TRUE(quests->CanShowPromo());
    quests->QuestLobbyLoaded(); // the player was on the map
    EXPECT_FALSE(quests->CanShowPromo());
    // One second more than the two days for which the promo rests after a visit to the map.
    Frames(1, 2 * 86400 + 1);
    EXPECT_TRUE(quests->CanShowPromo());
    // A stored time that lies in the future must not silence the promo until that day comes.
    PersistenceManager::SetString("QuestPromoLastShowTime", "01/01/2099 00:00:00");
    EXPECT_TRUE(quests->CanShowPromo()) << "a clock was turned";
    Frames(1, 30 * 86400);
    EXPECT_FALSE(quests->CanShowPromo());
}

TEST_F(QuestTest, ItsOwnRoomsAreOpenAsLongAsItLasts)
{
    EXPECT_TRUE(rooms->QuestGames().empty());
    struct : Object {
        std::int64_t pieces = 0;
        // Adds up what the counter reports as collected. Negative amounts are taken as zero, so
        // that a loss can't hide pieces that were counted wrongly.
        void Count(const TasksCounter::Amounts& amounts, const std::string&)
        {
            pieces += std::max<std::int64_t>(amounts.at("CollectXPuzzlePieces"), 0);
        }
    } found;
    counter->Counted.Add(&found, &decltype(found)::Count);
    // Pieces left from an earlier time. They must be gone when the quest with this room begins, or
    // its task for four pieces would be reached at once.
    player->SetPuzzlesForGame("igloo", 5);
    // This configuration is without the running quest.
    Configure(R"({"games_server": "https://rooms.test/", "quests": {"Quests": [{"Name": "Snow", "Duration": 1, "Lobby": {"Name": "SnowMap", "Url": "map.zip"},
        "QuestGames": [{"Name": "igloo", "Portal": {"Url": "igloo.zip"}, "PortalQuest": {"Url": "door.zip"}, "Scene": {"Name": "room_igloo"}}],
        "QuestRooms": [[{"RoomName": "igloo", "Scene": "room_igloo", "QuestTaskTemplates": [{"Name": "CollectXPuzzlePieces", "NeededValue": 4}]}]]}]}})");
    TakeComplaints();
    EXPECT_EQ(quests->QuestName(), "Snow");
    ASSERT_TRUE(quests->GetRoom({0, 0}));
    EXPECT_EQ(quests->GetRoom({0, 0})->Portal.Url, "https://rooms.test/igloo.zip");
    EXPECT_EQ(quests->GetCurrentQuestLobby().Name, "SnowMap");
    EXPECT_EQ(quests->CollectQuestBundles().size(), 2u);
    EXPECT_EQ(player->GetPuzzlesCount("igloo"), 0);

    // Progress can come from elsewhere with pieces already counted. SetConfig then gives the
    // player the matching number, 3, and the counter must not report them as newly found.
    player->Quest().ActiveQuestProgress->RoomData[0][0].QuestTaskInfos[0].CurrentValue = 3; // as the server stores it
    quests->SetConfig(config);
    EXPECT_EQ(player->GetPuzzlesCount("igloo"), 3);
    player->AddCoins(1, "test", false);
    EXPECT_EQ(found.pieces, 0) << "he had them before";

    Configure(R"({"quests": {"Quests": [{"Name": "Sun", "Duration": 1}]}})");
    TakeComplaints();
    EXPECT_TRUE(rooms->QuestGames().empty());
    EXPECT_FALSE(quests->HasActiveQuest()); // a quest without rooms doesn't count
}

// An older version stored rooms by name, and had kinds of tasks that no longer exist.
TEST_F(QuestTest, AFormerBoardGoesOn)
{
    auto& progress = *player->Quest().ActiveQuestProgress;
    progress = QuestGenerator::GenerateQuestFromConfig(*config->Get<QuestsConfig>().GetConfigByName("Lantern way"), progress.StartDate);
    auto& tasks = progress.RoomData[0][0].QuestTaskInfos;
    // The right side is built before the assignment, so tasks[2] is still the old third task. The
    // first task is done and paid, the second stands at 12 of 30.
    tasks = {{"PlayXRounds", "pizza", 1, 1, "Play a round", false, true}, {"DaubXNumbers", "pizza", 12, 30, "Daub", false, false}, tasks[2]};
    quests->SetConfig(config);
    // A kind that is gone is replaced by one that exists. What was reached and paid stays so, or
    // the reward could be had twice, while the 12 daubs mean nothing for bingos and that task
    // starts at 0. The short room name becomes the scene's name.
    auto& mended = quests->GetRoomTasks({0, 0});
    EXPECT_EQ(mended[0].Name, "UseXBoosters");
    EXPECT_EQ(mended[0].Scene, "room_pizza");
    EXPECT_TRUE(mended[0].IsReached() && mended[0].RewardWasCollected);
    EXPECT_EQ(mended[1].Name, "ClaimBingoXTimes");
    EXPECT_EQ(mended[1].CurrentValue, 0);
    // Mending neither drops nor adds a task.
    EXPECT_EQ(quests->Board().AllTasks(), 36);
}

TEST_F(QuestTest, AServerKeepsItWithoutItsWords)
{
    auto& known = config->Get<QuestsConfig>();
    auto quest = player->Quest().Stored();
    auto& last = quest.ActiveQuestProgress->RoomData[3][2].QuestTaskInfos[1];
    last.CurrentValue = 5;
    last.RewardWasCollected = true;
    auto compressed = FromJson<QuestDataCompressed>(ToJson(QuestDataCompressed::Compress(quest)));
    // A task shrinks to two numbers, its current value and 1 for a collected reward. Names,
    // descriptions and needed values come back from the configuration in Expand, which therefore
    // has to know the quest.
    EXPECT_EQ(compressed.ActiveQuestProgress->RoomData[3][2][1], (std::vector{5, 1}));
    EXPECT_EQ(compressed.Expand(known), quest);

    // With a room less, the stored section no longer fits the configured one, and Expand throws
    // instead of giving values to the wrong tasks.
    compressed.ActiveQuestProgress->RoomData[3].pop_back();
    EXPECT_THROW(compressed.Expand(known), std::out_of_range);
    // The name is looked up before the rooms: the room is still missing, yet nothing is thrown.
    // Progress of an unknown quest is dropped, the record of used quests stays.
    compressed.ActiveQuestProgress->Name = "Nobody's";
    EXPECT_FALSE(compressed.Expand(known).ActiveQuestProgress);
    EXPECT_EQ(compressed.Expand(known).QuestsUsage, quest.QuestsUsage);
    TakeComplaints();
}

// The shipped quests can be played: their rooms exist, and each of their tasks can make progress.
TEST_F(QuestTest, TheShippedQuestsHaveRoomsAndTasksThatCount)
{
    auto& shipped = config->Get<QuestsConfig>();
    // Counts the quests whose IsStandard is false.
    EXPECT_GE(std::ranges::count(shipped.Quests, false, &QuestTasksConfig::IsStandard), 1) << "one for a season";
    for(auto& quest : shipped.Quests) {
        EXPECT_TRUE(quest.HasUsualShape()) << quest.Name;
        EXPECT_TRUE(Templates::Has(quest.Promo.Name)) << quest.Name;
        EXPECT_TRUE(quest.Lobby.Name.empty() || Templates::Has("scenes/" + quest.Lobby.Name)) << quest.Name;
        for(auto picture : {"quest_icon_", "quest_progress_"})
            EXPECT_TRUE(Resources::Find("sprites/tasks/" + (picture + quest.PictureName()) + ".svg")) << quest.Name;
        for(auto& section : quest.QuestRooms)
            for(auto& room : section) {
                EXPECT_EQ(rooms->GetGameByName(room.RoomName), rooms->GetGameByScene(room.Scene)) << room.RoomName;
                std::set<std::string> names;
                for(auto& task : room.QuestTaskTemplates)
                    EXPECT_TRUE(TasksCounter::IsKnown(task.Name) && names.insert(task.Name).second) << room.RoomName << " " << task.Name;
            }
    }
}
