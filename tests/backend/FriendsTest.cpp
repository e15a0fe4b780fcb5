/*
 * Plays the lists of friends and gifts against the local server, inside the whole running game.
 * The fixture signs a new player in and waits until his gifts are loaded, which brings his friends
 * along, so a test starts with both lists filled. Requests go from the lists through the session
 * to the server, whose weather records the calls and supplies failures. To compare a list with
 * what the server has stored, a test invalidates it and updates it again.
 */
#include "backend/GiftsList.h"
#include "backend/SimulatedPlayers.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "tests/backend/Session.h"

namespace {

// A new player in the lobby, with his lists of friends and gifts.
struct FriendsTest : SessionTest {
    FriendsTest()
    {
        Begin();
        EXPECT_TRUE(PassUntil(IsReady));
        EXPECT_TRUE(PassUntil([&] { return Gifts()->WasUpdatedFromServer(); })) << "the lobby's button asks for them";
    }
    static Ref<FriendsList> Friends() { return GameContext::FriendsList; }
    static Ref<GiftsList> Gifts() { return GameContext::GiftsList; }
    auto Calls(const std::string& name) { return std::ranges::count(server->weather.calls, name); }
    // Two failures, because a request that fails is sent a second time. A single one would be
    // hidden by that repetition.
    void Fail(const char* call) { server->weather.failures[call] = {Error::Unknown, Error::Unknown}; }
    // Looks the profile up first and adds what was found. The entry returned is read back from the
    // list afterwards, so it is the one that the list keeps.
    FriendData NewFriend(int number)
    {
        auto found = Wait(Friends()->LoadPlayerProfile(SimulatedPlayers::IdOf(number)));
        EXPECT_TRUE(Wait(Friends()->AddFriend(*found.Friend)).IsAdded);
        return *Friends()->TryGetFriend(SimulatedPlayers::IdOf(number));
    }
};

// A character stands for one gift from a sender of that name, and '-' for a gift without a name.
// "-A" makes two gifts, numbered 0 and 1, and the second comes from A.
ReceivedGifts GiftsFrom(std::string_view senders)
{
    ReceivedGifts gifts;
    for(char sender : senders) gifts.GiftItems.push_back({fmt::to_string(gifts.GiftItems.size()), "", sender == '-' ? "" : std::string(1, sender)});
    gifts.ProcessSendersNames();
    return gifts;
}

}

TEST_F(FriendsTest, TheListsAreRefreshedNotTooOften)
{
    auto asked = Calls("GetFriendsList");
    EXPECT_TRUE(Wait(Friends()->UpdateFromServer()));
    EXPECT_EQ(Calls("GetFriendsList"), asked) << "it has just answered";
    Pass(60);
    // Both calls start before there is an answer, so they have to share one request: the count
    // rises by one, not by two.
    auto first = Friends()->UpdateFromServer(), second = Friends()->UpdateFromServer();
    EXPECT_TRUE(Wait(first) && Wait(second));
    EXPECT_EQ(Calls("GetFriendsList"), asked + 1);

    Pass(60);
    auto known = Friends()->Invitations.size();
    Fail("GetFriendsList");
    // Updating the gifts also asks for the friends, so a failing friends list makes this return
    // false. The invitations known before stay as they were.
    EXPECT_FALSE(Wait(Gifts()->UpdateFromServer()));
    EXPECT_EQ(Friends()->Invitations.size(), known);
    EXPECT_TRUE(PassUntil(IsOnline, 60));
    EXPECT_TRUE(PassUntil([&] { return Friends()->WasUpdatedFromServer(); })) << "the next connection asks again";
    TakeComplaints();
}

TEST_F(FriendsTest, SomebodyBecomesAFriendAndLeaves)
{
    ASSERT_EQ(Friends()->Invitations.size(), 2u);
    auto first = Friends()->Invitations[0], second = Friends()->Invitations[1];
    EXPECT_TRUE(Wait(Friends()->AddFriend(first)).IsAdded) << "that says yes to his request";
    EXPECT_EQ(Friends()->TryGetFriend(first.PlayFabId)->Tags, std::vector<std::string>{"accepted"});
    EXPECT_TRUE(Wait(Friends()->DeclineInvitation(second)));
    EXPECT_TRUE(Friends()->TryGetRemovedFriend(second.PlayFabId));

    EXPECT_TRUE(Wait(Friends()->RemoveFriend(*Friends()->TryGetFriend(first.PlayFabId))));
    EXPECT_FALSE(Friends()->HasFriends());
    // The tag from before the removal is kept, and "restored" is put behind it.
    EXPECT_TRUE(Wait(Friends()->AddFriend(first)).IsAdded);
    EXPECT_EQ(Friends()->TryGetFriend(first.PlayFabId)->Tags, (std::vector<std::string>{"accepted", "restored"}));
    EXPECT_EQ(Calls("AddFriend"), 0) << "they know each other";

    // Without this the update could be answered from memory. Now the counts come from the server:
    // the restored friend in one list, the declined player in the other.
    Friends()->Invalidate();
    EXPECT_TRUE(Wait(Friends()->UpdateFromServer()));
    EXPECT_EQ(Friends()->Friends.size(), 1u);
    EXPECT_EQ(Friends()->RemovedFriends.size(), 1u) << "the server has it, too";
}

TEST_F(FriendsTest, AnybodyIsFoundByHisId)
{
    EXPECT_EQ(FriendsList::NormalizePlayfabId("  ab12\n"), "AB12");
    auto nobody = Wait(Friends()->LoadPlayerProfile("NOBODY"));
    EXPECT_TRUE(nobody.IsWrongUserId);
    EXPECT_TRUE(IsOnline()) << "a wrong id is no trouble with the server";
    auto one = NewFriend(7);
    EXPECT_FALSE(one.Name.empty());
    EXPECT_FALSE(one.IsOnlyFacebookFriend());
    // He is a friend by now, so his profile is found without a new request.
    auto asked = Calls("GetPlayerProfile");
    EXPECT_TRUE(Wait(Friends()->LoadPlayerProfile(one.PlayFabId)).Friend);
    EXPECT_EQ(Calls("GetPlayerProfile"), asked);
}

TEST(ReceivedGiftsTest, WhoGaveMostIsNamed)
{
    // In "ABBCABD" B gave three of the seven gifts, there are four senders, and five gifts count
    // as active. In "ABBA" both gave two, and B is expected. Gifts without a name add no sender
    // but are still active, so "--" has 0 senders and 2 active gifts.
    struct { const char* senders; const char* main; int count, active; } cases[]{
        {"ABBCABD", "B", 4, 5}, {"ABBA", "B", 2, 4}, {"--", "", 0, 2}, {"", "", 0, 0}, {"-A", "A", 1, 2}};
    for(auto& expected : cases) {
        auto gifts = GiftsFrom(expected.senders);
        EXPECT_EQ(gifts.MainSenderName, expected.main) << expected.senders;
        EXPECT_EQ(gifts.SendersCount, expected.count) << expected.senders;
        EXPECT_EQ(gifts.GetActiveItemsCount(), expected.active) << expected.senders;
    }
}

TEST_F(FriendsTest, TheFairsGiftComesEveryFewHours)
{
    auto chips = Profile()->Bingo();
    EXPECT_EQ(Gifts()->GetGiftsCount(false), 1);
    EXPECT_TRUE(Gifts()->ClaimGiftFromGame());
    EXPECT_FALSE(Gifts()->ClaimGiftFromGame()) << "a second tap";
    EXPECT_EQ(Profile()->Bingo(), chips + 10);
    EXPECT_EQ(Gifts()->GetNextMinGiftTime(false), TimeManager::UnixTime() + GiftsList::Config().GiftFromGameCooldown);
    // Counted from a claim 1000 seconds ahead, the cooldown would last longer than usual. Such a
    // time must not keep the gift away.
    auto ahead = TimeManager::UnixTime() + 1000;
    Profile()->Gifts().Set(&GiftsFields::LastClaimGameGiftTime, ahead);
    EXPECT_TRUE(Gifts()->HasGiftFromGame()) << "the clock was ahead";
}

TEST_F(FriendsTest, GiftsOfFriendsAreTakenAndGivenBack)
{
    auto one = NewFriend(7);
    NewFriend(8);
    // The gifts were loaded before these two became friends, so the list has to ask again.
    Gifts()->Invalidate();
    ASSERT_TRUE(Wait(Gifts()->UpdateFromServer()));
    EXPECT_EQ(Gifts()->GiftsOf(GiftMode::Bingos).SendersCount, 2);
    auto chips = Profile()->Bingo(), powerups = std::int64_t(Profile()->PowerupsCount());
    // The second argument asks for something to be sent back to the giver. That uses up his gift
    // of this kind for today, while the other kind stays free.
    auto taken = Gifts()->GetGiftsForClaim(GiftMode::Bingos, true);
    ASSERT_EQ(taken.size(), 2u);
    EXPECT_TRUE(taken[0].SendBack);
    EXPECT_TRUE(Wait(Gifts()->ClaimGifts(taken, {})));
    EXPECT_EQ(Profile()->Bingo(), chips + 2 * 5);
    EXPECT_FALSE(Gifts()->CanSendGift(one.PlayFabId, GiftMode::Bingos)) << "that was today's";
    EXPECT_TRUE(Gifts()->CanSendGift(one.PlayFabId, GiftMode::Powerups));
    EXPECT_TRUE(Gifts()->CanClaimGift(GiftMode::Powerups));

    // The repetition fails as well, so the claim ends without success and the powerups must not be
    // credited.
    server->weather.failures["ClaimGifts"] = {Error::Unknown, Error::Unknown};
    EXPECT_FALSE(Wait(Gifts()->ClaimGifts({}, Gifts()->GetGiftsForClaim(GiftMode::Powerups, false))));
    EXPECT_EQ(Profile()->PowerupsCount(), powerups) << "what the server hasn't written hasn't happened";
    TakeComplaints();
}

// The server has given the gifts, but its answer is lost.
TEST_F(FriendsTest, AClaimWithoutAnAnswerIsRepeated)
{
    // The game runs on in the first pass and is killed in the second. The second pass takes
    // another friend, since the chips of the first one are already claimed.
    for(bool isKilled : {false, true}) {
        NewFriend(isKilled ? 8 : 7);
        Gifts()->Invalidate();
        ASSERT_TRUE(Wait(Gifts()->UpdateFromServer()));
        auto chips = Profile()->Bingo();
        // Two empty answers, one for the request and one for its repetition. The server carries
        // the claim out all the same: its inventory has no such gift left.
        server->weather.lies["ClaimGifts"].resize(2);
        auto claim = Gifts()->ClaimGifts(Gifts()->GetGiftsForClaim(GiftMode::Bingos, false), {});
        // Reads the preferences again while the claim is under way, so the game has to manage with
        // what was saved by then.
        if(isKilled) preferences.Reload();
        EXPECT_FALSE(Wait(claim));
        EXPECT_EQ(Profile()->Bingo(), chips);
        EXPECT_FALSE(std::ranges::count(Account().Inventory, GiftsList::Config().BingosGiftItemId, &ServerAccount::Gift::ItemId));
        if(isKilled) {
            Restart();
            Begin();
        }
        // There may be no profile yet while the game starts, hence the first two conditions. One
        // gift is worth 5 chips.
        EXPECT_TRUE(PassUntil([&] { return Profile() && Profile()->IsInitialized() && Profile()->Bingo() == chips + 5; }, 60));
        Gifts()->Invalidate();
        EXPECT_TRUE(Wait(Gifts()->UpdateFromServer()));
        EXPECT_EQ(Profile()->Bingo(), chips + 5) << "once";
    }
    TakeComplaints();
}

TEST_F(FriendsTest, AFriendHasOneOfAKindADay)
{
    auto one = NewFriend(7);
    EXPECT_TRUE(Wait(Gifts()->SendGifts({GiftMode::Powerups, {one.PlayFabId}, "Hazel"})));
    auto next = Gifts()->GetNextSendTime(one.PlayFabId, GiftMode::Powerups);
    EXPECT_EQ(next, TimeManager::UnixTime() + GiftsList::Config().SendGiftCooldown);
    EXPECT_EQ(Gifts()->GetNextSendTime(one.PlayFabId, GiftMode::Bingos), 0);
    Profile()->Gifts().SentPowerupsGifts[one.PlayFabId] += 1000;
    EXPECT_TRUE(Gifts()->CanSendGift(one.PlayFabId, GiftMode::Powerups)) << "the clock was ahead";
}

// The player gets one reward for each friend that he has invited, and one for the friend who has invited him.
TEST_F(FriendsTest, InvitationsAreThankedFor)
{
    auto one = NewFriend(7);
    // This goes past the friends list, which has to be invalidated before it can see the new tags.
    EXPECT_TRUE(Wait(Session()->SetFriendTags(one.PlayFabId, {"accepted", "invite_reward"})));
    Friends()->Invalidate();
    EXPECT_TRUE(Wait(Gifts()->UpdateFromServer()));
    ASSERT_EQ(Friends()->GetFriendsWithTag(FriendTag::InviteReward).size(), 1u);
    auto chips = Profile()->Bingo();
    // Claiming exchanges the tag for "invite_reward_claimed", so the friend no longer turns up
    // among those with a reward waiting.
    EXPECT_TRUE(Wait(Gifts()->ClaimInvitationReward(Friends()->GetFriendsWithTag(FriendTag::InviteReward)[0], FriendTag::InviteReward)));
    EXPECT_EQ(Profile()->Bingo(), chips + 50);
    EXPECT_TRUE(Friends()->GetFriendsWithTag(FriendTag::InviteReward).empty());
    EXPECT_TRUE(HasTag(*Friends()->TryGetFriend(one.PlayFabId), "invite_reward_claimed"));
}
