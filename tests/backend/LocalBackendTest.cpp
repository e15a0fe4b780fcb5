/*
 * Checks the local backend directly, without a session or a running game. A LocalBackend is one
 * device, and several of them can share a LocalServer, which holds the accounts and keeps them in
 * backend.dat. A device signs in, gets a ticket and sends it along with its cloud functions;
 * reading its own profile through them also needs the account's lock. Simulated players fill the
 * leaderboard, agree to friendships and give gifts. Answers come in later frames, so the helpers
 * run the frames until an answer is there.
 */
#include "backend/LocalBackend.h"
#include "backend/PlayFabPlayerConverter.h"
#include "backend/SimulatedPlayers.h"
#include "engine/Json.h"
#include "tests/model/Profile.h"

using namespace bingo;

namespace {

using Error = GameServer::Error;
using Identity = GameServer::Identity;

struct LocalBackendTest : Profile {
    LocalBackendTest()
    {
        config.SocialConfig.BingosGiftItemId = "chips";
        config.SocialConfig.PowerupsGiftItemId = "powerups";
    }

    template<class T> T Wait(Task<T> answer)
    {
        EXPECT_FALSE(answer.IsDone()) << "no answer comes inside the call";
        PassUntil([&] { return answer.IsDone(); });
        return answer.Result();
    }
    // Gives the code of a Failure, or nothing if the call succeeds. An exception of another type
    // passes through and fails the test.
    template<class T> std::optional<Error> ErrorOf(Task<T> answer)
    {
        try { Wait(answer); }
        catch(const GameServer::Failure& failure) { return failure.code; }
        return std::nullopt;
    }

    // Creates the account if there is none yet. The ticket is kept under the device, where Execute
    // looks for it; a device that hasn't signed in would send an empty one.
    std::string SignIn(Held<LocalBackend> device, const std::string& id)
    {
        auto login = Wait(device->Login(Identity::AndroidDevice, id, true));
        tickets[device.Get()] = login.SessionTicket;
        return login.PlayFabId;
    }
    // An error of the function is left in the error field, which the next call overwrites. The
    // caller then gets a default Response, so its fields say nothing until the error has been
    // checked.
    template<class Response = ResponseDto, class Request = RequestDto> Response Execute(Held<LocalBackend> device,
        const std::string& function, Request request = {})
    {
        request.Token = tickets[device.Get()];
        auto result = Wait(device->ExecuteCloudScript(function, ToJson(request)));
        error = result.Error;
        return error.empty() ? FromJson<Response>(WriteJson(result.FunctionResult)) : Response();
    }
    // Without a token it asks for the lock in case it is free. With the token from a refusal it
    // takes the lock away from its holder. One key is asked for, and the answer should contain
    // just that one.
    GetUserDataResponseDto Lock(Held<LocalBackend> device, const std::string& id, const std::string& lastToken = "")
    {
        LockAccountRequestDto request;
        request.DeviceID = request.Model = id;
        request.Keys = {"DataVersion"};
        if(!lastToken.empty()) request.LastToken = lastToken;
        return Execute<GetUserDataResponseDto>(device, lastToken.empty() ? "LockIfFree" : "LockAccount", request);
    }
    // Writes the whole profile, one text for each key. The account has to be locked by this device
    // first, as the callers do.
    void Upload(Held<LocalBackend> device, const PlayerData& player, UserDataPermission permission = UserDataPermission::Public)
    {
        UpdateUserDataRequestDto request;
        request.Data = PlayFabPlayerConverter().ToDictionary(player);
        request.Permission = permission;
        EXPECT_TRUE(Execute(device, "UpdateUserData", request).Result);
    }

    Held<LocalBackend> phone = New<LocalBackend>();
    std::map<const LocalBackend*, std::string> tickets;
    std::string error;
};

}

TEST_F(LocalBackendTest, ADeviceAlwaysFindsItsAccountAgain)
{
    auto id = SignIn(phone, "phone");
    EXPECT_EQ(id.size(), 16u);
    // The account's id follows from the device's id. That is why the same account is found again
    // after the link or even the file is lost.
    EXPECT_EQ(id, LocalServer::PlayerIdOf("phone"));
    EXPECT_FALSE(Wait(phone->Login(Identity::AndroidDevice, "phone", true)).NewlyCreated);
    EXPECT_EQ(ErrorOf(phone->Login(Identity::AndroidDevice, "tablet", false)), Error::AccountNotFound);
    EXPECT_EQ(ErrorOf(phone->Login(Identity::AndroidDevice, "", true)), Error::InvalidParameters);

    Wait(phone->Unlink(Identity::AndroidDevice, "phone")); // as if a deletion had stopped half-way
    EXPECT_EQ(ErrorOf(phone->Unlink(Identity::AndroidDevice, "phone")), Error::DeviceNotLinked);
    EXPECT_FALSE(Wait(phone->Login(Identity::AndroidDevice, "phone", true)).NewlyCreated);

    // Pending changes are written first, so the damaged bytes below are the last thing that gets
    // into the file.
    phone->Server()->File().SaveIfDirtySync();
    Files::Write(folder / "backend.dat", "\x93\xcf"); // cut off
    phone = New<LocalBackend>();
    EXPECT_EQ(SignIn(phone, "phone"), id);
    EXPECT_FALSE(TakeComplaints().empty());
}

TEST_F(LocalBackendTest, OneDeviceAtATimeHoldsTheAccount)
{
    // Both devices work on the same server, so one sees what the other has done.
    auto tablet = New<LocalBackend>(phone->Server());
    SignIn(phone, "phone");
    EXPECT_FALSE(Execute(phone, "GetUserData").Result) << "not without the lock";
    EXPECT_TRUE(Lock(phone, "phone").Result);
    EXPECT_TRUE(Lock(phone, "phone").Result) << "the game was killed and is back";
    Upload(phone, player->Data());

    // The tablet now belongs to the phone's account and signs in there, instead of getting an
    // account of its own.
    Wait(phone->Link(Identity::AndroidDevice, "tablet"));
    EXPECT_EQ(SignIn(tablet, "tablet"), LocalServer::PlayerIdOf("phone"));
    // The refusal names the holder and brings the token that is needed to take the lock over.
    auto refused = Lock(tablet, "tablet");
    EXPECT_FALSE(refused.Result);
    EXPECT_EQ(refused.Model, "phone");
    EXPECT_EQ(refused.Platform, "Android");
    auto taken = Lock(tablet, "tablet", refused.Token);
    EXPECT_TRUE(taken.Result);
    EXPECT_TRUE(taken.Data->contains("DataVersion"));
    EXPECT_EQ(taken.Data->size(), 1u);
    // The phone has lost the lock, and its next request is answered with the name of the new
    // holder.
    EXPECT_EQ(Execute(phone, "GetUserData").Model, "tablet");

    Execute(phone, "Nonsense");
    EXPECT_NE(error, "");
    EXPECT_EQ(ErrorOf(New<LocalBackend>(phone->Server())->GetFriendsList(false)), Error::Unknown) << "without a sign-in";
}

TEST_F(LocalBackendTest, OthersSeeWhatFollowsFromTheProfile)
{
    auto id = SignIn(phone, "phone");
    Lock(phone, "phone");
    auto own = player->Data();
    own.Experience.Level = 9;
    own.PersonalData.CurrentAvatar = "avatar_3";
    own.PersonalData.CountryCode = "FR";
    own.PersonalData.Frame = "avatar_frame_2";
    Upload(phone, own);

    // The tablet signs in but takes no lock: that isn't needed to read the profiles of others.
    auto tablet = New<LocalBackend>(phone->Server());
    SignIn(tablet, "tablet");
    auto profile = Wait(tablet->GetPlayerProfile(id));
    // The avatar stands before the '?', the country and the frame behind it, so one text carries
    // all three fields.
    EXPECT_EQ(profile.AvatarUrl, "avatar_3?c=FR&f=avatar_frame_2");
    EXPECT_EQ(profile.Statistics["Level"], 9);
    // A key that the account doesn't have is left out of the answer and is no error: three are
    // asked for, two come back.
    EXPECT_EQ(Wait(tablet->GetUserData(id, {"Experience", "Currencies", "Strange"})).size(), 2u);
    // The same data goes up again, just to change who may read it. Others then get an empty
    // answer, not a failure.
    Upload(phone, own, UserDataPermission::Private);
    EXPECT_TRUE(Wait(tablet->GetUserData(id, {"Experience", "Currencies"})).empty());
    EXPECT_EQ(ErrorOf(tablet->GetPlayerProfile("NOBODY")), Error::PlayerNotInGame);
}

TEST_F(LocalBackendTest, TheFairIsFullOfPeople)
{
    auto id = SignIn(phone, "phone");
    Lock(phone, "phone");
    Upload(phone, player->Data());
    // The player is one of the 99 and appears once. The best come first.
    auto near = Wait(phone->GetLeaderboardAroundPlayer("LevelMonthly", id, 99));
    EXPECT_EQ(near.size(), 99u);
    EXPECT_TRUE(std::ranges::is_sorted(near, std::greater(), [](auto& one) { return one.Statistics["LevelMonthly"]; }));
    EXPECT_EQ(std::ranges::count(near, id, &GameServer::PlayerProfile::PlayerId), 1);
    EXPECT_EQ(Wait(phone->GetLeaderboardAroundPlayer("LevelMonthly", id, 7)).size(), 7u);

    std::set<std::string> names;
    // A simulated player has to look like a real one: the converter must accept his texts, and his
    // numbers must fit together, with no more bingos than cards played.
    for(int number = 0; number < SimulatedPlayers::Count; ++number) {
        auto somebody = SimulatedPlayers::IdOf(number);
        names.insert(Wait(phone->GetPlayerProfile(somebody)).DisplayName);
        PlayerData data;
        EXPECT_TRUE(PlayFabPlayerConverter().UpdatePlayerData(data,
            Wait(phone->GetUserData(somebody, {"Experience", "PersonalData", "Puzzles12", "Statistic"}))));
        EXPECT_GT(data.Statistic.GetDays(), 10);
        EXPECT_GE(data.Statistic.CardsPlayed, data.Statistic.Bingo);
    }
    EXPECT_EQ(names.size(), std::size_t(SimulatedPlayers::Count));

    config.ImagesConfiguration = {12, "avatar_{0}"};
    std::map<std::string, int> faces;
    // Country and frame behind the '?' are cut off, so that "avatar_3?c=FR" and "avatar_3?c=DE"
    // count as the same face.
    for(auto& one : Wait(phone->GetLeaderboardAroundPlayer("LevelMonthly", id, 16))) ++faces[one.AvatarUrl.substr(0, one.AvatarUrl.find('?'))];
    for(auto& [face, count] : faces) EXPECT_LE(count, 2) << "those of a round can be told apart";
}

TEST_F(LocalBackendTest, FriendsAnswerAndBringGifts)
{
    SignIn(phone, "phone");
    Lock(phone, "phone");
    auto requests = Wait(phone->GetFriendsList(false));
    ASSERT_EQ(requests.size(), 2u);
    for(auto& one : requests) EXPECT_EQ(one.Tags, std::vector<std::string>{"requester"});
    EXPECT_TRUE(Wait(phone->GetUserInventory()).empty()) << "who isn't a friend yet gives nothing";

    // A simulated player agrees at once, so the answer already has the tag "accepted".
    auto other = SimulatedPlayers::IdOf(7);
    AddFriendDto add;
    add.FriendId = other;
    EXPECT_EQ(Execute<AddFriendResponseDto>(phone, "AddFriend", add).FriendTags, std::vector<std::string>{"accepted"});
    // These refusals come as a code inside an ordinary answer; the call itself doesn't fail.
    EXPECT_EQ(Execute<AddFriendResponseDto>(phone, "AddFriend", add).ErrorCode, int(Error::AlreadyFriends));
    add.FriendId = "NOBODY";
    EXPECT_EQ(Execute<AddFriendResponseDto>(phone, "AddFriend", add).ErrorCode, int(Error::AccountNotFound));
    add.FriendId = LocalServer::PlayerIdOf("phone");
    EXPECT_EQ(Execute<AddFriendResponseDto>(phone, "AddFriend", add).ErrorCode, int(Error::InvalidParameters));

    // One friend brings two gifts a day, and they pile up for five days: 2 in the first pass, 4 in
    // the second, 10 from the fifth on. The clock is moved at the end of a pass, so the first one
    // runs on the present day.
    for(int day = 1; day <= 7; ++day) {
        auto gifts = Wait(phone->GetUserInventory());
        EXPECT_EQ(gifts.size(), std::size_t(std::min(day, 5) * 2)) << day;
        EXPECT_EQ(Wait(phone->GetUserInventory()).size(), gifts.size()) << "once a day";
        EXPECT_EQ(gifts.back().CustomData.at("SenderId"), other);
        phone->weather.clockOffset = TimeSpan::Days(day);
    }
    ClaimGiftsDto claim;
    for(auto& gift : Wait(phone->GetUserInventory())) claim.Items.push_back({gift.ItemId, other, gift.ItemInstanceId, true});
    // The gifts are gone after the first claim, yet the second has to succeed, too. Otherwise a
    // player whose answer got lost couldn't finish his claim.
    for(int time = 0; time < 2; ++time) EXPECT_TRUE(Execute(phone, "ClaimGifts", claim).Result) << "sent again, since the answer got lost";
    // Today's gifts have been handed out already and aren't made again.
    EXPECT_TRUE(Wait(phone->GetUserInventory()).empty());
}

TEST_F(LocalBackendTest, TwoPlayersSendEachOtherGifts)
{
    auto tablet = New<LocalBackend>(phone->Server());
    auto first = SignIn(phone, "phone"), second = SignIn(tablet, "tablet");
    Lock(phone, "phone");
    Lock(tablet, "tablet");
    AddFriendDto add;
    add.FriendId = second;
    add.PlayerId = "somebody else"; // the session's ticket counts, not this field
    // Unlike a simulated player, a real one isn't taken to agree: he finds a request in his list.
    Execute<AddFriendResponseDto>(phone, "AddFriend", add);
    EXPECT_EQ(tablet->Server()->Data().Accounts[second].Friends[first], std::vector<std::string>{"requester"});

    SendGiftsDto send;
    // A receiver who doesn't exist is passed over, and the other one still gets his gift.
    send.Friends = {second, "NOBODY"};
    send.ItemId = "chips";
    send.SenderName = "Hazel";
    Execute(phone, "SendGifts", send);
    auto gifts = Wait(tablet->GetUserInventory());
    ASSERT_EQ(gifts.size(), 1u);
    EXPECT_EQ(gifts[0].CustomData, (std::map<std::string, std::string>{{"SenderId", first}, {"SenderName", "Hazel"}}));

    ClaimGiftsDto claim;
    claim.SenderName = "Otis";
    // The kind and the sender are wrong on purpose. The server goes by the gift's instance id, so
    // the phone gets "chips" back, not "powerups".
    claim.Items = {{"powerups", "SOMEBODY ELSE", gifts[0].ItemInstanceId, true}};
    Execute(tablet, "ClaimGifts", claim);
    auto back = Wait(phone->GetUserInventory());
    ASSERT_EQ(back.size(), 1u);
    EXPECT_EQ(back[0].ItemId, "chips");

    // The deletion makes the tablet's ticket useless. It also takes the player out of his friend's
    // list, together with the gift that he had sent back.
    Execute(tablet, "DeleteMyAccount");
    EXPECT_EQ(ErrorOf(tablet->GetFriendsList(false)), Error::Unknown);
    EXPECT_FALSE(phone->Server()->Data().Accounts[first].Friends.contains(second));
    EXPECT_TRUE(Wait(phone->GetUserInventory()).empty());
}

TEST_F(LocalBackendTest, WhatCantBeWrittenHasntHappened)
{
    SignIn(phone, "phone");
    Lock(phone, "phone");
    std::filesystem::create_directories(folder / "backend.dat"); // a folder in its place: the file can't be saved
    AddFriendDto add;
    add.FriendId = SimulatedPlayers::IdOf(7);
    // The function reports an error and the change is taken back, so the list still has its two
    // requests.
    Execute<AddFriendResponseDto>(phone, "AddFriend", add);
    EXPECT_NE(error, "");
    EXPECT_EQ(ErrorOf(phone->SetFriendTags(add.FriendId, {"accepted"})), Error::Unknown);
    EXPECT_EQ(Wait(phone->GetFriendsList(false)).size(), 2u);
    Upload(phone, player->Data()); // the profile can still be uploaded, because the device has a copy
    std::filesystem::remove_all(folder / "backend.dat");
    Execute<AddFriendResponseDto>(phone, "AddFriend", add);
    EXPECT_EQ(error, "");
    TakeComplaints();
}
