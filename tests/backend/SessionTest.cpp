/*
 * Plays the whole game through sign-ins, lost connections, second devices, kills and deletion, and
 * checks that the player keeps what he has. A test usually begins a game, waits until the lobby is
 * there and the session is online, causes a trouble through the server's weather or its stored
 * account, and lets time pass. The profile in the game and the one on the server are then
 * compared, mostly by their coins. A restart leaves the saved files in place, so a second Begin
 * continues with the same player.
 */
#include "application/ApplicationManager.h"
#include "backend/AccountPopups.h"
#include "core/GameContext.h"
#include "model/GameFlow.h"
#include "profile/ProfilePopup.h"
#include "round_ui/InfoPopups.h"
#include "tests/backend/Session.h"
#include "ui/PopupsManager.h"

TEST_F(SessionTest, ThePlayerIsSignedInWithoutNoticingIt)
{
    Begin();
    auto connections = New<Counter>();
    Session()->Connected.Add(connections.Get(), &Counter::Count);
    ASSERT_TRUE(PassUntil(IsReady));
    Pass(5);
    using Calls = std::vector<std::string>;
    // The order counts, too: signing in and locking come before the first upload, and friends and
    // gifts are asked for last.
    EXPECT_EQ(server->weather.calls,
        (Calls{"Login", "LockIfFree", "UpdateUserData", "GetPlayerProfile", "UpdateDisplayName", "GetLeaderboardAroundPlayer",
        "UpdateUserData", "GetTime", "GetFriendsList", "GetUserInventory"}));
    EXPECT_EQ(connections->count, 1);
    EXPECT_EQ(Session()->LastUsers().size(), 98u);
    auto id = Session()->PlayFabId();
    EXPECT_EQ(id, LocalServer::PlayerIdOf(DeviceIdentity::GetDeviceId()));

    Restart();
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    EXPECT_EQ(Session()->PlayFabId(), id);
    // The server knows his name since the first start.
    EXPECT_FALSE(std::ranges::count(server->weather.calls, "UpdateDisplayName"));
}

// Whatever goes wrong with the server, the player gets into the lobby, and is online again afterwards.
TEST_F(SessionTest, NoTroubleWithTheServerHoldsUpTheGame)
{
    using Weather = LocalBackend::Weather;
    // Two failures or two false answers, since a request is repeated once. With just one the
    // trouble would be over before the game noticed it.
    auto fails = [](const char* call, Error error = Error::Unknown) { return [=](Weather& weather) { weather.failures[call] = {error, error}; }; };
    auto lies = [](const char* function, const char* answer) {
        return [=](Weather& weather) {
            GameServer::ScriptResult result;
            // An empty text leaves the result without a value, which is another case than a value
            // of a wrong type.
            if(*answer) result.FunctionResult = ParseJson(answer);
            weather.lies[function] = {result, result};
        };
    };
    auto isSilent = [](const char* call) { return [=](Weather& weather) { weather.silent = {call}; }; };
    for(auto& [name, trouble] : std::vector<std::pair<std::string, std::function<void(Weather&)>>>{
            {"no network", [](Weather& weather) { weather.isReachable = false; }}, {"slow", [](Weather& weather) { weather.latency = 30; }},
            {"no sign-in", fails("Login")}, {"lost sign-in", isSilent("Login")}, {"no lock", fails("LockIfFree")},
            {"lost lock", isSilent("LockIfFree")},
            {"empty lock", lies("LockIfFree", "")}, {"strange lock", lies("LockIfFree", "[1]")}, {"damaged lock", lies("LockIfFree", R"({"Result": true, "Data": {"PersonalData": {"Value": "{"}, "DataVersion": {"Value": "x"}}})")},
            {"lock without data", lies("LockIfFree", R"({"Result": true})")}, {"no upload", fails("UpdateUserData")}, {"lost upload", isSilent("UpdateUserData")},
            {"no country", fails("GetPlayerProfile")}, {"refused name", fails("UpdateDisplayName", Error::InvalidParameters)},
            {"no others", fails("GetLeaderboardAroundPlayer")}}) {
        SCOPED_TRACE(name);
        Begin(trouble);
        auto coins = [&] { return Profile()->Coins(); };
        // The lobby has to come while the trouble lasts. Being online isn't asked for until the
        // server is itself again.
        ASSERT_TRUE(PassUntil(IsInLobby, 45));
        auto before = coins();
        // Planned failures run out by themselves, but these two would last. The latency stays, so
        // the slow server has to do as it is.
        server->weather.isReachable = true;
        server->weather.silent.clear();
        EXPECT_TRUE(PassUntil(IsReady, 60));
        // Some requests come after the lock, so a trouble with them shows up later. The second
        // wait makes sure that the session recovers from that as well.
        Pass(3);
        EXPECT_TRUE(PassUntil(IsReady, 60));
        EXPECT_EQ(coins(), before);
        TakeComplaints();
        Restart();
        // The next case starts with a new player. The preferences have to be read again, or the
        // old ones would stay in memory.
        std::filesystem::remove_all(folder);
        preferences.Reload();
    }
}

TEST_F(SessionTest, ALostConnectionComesBackAndTellsEverybody)
{
    Begin();
    auto connections = New<Counter>();
    Session()->Connected.Add(connections.Get(), &Counter::Count);
    ASSERT_TRUE(PassUntil(IsReady));
    Pass(2);
    server->weather.isReachable = false;
    // The session notices the loss when a request fails, so one is made here. The calls after it
    // have to answer without a connection, not throw.
    EXPECT_EQ(Wait(Session()->GetTime()), std::nullopt);
    EXPECT_FALSE(IsOnline());
    EXPECT_FALSE(Session()->TrySendChanges());
    EXPECT_EQ(Wait(Session()->GetFriendsList()), std::nullopt);
    EXPECT_FALSE(Wait(Session()->SetFriendTags("X", {})));
    Profile()->AddCoins(77, "test", false);
    Pass(5);
    EXPECT_TRUE(IsInLobby());
    server->weather.isReachable = true;
    ASSERT_TRUE(PassUntil(IsOnline));
    // Once at the start and once for the return.
    EXPECT_EQ(connections->count, 2);
    EXPECT_EQ(StoredCoins(), Profile()->Coins()) << "what he has won meanwhile is over there, too";
    TakeComplaints();
}

// ---- Two devices

TEST_F(SessionTest, WhoPlaysOnAnotherDeviceIsAskedWhichOne)
{
    for(bool isHere : {true, false}) {
        Begin();
        ASSERT_TRUE(PassUntil(IsReady));
        Pass(4);
        LockWithTablet();
        Profile()->AddCoins(50, "test", false);
        auto coins = Profile()->Coins();
        // Sending makes the server look at the lock, which the tablet has by now. The refusal
        // brings up the question.
        EXPECT_TRUE(Session()->TrySendChanges());
        Ref<ConnectionConflictPopupController> question;
        ASSERT_TRUE(PassUntil([&] { return bool(question = PopupsManager::Instance()->FindPopup<ConnectionConflictPopupController>()); }));
        Pass(60);
        ASSERT_TRUE(question) << "he has all the time in the world";
        EXPECT_EQ(question->Owner().Find("deviceLabel")->Get<Label>()->Text(), "Tablet (Android)");
        isHere ? question->OnYesClick() : question->OnNoClick();
        // Yes takes the account back to this device. No quits the game, and the wait runs out
        // without a connection. The coins in the game stay the same either way.
        EXPECT_EQ(PassUntil(IsOnline), isHere);
        EXPECT_EQ(world.IsQuitting(), !isHere);
        EXPECT_EQ(Profile()->Coins(), coins);
        if(isHere) EXPECT_EQ(StoredCoins(), coins);
        Restart();
    }
}

// The server already knows that he is back, so no other device would give it to him.
TEST_F(SessionTest, TheGiftForComingBackIsSentAtOnce)
{
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    auto coins = StoredCoins();
    Restart();
    // Four days later, in ticks of the clock.
    clocks.Step(clocks.UtcTicks() + 4 * 86400 * TimeSpan::PerSecond);
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    ASSERT_TRUE(PassUntil([&] {
        // Closed again and again inside the condition, because the next popup can't come while
        // another one is showing.
        PopupsManager::Instance()->HideAllPopups(false); // the daily gift comes first
        return Profile()->Coins() > coins;
    }, 20));
    // A few frames have to be enough, so the coins can't have waited for a later upload.
    Frames(5);
    EXPECT_EQ(StoredCoins(), Profile()->Coins());
}

TEST_F(SessionTest, AProfileFromAnotherDeviceWaitsForTheEndOfTheRound)
{
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    Pass(4);
    server->weather.isReachable = false;
    // The session has to notice that it is offline before the tablet plays.
    Wait(Session()->GetTime());
    // The higher DataVersion marks the tablet's copy as the newer one, with 5000 coins more.
    PlayOnTablet([](PlayerData& copy) { copy.Coins += 5000; ++copy.DataVersion; });
    auto before = Profile()->Coins();
    // Stands for a round being played, in which the game can't be paused.
    ApplicationManager::Instance()->SetCanPauseGame(false, "Round");
    server->weather.isReachable = true;
    Pass(8);
    if(auto question = PopupsManager::Instance()->FindPopup<ConnectionConflictPopupController>()) question->OnYesClick();
    Pass(8);
    // He has already chosen this device, but the other profile isn't loaded in the middle of a
    // round. Until then the session stays offline and no loading screen covers the game.
    EXPECT_EQ(Profile()->Coins(), before);
    EXPECT_FALSE(LoadingScreen::Instance()->IsShowing() || IsOnline());
    ApplicationManager::Instance()->SetCanPauseGame(true, "Round");
    ASSERT_TRUE(PassUntil(IsReady));
    EXPECT_EQ(Profile()->Coins(), before + 5000);
    TakeComplaints();
}

// ---- Killed at any moment

TEST_F(SessionTest, AKillAtAnyMomentCostsNothing)
{
    // A folder next to the game's own, not inside it, so the copy doesn't contain itself.
    auto killed = folder;
    killed += "-killed";
    // Kills after 1, 4, 7 and so on up to 58 frames, so that they meet different moments of the
    // start and the sign-in.
    for(int frames = 1; frames < 60; frames += 3) {
        Begin();
        PassUntil([] { return Profile() && Profile()->IsInitialized(); });
        Profile()->AddCoins(10, "test", false);
        // These coins are on the disk now, so no later kill may take them away.
        preferences.Flush();
        auto coins = Profile()->Coins();
        Frames(frames);
        std::error_code torn;
        do { // repeated if a file is renamed during the copy
            std::filesystem::remove_all(killed);
            std::filesystem::copy(folder, killed, std::filesystem::copy_options::recursive, torn);
        } while(torn);
        // Closing the game may write files, which a killed one couldn't do. That is why the folder
        // is replaced by the copy from before.
        Restart();
        std::filesystem::remove_all(folder);
        std::filesystem::rename(killed, folder);
        preferences.Reload();
        Begin();
        ASSERT_TRUE(PassUntil(IsReady)) << frames;
        // There may be more than before, since a start can bring gifts, but not less.
        EXPECT_GE(Profile()->Coins(), coins) << frames;
        Restart();
    }
}

TEST_F(SessionTest, WhatADamagedFileHasForgottenComesBackFromTheServer)
{
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    Restart();
    Begin(); // this start leaves the file as it is
    ASSERT_TRUE(PassUntil(IsReady));
    Profile()->AddCoins(5000, "test", false);
    auto coins = Profile()->Coins();
    // Repeated until the coins are on the server, for the damaged file won't have them.
    EXPECT_TRUE(PassUntil([&] { return Session()->TrySendChanges() && StoredCoins() == coins; }));
    Restart();
    auto file = folder / "preferences.json";
    auto text = Files::Read(file);
    // The quote and the first four letters of the key are overwritten, which leaves a file of the
    // same length that is no valid JSON any more.
    text.replace(text.find("\"moneyCount\""), 5, "#####");
    Files::Write(file, text);
    preferences.Reload();
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    EXPECT_EQ(Profile()->Coins(), coins);
    TakeComplaints();
}

// Random combinations of failures, missing answers, rounds, a second device and restarts. The
// player loses nothing, and is online at the end.
TEST_F(SessionTest, TroublesThatMeetCostNothing)
{
    constexpr auto Calls = std::to_array({"Login", "LockIfFree", "LockAccount", "GetUserData", "UpdateUserData", "GetPlayerProfile",
        "UpdateDisplayName", "GetTime", "GetFriendsList"});
    std::int64_t coins = 0;
    auto any = [](int count) { return engine::random.Range(0, count - 1); };
    // A round is imitated by forbidding the pause, which makes the session put off what it can't
    // do during one.
    auto setRound = [](bool isInRound) { ApplicationManager::Instance()->SetCanPauseGame(!isInRound, "Round"); };
    auto answer = [] { if(auto question = PopupsManager::Instance()->FindPopup<ConnectionConflictPopupController>()) question->OnYesClick(); };
    const std::vector<std::pair<const char*, std::function<void()>>> events{
        {"coins", [&] { Profile()->AddCoins(10, "test", false); coins += 10; }},
        {"failures", [&] { server->weather.failures[Calls[std::size_t(any(Calls.size()))]].resize(std::size_t(any(4)), Error::Unknown); }},
        {"silence", [&] { server->weather.silent = {Calls[std::size_t(any(Calls.size()))]}; }}, {"answers", [&] { server->weather.silent.clear(); }},
        {"network", [&] { server->weather.isReachable = !server->weather.isReachable; }},
        {"slowness", [&] { server->weather.latency = 1 + any(40); }}, {"a round", [&] { setRound(true); }},
        {"its end", [&] { setRound(false); }}, {"an upload", [&] { Session()->TrySendChanges(); }},
        {"a question", [&] { Session()->GetTime().Forget(); }}, {"the tablet", [&] { if(IsOnline()) LockWithTablet(); }},
        {"a restart", [&] { preferences.Flush(); Restart(); Begin(); PassUntil([] { return Profile() && Profile()->IsInitialized(); }); }}};
    for(int seed = 1; seed <= 4; ++seed) {
        std::string story;
        Begin();
        ASSERT_TRUE(PassUntil(IsReady));
        coins = Profile()->Coins();
        for(int step = 0; step < 25; ++step) {
            // Seeded anew for each step, as 2003 for step 3 of seed 2, so the choice of events
            // doesn't depend on how many random numbers the game has used.
            engine::random.Seed(std::uint64_t(seed * 1000 + step));
            auto& [name, happens] = events[std::size_t(any(int(events.size())))];
            story += fmt::format("{}, ", name);
            happens();
            Pass(any(6));
            answer();
            // Checked after each event and not just at the end, so the story stops at the one that
            // did the damage.
            ASSERT_EQ(Profile()->Coins(), coins) << story;
        }
        server->weather = {};
        setRound(false);
        EXPECT_TRUE(PassUntil([&] { answer(); return IsReady(); }, 120)) << story;
        Profile()->AddCoins(1, "test", false);
        // The coin is a fresh change that has to arrive. Sending is tried again and again because
        // an upload may have to wait, and a question may still be open.
        PassUntil([&] { answer(); return Session()->TrySendChanges() && StoredCoins() == coins + 1; }, 30);
        EXPECT_EQ(StoredCoins(), coins + 1) << story;
        TakeComplaints();
        Restart();
    }
}

// ---- For good

TEST_F(SessionTest, ADeletedAccountIsGoneOnBothSides)
{
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    Profile()->AddCoins(700, "test", false);
    // The deletion fails along with its repetition, so the account has to stay on the server and
    // the session keeps its id.
    server->weather.failures["DeleteMyAccount"] = {Error::Unknown, Error::Unknown};
    EXPECT_FALSE(Wait(Session()->DeleteAccount()));
    EXPECT_NE(Session()->PlayFabId(), "");
    ASSERT_TRUE(PassUntil(IsOnline)) << "his device finds the account again";
    EXPECT_GE(StoredCoins(), 700);
    TakeComplaints();

    EXPECT_TRUE(Wait(Session()->DeleteAccount()));
    // A change after the deletion must not bring the account back to life.
    Profile()->AddCoins(50, "test", false);
    Pass(10);
    EXPECT_FALSE(IsOnline());
    EXPECT_TRUE(server->Server()->Data().Accounts.empty());
    Restart();
    // Writing has been blocked since the deletion and would stay so over the restart.
    PersistenceManager::SetIsWriteBlocked(false);
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    EXPECT_LT(Profile()->Coins(), 700 * 10);
    // Both count from the beginning: the player is a new one, not the old one with fewer coins.
    EXPECT_EQ(Profile()->Statistic().LaunchNumber, 1);
    EXPECT_EQ(Profile()->Statistic().DatabaseStatistic->Sessions, 1);
}

// ---- Others

TEST_F(SessionTest, WhatHeFoundInAClosedRoomWaitsForHimThere)
{
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    auto room = GameContext::GameFlow->AllGames().back()->Name; // the last one that opens
    Profile()->AddPartPuzzle(7, room);
    Profile()->AddSpecialPattern(room, 2);
    // Looks the room up anew in each call, because a restart replaces the objects of the game.
    // Whether it is locked is also found out anew, so a new level shows its effect.
    auto shown = [&] {
        auto game = GameContext::GameFlow->AllGames().back();
        auto popup = ShowPuzzleInfo(game, Profile()->IsRoomLocked(*game, *GameContext::GameFlow));
        return popup->Owner().Find("count")->Get<Label>()->Text();
    };
    Restart();
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    // The parts are stored but not shown as long as the room is closed. The 7 is 1 + 2 + 4, three
    // parts, which appear as 3/12 once the level opens the room.
    EXPECT_EQ(shown(), "0/12");
    EXPECT_EQ(Profile()->GetSpecialPatterns(room), 2);
    Profile()->Experience().SetLevel(99);
    EXPECT_EQ(shown(), "3/12");
}

TEST_F(SessionTest, ANameThatIsTooLongForTheFieldStays)
{
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    std::string name = "Hazel of the Lantern Pond";
    Profile()->PersonalData().SetName(name, false);
    // Opening and closing the popup without typing must not write the shortened text of the field
    // back into the profile.
    ShowProfilePopup()->HideInternal(false);
    EXPECT_EQ(Profile()->PersonalData().CurrentName, name);
}

TEST_F(SessionTest, WhoKeepsHisProfileToHimselfIsReadByNobody)
{
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    auto isPublic = [&](const char* key) { return Account().Data[key].Permission == UserDataPermission::Public; };
    Pass(4);
    EXPECT_TRUE(isPublic("Experience"));
    // The permission is stored with each key. Switching it has to send all of these texts again,
    // even those whose content is still the same.
    Profile()->PersonalData().Set(&PersonalDataFields::IsPublic, false);
    Session()->TrySendChanges();
    Pass(4);
    for(auto key : {"Experience", "PersonalData", "Puzzles12", "Statistic"}) EXPECT_FALSE(isPublic(key)) << key;
}

TEST_F(SessionTest, FriendsAndGiftsAreThereAtOnce)
{
    Begin();
    ASSERT_TRUE(PassUntil(IsReady));
    auto friends = Wait(Session()->GetFriendsList());
    ASSERT_TRUE(friends);
    ASSERT_EQ(friends->size(), 2u);
    auto& first = friends->front();
    EXPECT_FALSE(first.Name.empty() || first.Avatar.empty() || first.Country.empty());
    // A player who asked for friendship gives nothing until he is accepted. With the new tag his
    // two gifts of the first day arrive.
    EXPECT_TRUE(Wait(Session()->SetFriendTags(first.PlayFabId, {"accepted"})));
    EXPECT_EQ(Wait(Session()->GetUserInventory())->size(), 2u);
    EXPECT_EQ(Wait(Session()->GetFriendInfo(first.PlayFabId))->PersonalData.CurrentName, first.Name);
    // The error is named as an expected one. It therefore becomes an answer, and the session stays
    // connected.
    auto nobody = Wait(Session()->GetPlayerProfile("NOBODY", {Error::PlayerNotInGame}));
    EXPECT_TRUE(nobody.IsWrongUserId && !nobody.Friend);
    EXPECT_TRUE(IsOnline());
}
