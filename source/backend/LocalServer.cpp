/*
 * Keeps accounts, friendships, gifts and locks in one local store and answers as the game's server
 * would, filling the world with simulated players. Open must have finished before the other calls.
 * Login then gives out a ticket that leads to a session and, through it, to the account. The
 * game's own functions enter through Execute, which finds them by name, checks the account's lock
 * and converts their requests and answers from and to JSON. Changes are made in memory; the store
 * is marked for a later save, or LocalBackend writes it at once.
 */
#include "backend/LocalServer.h"
#include "backend/PlayFabPlayerConverter.h"
#include "backend/SimulatedPlayers.h"
#include "core/AtomicStorageAutoSaver.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Codecs.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Random.h"

namespace bingo {

using Error = GameServer::Error;
using Failure = GameServer::Failure;

namespace {

// Limits what simulated friends add. Gifts from real accounts go through Give, which doesn't
// count.
constexpr std::size_t MostGiftsWaiting = 5; // of a kind

// What a player and another are to each other.
namespace Tag {
// These texts must equal those in FriendTag, by which FriendsList sorts the server's answer into
// its lists.
constexpr auto Requester = "requester", Accepted = "accepted", Removed = "removed";
}

// The type_identity_t takes the second parameter out of deduction. T then comes from the vector
// alone, and a plain text constant can be compared with strings.
template<class T> bool Contains(const std::vector<T>& all, const std::type_identity_t<T>& one) { return std::ranges::find(all, one) != all.end(); }
// Somebody without tags counts as a friend, as in FriendsList::ListOf, and so does one with
// accepted or restored.
bool IsFriend(const std::vector<std::string>& tags) { return !Contains(tags, Tag::Removed) && !Contains(tags, Tag::Requester); }

}

Task<> LocalServer::Open()
{
    // The first call starts the reading. Later ones get the same task, even while it is still
    // running, so the file is read once.
    if(!opened) opened = ReadFile();
    return *opened;
}

Task<> LocalServer::ReadFile()
{
    co_await store->InitializeAsync();
    // CreateAccount sets a seed before anything else, so a file that yields none is taken as
    // unreadable. It is moved aside before the autosaver is registered, or the next save would
    // overwrite it.
    if(auto file = Files::DataFolder() / FileName; Files::Exists(file) && !Data().Seed) Files::Move(file, file.string() + ".unreadable");
    AtomicStorageAutoSaver::Register(store.Get());
}

// The same identity leads to the same id each time. Login relies on this to find an account again
// whose link is gone.
std::string LocalServer::PlayerIdOf(const std::string& deviceId) { return UpperCase(Sha256("player:" + deviceId).substr(0, 16)); }

SimulatedPlayers LocalServer::Others(const ServerAccount& asker) const
{
    // The simulated players are computed from the seed and the asker, not stored. An asker without
    // a level counts as level 1, and his picture is passed without its parameters: "avatar_3?c=FR"
    // becomes "avatar_3".
    auto level = asker.Statistics.find("Level");
    return {*GameContext::BingoConfig, Data().Seed, level == asker.Statistics.end() ? 1 : level->second, DateTime::FromUnixTime(Data().Opening),
        asker.AvatarUrl.substr(0, asker.AvatarUrl.find('?'))};
}

// ---- Accounts

std::string LocalServer::FindLinked(Identity kind, const std::string& identity) const
{
    // An identity belongs to one account at most, which Link ensures by taking it from its former
    // owner. The empty text means that nobody has it.
    for(auto& [id, account] : Data().Accounts)
        if(auto link = account.Links.find(kind); link != account.Links.end() && link->second == identity) return id;
    return "";
}

// Two of the simulated players ask a new player for his friendship.
ServerAccount& LocalServer::CreateAccount(const std::string& playerId)
{
    auto& data = Data();
    // The seed and the opening time are set once, with the first account, and shared by those that
    // follow. The seed has to exist before the ids below are worked out.
    if(!data.Seed) {
        data.Seed = engine::random.Next();
        data.Opening = DateTime::UtcNow().ToUnixTime();
    }
    auto& account = data.Accounts[playerId];
    // The second number lies 31 after the first, around the end if need be. With a seed of 80 and
    // a Count of 100, for example, they would be 80 and 11.
    for(int friendly = 0; friendly < 2; ++friendly)
        account.Friends[SimulatedPlayers::IdOf(int((data.Seed + std::uint64_t(friendly) * 31) % SimulatedPlayers::Count))] = {Tag::Requester};
    return account;
}

GameServer::LoginResult LocalServer::Login(Identity kind, const std::string& identity, bool createAccount)
{
    if(identity.empty()) throw Failure(Error::InvalidParameters, "no identity");
    auto playerId = FindLinked(kind, identity);
    bool isNew = false;
    if(playerId.empty()) {
        // An identity without a link may still have its account under the derived id. That account
        // is then linked again and isn't reported as new, even if createAccount is false.
        playerId = PlayerIdOf(identity);
        isNew = !Data().Accounts.contains(playerId); // if not, a broken deletion has removed only the link
        if(isNew && !createAccount) throw Failure(Error::AccountNotFound, "nobody is known by this identity");
        if(isNew) CreateAccount(playerId);
        Data().Accounts[playerId].Links[kind] = identity;
        store->MarkAsDirty();
    }
    auto ticket = NewGuid();
    // Each login gets its own session, and it starts without a lock. Functions that need one are
    // refused until Lock has been called with this ticket.
    sessions[ticket] = {playerId, ""};
    GameServer::LoginResult result;
    result.SessionTicket = ticket;
    result.PlayFabId = result.EntityId = playerId;
    result.EntityType = "player";
    result.DisplayName = Data().Accounts[playerId].DisplayName;
    result.NewlyCreated = isNew;
    return result;
}

ServerAccount& LocalServer::AccountOf(const std::string& ticket)
{
    auto session = sessions.find(ticket);
    // An unknown ticket and a ticket whose account has been deleted end in the same failure.
    auto account = session == sessions.end() ? Data().Accounts.end() : Data().Accounts.find(session->second.playerId);
    if(account == Data().Accounts.end()) throw Failure(Error::Unknown, "not signed in");
    return account->second;
}

void LocalServer::Link(const std::string& ticket, Identity kind, const std::string& identity)
{
    auto& account = AccountOf(ticket);
    // A device id may replace the one linked before. A Facebook or Apple account may not: it has
    // to be unlinked first, while linking the same one again is accepted.
    bool isOfDevice = kind != Identity::Facebook && kind != Identity::Apple;
    auto link = account.Links.find(kind);
    if(!isOfDevice && link != account.Links.end() && link->second != identity)
        throw Failure(Error::AccountAlreadyLinked, "another one is linked already");
    // The identity moves: whoever had it loses the link, so FindLinked can't meet it twice. This
    // comes after the check above, so a refused call changes nothing. The iterator link may be
    // invalid from here on, as the former owner can be this very account.
    if(auto former = FindLinked(kind, identity); !former.empty()) Data().Accounts[former].Links.erase(kind);
    account.Links[kind] = identity;
}

void LocalServer::Unlink(const std::string& ticket, Identity kind, const std::string& identity)
{
    // Each kind of identity has its own error, so a kind added to Identity needs an entry here, or
    // at() throws out_of_range instead.
    static const std::map<Identity, Error> errors{{Identity::AndroidDevice, Error::DeviceNotLinked}, {Identity::IOSDevice, Error::DeviceNotLinked},
        {Identity::Custom, Error::CustomIdNotLinked}, {Identity::Facebook, Error::AccountNotLinked}, {Identity::Apple, Error::IdentifierNotLinked}};
    auto& links = AccountOf(ticket).Links;
    auto link = links.find(kind);
    // An empty identity stands for whichever one is linked. Any other must match, so an outdated
    // id can't remove a newer link.
    if(link == links.end() || (!identity.empty() && link->second != identity)) throw Failure(errors.at(kind), "not linked");
    links.erase(link);
}

// ---- Players

GameServer::PlayerProfile LocalServer::Profile(const std::string& ticket, const std::string& playerId)
{
    auto& own = AccountOf(ticket);
    // Simulated ids are tested first, as they have no account in the store. What such a player
    // looks like depends on the asker, hence his account.
    if(auto number = SimulatedPlayers::Find(playerId)) return Others(own).Profile(*number);
    auto found = Data().Accounts.find(playerId);
    if(found == Data().Accounts.end()) throw Failure(Error::PlayerNotInGame, "nobody has this id");
    auto& account = found->second;
    return {playerId, account.DisplayName, account.AvatarUrl, account.Statistics, {}};
}

std::map<std::string, std::string> LocalServer::PublicData(const std::string& ticket, const std::string& playerId,
    const std::vector<std::string>& keys)
{
    auto& own = AccountOf(ticket);
    std::map<std::string, std::string> texts;
    // Unlike Profile, an unknown id gives an empty answer and no failure.
    if(auto number = SimulatedPlayers::Find(playerId)) texts = PlayFabPlayerConverter().ToDictionary(Others(own).Data(*number));
    else if(auto found = Data().Accounts.find(playerId); found != Data().Accounts.end())
        for(auto& [key, record] : found->second.Data)
            if(record.Value && record.Permission == UserDataPermission::Public) texts[key] = *record.Value;
    // Just the requested keys remain, so an empty list of keys gives an empty answer.
    std::erase_if(texts, [&](auto& text) { return !Contains(keys, text.first); });
    return texts;
}

std::vector<GameServer::PlayerProfile> LocalServer::Leaderboard(const std::string& ticket, const std::string& statistic,
    const std::string& playerId, int maxCount)
{
    std::vector<GameServer::PlayerProfile> all;
    auto others = Others(AccountOf(ticket));
    for(int number = 0; number < SimulatedPlayers::Count; ++number) all.push_back(others.Profile(number));
    for(auto& [id, account] : Data().Accounts) all.push_back(Profile(ticket, id));
    // Highest value first, and somebody without the statistic counts as 0. Equal values keep the
    // order of insertion, which puts simulated players before accounts.
    std::ranges::stable_sort(all, std::greater(), [&](const GameServer::PlayerProfile& one) {
        auto value = one.Statistics.find(statistic);
        return value == one.Statistics.end() ? 0 : value->second;
    });

    // The window is centred on the player and pushed back inside at both ends. Among 101 players
    // with a count of 10, place 50 gives 45 to 54, place 3 gives 0 to 9 and place 100 gives 91 to
    // 100. An unknown id has place 101 and so gets the last ten, too.
    auto place = std::ranges::find(all, playerId, &GameServer::PlayerProfile::PlayerId) - all.begin();
    auto count = std::clamp<std::ptrdiff_t>(maxCount, 1, std::ssize(all));
    auto first = std::clamp<std::ptrdiff_t>(place - count / 2, 0, std::ssize(all) - count);
    return {all.begin() + first, all.begin() + first + count};
}

std::vector<GameServer::FriendInfo> LocalServer::Friends(const std::string& ticket)
{
    std::vector<GameServer::FriendInfo> friends;
    // Profile throws for an id that nobody has, and one such entry would fail the whole list.
    // DeleteAccount therefore has to remove a deleted player from everybody's friends. Invitations
    // and former friends are included; the tags tell them apart.
    for(auto& [id, tags] : AccountOf(ticket).Friends) friends.push_back({Profile(ticket, id), "", tags});
    return friends;
}

// ---- Gifts

void LocalServer::Give(const std::string& playerId, const ServerAccount::Gift& gift)
{
    auto account = Data().Accounts.find(playerId);
    if(account != Data().Accounts.end()) account->second.Inventory.push_back(gift); // simulated players keep no gifts
}

std::vector<GameServer::ItemInstance> LocalServer::Inventory(const std::string& ticket, DateTime now)
{
    auto& account = AccountOf(ticket);
    auto& social = GameContext::BingoConfig->SocialConfig;
    // The number of the day in UTC, from seconds: 172799 is still day 1, and 172800 begins day 2.
    auto today = now.ToUnixTime() / 86400;
    for(auto& [id, tags] : account.Friends) {
        auto number = SimulatedPlayers::Find(id);
        // The exchange both tests and notes the day, so a simulated friend gives at most once a
        // day. It must stay last: those who aren't friends, or not simulated, would otherwise have
        // the day noted for nothing. Days on which nobody asked aren't made up for.
        if(!number || !IsFriend(tags) || std::exchange(account.GiftDays[id], today) == today) continue;
        for(auto& item : {social.BingosGiftItemId, social.PowerupsGiftItemId}) {
            // Counts the waiting gifts of this kind from all senders. With 4 waiting, the first
            // friend adds the fifth and the next one adds none, though his day is used up.
            bool isMissing = std::ranges::count(account.Inventory, item, &ServerAccount::Gift::ItemId) < std::ptrdiff_t(MostGiftsWaiting);
            if(isMissing) account.Inventory.push_back({item, NewGuid(), id, Others(account).Profile(*number).DisplayName});
        }
        // Needed even when no gift was added, since the day has been noted.
        store->MarkAsDirty();
    }
    std::vector<GameServer::ItemInstance> items;
    for(auto& gift : account.Inventory)
        items.push_back({gift.ItemId, gift.ItemInstanceId, {{"SenderId", gift.SenderId}, {"SenderName", gift.SenderName}}});
    return items;
}

// ---- The game's own functions

struct LocalServer::Function {
    // The erased form of an operation: JSON text in, JSON value out. This lets functions with
    // different request and response types share one table.
    std::function<Value(LocalServer&, Session&, const std::string& parameter)> run;
    bool needsLock = true, mustBeWritten = false;

    template<class Response, class Request> static Function Of(Response (LocalServer::*operation)(Session&, const Request&),
        bool needsLock, bool mustBeWritten)
    {
        // The request type is deduced from the member function, so a table entry names just the
        // operation.
        return {[operation](LocalServer& server, Session& session, const std::string& parameter) {
            return JsonOf((server.*operation)(session, FromJson<Request>(parameter)));
        }, needsLock, mustBeWritten};
    }
};

const std::map<std::string, LocalServer::Function>& LocalServer::Functions()
{
    // Both lock names run the same operation; the LastToken of the request decides whether another
    // device's lock may be taken over. Locking can't need a lock itself. The last flag marks the
    // functions whose changes must be on the disk before the answer; the others leave that to the
    // autosaver.
    static const std::map<std::string, Function> functions{
        {"LockIfFree", Function::Of(&LocalServer::Lock, false, false)}, {"LockAccount", Function::Of(&LocalServer::Lock, false, false)},
        {"GetUserData", Function::Of(&LocalServer::GetUserData, true, false)},
        {"UpdateUserData", Function::Of(&LocalServer::UpdateUserData, true, false)},
        {"UpdatePlayerStatistics", Function::Of(&LocalServer::UpdateStatistics, true, false)},
        {"AddFriend", Function::Of(&LocalServer::AddFriend, true, true)}, {"SendGifts", Function::Of(&LocalServer::SendGifts, true, true)},
        {"ClaimGifts", Function::Of(&LocalServer::ClaimGifts, true, true)},
        {"DeleteMyAccount", Function::Of(&LocalServer::DeleteAccount, true, true)},
    };
    return functions;
}

bool LocalServer::MustBeWritten(const std::string& function)
{
    auto found = Functions().find(function);
    return found != Functions().end() && found->second.mustBeWritten;
}

Value LocalServer::Execute(const std::string& name, const std::string& parameter)
{
    auto& function = Functions().at(name);
    // Read as the plain RequestDto first, since the token is needed before the function's own
    // request type comes into play.
    auto ticket = FromJson<RequestDto>(parameter).Token;
    auto& account = AccountOf(ticket);
    auto& session = sessions.at(ticket);
    // A refusal is an ordinary answer that describes the holder, and the function doesn't run. The
    // test for an empty lock matters for an account that nobody has locked: two empty tokens would
    // be equal and let the session through.
    if(function.needsLock && (session.lock.empty() || session.lock != account.Lock.Token)) return JsonOf(Holder(account));
    return function.run(*this, session, parameter);
}

ResponseDto LocalServer::Holder(const ServerAccount& account) const
{
    // The false says that the caller doesn't have the lock. The token goes along, so a device can
    // send it back as LastToken to take the lock over.
    return {false, account.Lock.Token, account.Lock.Platform, account.Lock.Model};
}

GetUserDataResponseDto LocalServer::Lock(Session& session, const LockAccountRequestDto& request)
{
    auto& account = Data().Accounts.at(session.playerId);
    auto& lock = account.Lock;
    // Refused only if another device holds the lock and the request doesn't name its token. If A
    // holds T1, B gets T1 in the refusal; asking again with LastToken T1, B receives T2, and
    // Execute turns A's session away from then on.
    if(!lock.Token.empty() && lock.DeviceID != request.DeviceID && request.LastToken != lock.Token) return {Holder(account), {}};
    // A new token each time, even for the same device, so its older sessions lose the lock, too.
    lock = {NewGuid(), request.DeviceID, EnumName(request.Platform), request.Model};
    session.lock = lock.Token;
    store->MarkAsDirty();
    // Data is present even if none of the requested keys is stored. In a refusal it is left unset.
    GetUserDataResponseDto response{{true, lock.Token, {}, {}}, StoredUserData()};
    for(auto& key : request.Keys)
        if(auto found = account.Data.find(key); found != account.Data.end()) response.Data->insert(*found);
    return response;
}

GetUserDataResponseDto LocalServer::GetUserData(Session& session, const RequestDto&)
{
    return {{true, {}, {}, {}}, Data().Accounts.at(session.playerId).Data};
}

// The public picture and level follow from the player's data, so they can't be set directly.
ResponseDto LocalServer::UpdateUserData(Session& session, const UpdateUserDataRequestDto& request)
{
    auto& account = Data().Accounts.at(session.playerId);
    // Keys that aren't in the request keep their records; the permission applies to those that
    // are.
    for(auto& [key, text] : request.Data) account.Data[key] = {text, request.Permission};
    store->MarkAsDirty();

    PlayerData player;
    // Converted from the whole stored data, not just from this request, so an update without the
    // level or picture doesn't reset them.
    PlayFabPlayerConverter().UpdatePlayerData(player, TextsOf(account.Data));
    account.Statistics["Level"] = account.Statistics["LevelMonthly"] = player.Experience.Level;
    account.AvatarUrl = AvatarUrl(player.PersonalData);
    return {true, {}, {}, {}};
}

ResponseDto LocalServer::UpdateStatistics(Session& session, const UpdatePlayerStatisticsDto& request)
{
    auto& account = Data().Accounts.at(session.playerId);
    // The new value replaces the old one, even if it is lower; nothing is added up.
    for(auto& update : request.Statistics) account.Statistics[update.StatisticName] = update.Value;
    store->MarkAsDirty();
    return {true, {}, {}, {}};
}

AddFriendResponseDto LocalServer::AddFriend(Session& session, const AddFriendDto& request)
{
    // The leading true means that the lock was held and the function ran. The reason for the
    // refusal is in the error code, which FriendsList::AddFriend checks separately.
    auto refuse = [](Error error) { return AddFriendResponseDto{{true, {}, {}, {}}, int(error), {}}; };
    auto& friends = Data().Accounts.at(session.playerId).Friends;
    auto other = Data().Accounts.find(request.FriendId);
    // The player's own id has an account, so the next check wouldn't stop it.
    if(request.FriendId == session.playerId) return refuse(Error::InvalidParameters);
    if(other == Data().Accounts.end() && !SimulatedPlayers::Find(request.FriendId)) return refuse(Error::AccountNotFound);
    // Any entry counts, also an invitation or a former friend. Those change through SetFriendTags,
    // which FriendsList uses for them.
    if(friends.contains(request.FriendId)) return refuse(Error::AlreadyFriends);
    friends[request.FriendId] = {Tag::Accepted};
    // The asker sees the other one as accepted at once, while the other one gets an invitation. If
    // he already has an entry for the asker, try_emplace leaves it alone, so a removed friend
    // doesn't turn into an invitation. Simulated players have no account and no list.
    if(other != Data().Accounts.end()) other->second.Friends.try_emplace(session.playerId, std::vector<std::string>{Tag::Requester});
    return {{true, {}, {}, {}}, {}, {Tag::Accepted}};
}

ResponseDto LocalServer::SendGifts(Session& session, const SendGiftsDto& request)
{
    auto& friends = Data().Accounts.at(session.playerId).Friends;
    // Ids that aren't in the player's list are skipped without an error. Each gift gets its own
    // instance id, by which it is claimed later.
    for(auto& id : request.Friends)
        if(friends.contains(id)) Give(id, {request.ItemId, NewGuid(), session.playerId, request.SenderName});
    return {true, {}, {}, {}};
}

// A gift that is gone was taken by the same request before: it is sent again when its answer gets lost.
ResponseDto LocalServer::ClaimGifts(Session& session, const ClaimGiftsDto& request)
{
    auto& inventory = Data().Accounts.at(session.playerId).Inventory;
    for(auto& item : request.Items) {
        auto found = std::ranges::find(inventory, item.InstanceId, &ServerAccount::Gift::ItemInstanceId);
        // Skipping also leaves out the gift in return, so a repeated request doesn't send that one
        // twice.
        if(found == inventory.end()) continue;
        // Copied, because the erase below ends the original and the return gift still needs its
        // sender and item id.
        auto gift = *found;
        inventory.erase(found);
        if(item.SendBack) Give(gift.SenderId, {gift.ItemId, NewGuid(), session.playerId, request.SenderName});
    }
    return {true, {}, {}, {}};
}

ResponseDto LocalServer::DeleteAccount(Session& session, const RequestDto&)
{
    auto id = session.playerId;
    Data().Accounts.erase(id);
    // Nothing may refer to the deleted id afterwards: Friends would fail on it, and gifts from it
    // would have no sender. The session remains, but AccountOf rejects its ticket from now on.
    for(auto& [other, account] : Data().Accounts) {
        account.Friends.erase(id);
        std::erase_if(account.Inventory, [&](auto& gift) { return gift.SenderId == id; });
    }
    return {true, {}, {}, {}};
}

}
