/*
 * Answers the game's questions to its server and passes on what the player does while a session is
 * up. A listener that isn't null marks that state: without it, questions about players, gifts and
 * the time get an empty or false answer at once, and a failed request ends in the same answer
 * instead of an exception. Ask serves calls to the GameServer interface and Tell serves functions
 * run by name, both through the queue in requests. Signing in elsewhere only forms a wish for
 * SignInAgain. DeleteAccount is the last step of a run, since it blocks further storage.
 */
#include "backend/PlayFabManager.h"
#include "backend/AccountPopups.h"
#include "backend/Device.h"
#include "backend/FacebookManager.h"
#include "backend/LocalServer.h"
#include "backend/PlayFabAccountDeleter.h"
#include "backend/PlayerSynchronisation.h"
#include "backend/SignInWithAppleManager.h"
#include "core/BingoConfig.h"
#include "core/Configuration.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(PlayFabManager);

using Error = GameServer::Error;

// ---- Asking. Whatever the failure is, it has been reported, and the caller gets nothing.

template<class T> Task<std::optional<T>> PlayFabManager::Ask(std::string name, Dictionary about, std::function<Task<T>(GameServer&)> send)
{
    // Ask is a template defined in this source file, so another one that used it wouldn't link.
    // Its parameters are taken by value: they live in the coroutine's frame and outlast the
    // caller's temporaries while the request is waiting.
    if(!listener) co_return std::nullopt;
    try { co_return co_await requests->Call<T>(name, about, send); }
    catch(const std::exception&) { co_return std::nullopt; }
}

// Runs a server function by its name and turns the outcome into true or false. The request is
// copied into the coroutine, so SendGifts and ClaimGifts can return the task although their own
// DTO is gone by then. True means only that Execute ended without an exception; no content of an
// answer is looked at.
template<class Request> Task<bool> PlayFabManager::Tell(std::string function, Request request)
{
    if(!listener) co_return false;
    try { co_await requests->Execute(function, request); }
    catch(const std::exception&) { co_return false; }
    co_return true;
}

// ---- The player

// Without a session, this is the id that the device's account would get.
std::string PlayFabManager::PlayFabId() const
{
    auto stored = PlayerSynchronisation::StoredPlayFabId();
    // A stored id wins in every mode. Only the disabled mode derives one from the device;
    // otherwise a missing id gives an empty string, which callers have to expect.
    return stored.empty() && mode == PlayfabMode::Disabled ? LocalServer::PlayerIdOf(DeviceIdentity::GetDeviceId()) : stored;
}

bool PlayFabManager::TrySendChanges()
{
    if(listener) listener->SendChanges();
    return bool(listener);
}

void PlayFabManager::UpdateStatistic(const PlayingHabits& habits)
{
    if(!Configuration::Instance().enableServerStatistic) return;
    using Habits = PlayingHabits;
    static constexpr std::pair<const char*, MiddleValue Habits::*> averages[]{
        {"NumbersMissedRate", &Habits::NumbersMissedRate}, {"UncalledNumberRate", &Habits::UncalledNumberRate},
        {"FixUncalledNumberDelay", &Habits::FixUncalledNumberDelay}, {"ClaimBingoDelayStandardPatterns", &Habits::ClaimBingoDelayStandardPatterns},
        {"MissedBingoRateStandardPatterns", &Habits::MissedBingoRateStandardPatterns},
        {"BingoCombinationDefinitionErrorStandardPatterns", &Habits::BingoCombinationDefinitionErrorStandardPatterns},
        {"ClaimBingoDelaySpecialPattern", &Habits::ClaimBingoDelaySpecialPattern},
        {"MissedBingoRateSpecialPattern", &Habits::MissedBingoRateSpecialPattern},
        {"BingoCombinationDefinitionErrorSpecialPattern", &Habits::BingoCombinationDefinitionErrorSpecialPattern},
        {"BoosterActivationDelay", &Habits::BoosterActivationDelay}, {"BoostersPurchasedInRound", &Habits::BoostersPurchasedInRound},
        {"CardsPerRound", &Habits::CardsPerRound}, {"BonusWheelDoubleRewardRate", &Habits::BonusWheelDoubleRewardRate},
        {"RoundsPerDay", &Habits::RoundsPerDay}, {"LastRoomPlayRate", &Habits::LastRoomPlayRate},
        {"BoughtCoinsForMoneyPerRound", &Habits::BoughtCoinsForMoneyPerRound},
        {"BoughtBoostersForMoneyPerRound", &Habits::BoughtBoostersForMoneyPerRound},
        {"BoughtBingoForCoinPerRound", &Habits::BoughtBingoForCoinPerRound},
        {"BoughtBoostersForCoinsPerRound", &Habits::BoughtBoostersForCoinsPerRound},
        {"FreeCoinsPerRound", &Habits::FreeCoinsPerRound}};
    UpdatePlayerStatisticsDto request;
    auto add = [&](const std::string& name, const MiddleValue& average) {
        // The statistics are sent as whole numbers, so three decimals are kept by scaling: an
        // average of 0.25 becomes 250, and 2.5 becomes 2500.
        request.Statistics.push_back({name, Saturate<int>(average.Value * 1000)});
    };
    auto delays = habits.MarkNumberDelays;
    // This changes a copy. With delays for two cards, entries 3 and 4 get default values, and a
    // fifth would be cut off, so MarkNumberDelays1 to MarkNumberDelays4 are in each request.
    delays.resize(4); // one for each card
    for(std::size_t card = 0; card < delays.size(); ++card) add(fmt::format("MarkNumberDelays{}", card + 1), delays[card]);
    for(auto& [name, average] : averages) add(name, habits.*average);
    Tell("UpdatePlayerStatistics", request).Forget();
}

void PlayFabManager::SetDisplayName(const std::string& name) { SendDisplayName(GetDisplayName(name)).Forget(); }

// A refused name doesn't end the session.
Task<> PlayFabManager::SendDisplayName(std::string name)
{
    if(!listener) co_return;
    std::string refusal;
    try {
        // The last argument is asked about an error code and accepts each one, which is how a
        // refused name stays without consequences for the session.
        co_await requests->Call<void>("UpdateUserTitleDisplayName", {{"DisplayName", name}},
            [=](GameServer& server) { return server.UpdateDisplayName(name); }, [](Error) { return true; });
    }
    catch(const GameServer::Failure& failure) { refusal = failure.what(); }
    catch(const std::exception&) {}
    if(!refusal.empty()) Logger::LogErrorFormat("The server refuses the name: {0}", "PLAY_FAB", {refusal});
}

Task<std::optional<DateTime>> PlayFabManager::GetTime()
{
    return Ask<DateTime>("GetTime", {}, [](GameServer& server) { return server.GetTime(); });
}

// ---- Other players

// Offline, the known users are kept, but not more than asked for.
void PlayFabManager::UpdateUsers(int count)
{
    // A count of -5 becomes 0, and 250 becomes 99. The list is only shortened here; new players
    // come when FindUsers has its answer, so LastUsers() can still return the former ones for a
    // while.
    count = std::clamp(count, 0, MostUsers);
    if(lastUsers.size() > std::size_t(count)) lastUsers.resize(std::size_t(count));
    FindUsers(count).Forget();
}

Task<> PlayFabManager::FindUsers(int count)
{
    auto own = PlayFabId();
    auto players = co_await Ask<std::vector<GameServer::PlayerProfile>>("GetLeaderboardAroundPlayer", {{"MaxResultsCount", count}},
        [=](GameServer& server) { return server.GetLeaderboardAroundPlayer("LevelMonthly", own, count); });
    std::vector<User> users;
    // The player himself and profiles without a picture are left out, so fewer than count may
    // remain: of 10 entries, his own and two without a picture leave 7. If none remains, the
    // former list is kept.
    for(auto& profile : players.value_or(std::vector<GameServer::PlayerProfile>()))
        if(profile.PlayerId != own && !profile.AvatarUrl.empty()) users.push_back(UserFromAvatarUrl(profile.AvatarUrl, config->FramesConfig));
    if(!users.empty()) lastUsers = users;
}

// There are three outcomes: Friend is set, IsWrongUserId is true, or neither. The last one, as
// when offline, says nothing about the id, so a caller mustn't take it for a wrong one.
Task<PlayFabManager::ProfileAnswer> PlayFabManager::GetPlayerProfile(std::string playFabId, std::vector<Error> ignoreCodes)
{
    ProfileAnswer answer;
    if(!listener) co_return answer;
    try {
        auto profile = co_await requests->Call<GameServer::PlayerProfile>("GetPlayerProfile", {{"PlayFabId", playFabId}},
            [=](GameServer& server) { return server.GetPlayerProfile(playFabId); },
            [=](Error error) { return std::ranges::find(ignoreCodes, error) != ignoreCodes.end(); });
        answer.Friend = FriendFromProfile(profile, config->FramesConfig);
    }
    catch(const GameServer::Failure& failure) {
        // An id that no player of this game has and one that the server rejects as a parameter
        // both count as wrong.
        answer.IsWrongUserId = failure.code == Error::PlayerNotInGame || failure.code == Error::InvalidParameters;
    }
    catch(const std::exception&) {}
    co_return answer;
}

Task<std::optional<PlayerData>> PlayFabManager::GetFriendInfo(std::string playFabId)
{
    auto texts = co_await Ask<PlayFabPlayerConverter::Containers>("GetUserData", {{"PlayFabId", playFabId}},
        [=](GameServer& server) { return server.GetUserData(playFabId, {"Experience", "PersonalData", "Puzzles12", "Statistic"}); });
    PlayerData data;
    // One unreadable container is enough to return nothing, since its values in data would be mere
    // defaults and look like those of a real player.
    if(!texts || !PlayFabPlayerConverter().UpdatePlayerData(data, *texts)) co_return std::nullopt;
    co_return data;
}

Task<std::optional<std::vector<FriendData>>> PlayFabManager::GetFriendsList()
{
    bool withFacebook = FacebookManager::IsLoggedIn() && player->ConnectedToFacebook();
    auto entries = co_await Ask<std::vector<GameServer::FriendInfo>>("GetFriendsList", {},
        [=](GameServer& server) { return server.GetFriendsList(withFacebook); });
    // Nothing means that the list couldn't be fetched, while an empty list means that there are no
    // friends.
    if(!entries) co_return std::nullopt;
    std::vector<FriendData> friends;
    for(auto& entry : *entries) {
        auto& one = friends.emplace_back(FriendFromProfile(entry.Profile, config->FramesConfig));
        one.FacebookId = entry.FacebookId;
        one.Tags = entry.Tags;
    }
    co_return friends;
}

Task<std::optional<AddFriendResponseDto>> PlayFabManager::AddFriend(std::string friendId)
{
    if(!listener) co_return std::nullopt;
    AddFriendDto request;
    request.FriendId = friendId;
    request.PlayerId = PlayFabId();
    try { co_return co_await requests->Execute<AddFriendResponseDto>("AddFriend", request); }
    catch(const std::exception&) { co_return std::nullopt; }
}

Task<bool> PlayFabManager::SetFriendTags(std::string friendId, std::vector<std::string> tags)
{
    if(!listener) co_return false;
    try {
        co_await requests->Call<void>("SetFriendTags", {{"FriendPlayFabId", friendId}},
            [=](GameServer& server) { return server.SetFriendTags(friendId, tags); });
    }
    catch(const std::exception&) { co_return false; }
    co_return true;
}

// ---- Gifts

Task<std::optional<std::vector<GameServer::ItemInstance>>> PlayFabManager::GetUserInventory()
{
    return Ask<std::vector<GameServer::ItemInstance>>("GetUserInventory", {}, [](GameServer& server) { return server.GetUserInventory(); });
}

Task<bool> PlayFabManager::SendGifts(std::vector<std::string> friends, std::string itemId, std::string senderName)
{
    SendGiftsDto request;
    request.Friends = friends;
    request.ItemId = itemId;
    request.SenderName = senderName;
    return Tell("SendGifts", request);
}

Task<bool> PlayFabManager::ClaimGifts(std::vector<GiftItemDTO> gifts, std::string senderName)
{
    ClaimGiftsDto request;
    request.Items = gifts;
    request.SenderName = senderName;
    return Tell("ClaimGifts", request);
}

// ---- Accounts elsewhere

bool PlayFabManager::IsOnlineOrSayNo() const
{
    if(!listener) TryShowCheckInternetConnectionPopup(true);
    return bool(listener);
}

void PlayFabManager::FacebookLogin()
{
    if(IsOnlineOrSayNo() && FacebookManager::IsAvailable() && !player->ConnectedToFacebook())
        SignInAgain({.Way = SignInWish::Road::Facebook, .FromDialog = true});
}

void PlayFabManager::SignInWithApple()
{
    // The order matters: login is empty while nobody is signed in, so it is dereferenced only
    // after the online test.
    if(IsOnlineOrSayNo() && SignInWithAppleManager::Instance()->IsSignInWithAppleAvailable() && !login->LoginWithAppleId)
        SignInAgain({.Way = SignInWish::Road::AppleId, .FromDialog = true});
}

void PlayFabManager::FacebookLogout() { if(IsOnlineOrSayNo()) AskToLogOut().Forget(); }

Task<> PlayFabManager::AskToLogOut()
{
    bool isSure = co_await IsConfirmed(ShowFacebookLogoutPopup(), DestroyToken());
    // The connection is tested again, since it can be lost while the popup is open.
    if(!isSure || !listener || !FacebookManager::IsAvailable()) co_return;
    if(FacebookManager::IsLoggedIn()) FacebookManager::LogOut();
    if(!player->ConnectedToFacebook()) co_return;
    LoadingScreen::Show("PLAY_FAB");
    // Cleared before the next sign-in, because PlayerListener::WriteFacebookData sets this flag
    // only after a sign-in from a dialog.
    player->SetConnectedToFacebook(false);
    SignInAgain({.ForceLoginPopup = true});
}

// ---- For good

// There is no new sign-in afterwards, or the data still in memory would create a new account.
Task<bool> PlayFabManager::DeleteAccount()
{
    if(mode == PlayfabMode::Enabled && !IsOnlineOrSayNo()) co_return false;
    // Without a stored id the server is left out, and only the data on this device are deleted.
    bool isKnown = !PlayerSynchronisation::StoredPlayFabId().empty();
    try {
        if(isKnown && mode == PlayfabMode::Disabled) co_await SignInToLeave();
        if(isKnown) co_await New<PlayFabAccountDeleter>(requests)->DeleteAccount();
    }
    catch(const std::exception&) { co_return false; }
    // Reached only when the server's part is done or wasn't needed. A failure there has returned
    // before, so the local data are still complete and the player can try again.
    isOver = true;
    PersistenceManager::BlockWriteAndDeleteAll();
    if(auto offers = OffersManager::Instance()) offers->ForgetPlayer();
    if(attempt) attempt->Cancel();
    co_return true;
}

// A player who has taken back his consent has no session, but the server still has his account.
Task<> PlayFabManager::SignInToLeave()
{
    Open();
    login = co_await New<SignIn>(server, player, timeout, attempt->Token())->Run({.Way = SignInWish::Road::Guest});
    std::string holder;
    // C++ doesn't allow co_await inside a catch handler, so the holder's token is carried out of
    // it. Lock is then tried once more with that token; if this fails too, the exception reaches
    // DeleteAccount, which returns false and leaves the local data alone.
    try { co_await Lock(""); }
    catch(const AccountHeldElsewhere& elsewhere) { holder = elsewhere.Holder.Token; }
    if(!holder.empty()) co_await Lock(holder);
}

}
