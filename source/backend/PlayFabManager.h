#pragma once
#include "backend/FriendData.h"
#include "backend/PlayerListener.h"
#include "backend/SignIn.h"
#include "core/Singleton.h"
#include "core/TimeManager.h"

namespace bingo {

class BingoConfig;
struct AddFriendResponseDto;
struct GiftItemDTO;
struct PlayingHabits;

// The session with the game's server. The player is signed in without noticing it, his profile is kept on both sides, and
// other players are found here. Whatever goes wrong ends in "offline": the game goes on, and the session tries again by
// itself. A request that can't be answered now returns nothing.
class PlayFabManager : public Singleton<PlayFabManager>, public IServerTime {
public:
    // ---- The session. Without the server, the game begins at once.
    void Initialize(PlayfabMode mode);
    // Used from the next start on, instead of the server on this machine.
    static void SetServer(Held<GameServer> value) { otherServer = value; }
    void SetCanPauseGame(bool value); // false: nothing may come between the player and his game now
    Event<> Connected;                // each time that it comes online
    bool IsConnected() const override { return isConnected; }

    // ---- The player
    std::string PlayFabId() const; // by which friends find him
    Held<GameServer> Server() const { return server; } // past the queue that the game's own requests go through
    const PlayFabLoginData* GetLoginData() const { return login ? &*login : nullptr; } // none while nobody is signed in
    bool TrySendChanges();         // sends the changes of his profile; false while offline
    void UpdateStatistic(const PlayingHabits& statistic);
    void SetDisplayName(const std::string& name);
    Task<std::optional<DateTime>> GetTime() override;

    // ---- Other players
    const std::vector<User>& LastUsers() const { return lastUsers; } // players near him in the ranking
    void UpdateUsers(int count);
    struct ProfileAnswer {
        std::optional<FriendData> Friend;
        bool IsWrongUserId = false; // nobody has it
    };
    Task<ProfileAnswer> GetPlayerProfile(std::string playFabId, std::vector<GameServer::Error> ignoreCodes = {});
    Task<std::optional<PlayerData>> GetFriendInfo(std::string playFabId); // what that player lets others see
    Task<std::optional<std::vector<FriendData>>> GetFriendsList();
    Task<std::optional<AddFriendResponseDto>> AddFriend(std::string friendId);
    Task<bool> SetFriendTags(std::string friendId, std::vector<std::string> tags); // replaces all former ones

    // ---- Gifts
    Task<std::optional<std::vector<GameServer::ItemInstance>>> GetUserInventory();
    Task<bool> SendGifts(std::vector<std::string> friends, std::string itemId, std::string senderName);
    Task<bool> ClaimGifts(std::vector<GiftItemDTO> gifts, std::string senderName);

    // ---- Accounts elsewhere. Offline, he is told that there is no connection.
    void FacebookLogin();
    void FacebookLogout(); // asks him first
    void SignInWithApple();
    Task<bool> DeleteAccount(); // and all data of the player on this device; after that, nothing is stored in this run

protected:
    void Update() override;

private:
    // ---- The session, from one sign-in to the next
    void Open();
    Task<> Run();
    Task<> Connect(SignInWish wish);
    Task<PlayFabPlayerConverter::Containers> Lock(std::string lastToken);
    Task<> Synchronise(PlayFabPlayerConverter::Containers small);
    Task<> Listen();
    Task<bool> AskToPlayHere(ResponseDto holder);
    Task<> StayOffline();
    void Disconnect();
    void SignInAgain(SignInWish wish);
    Held<ServerRequests> NewQueue(const std::string& state) const;
    void CheckFirstSynchronisation();
    static constexpr int MostUsers = 99;
    static void StartGameIfNotStarted();
    static Task<> ReloadGame();

    template<class T> Task<std::optional<T>> Ask(std::string name, Dictionary about, std::function<Task<T>(GameServer&)> send);
    template<class Request> Task<bool> Tell(std::string function, Request request);
    Task<> SendDisplayName(std::string name);
    Task<> FindUsers(int count);
    bool IsOnlineOrSayNo() const;
    Task<> SignInToLeave();
    Task<> AskToLogOut();

    Ref<Player> player;
    Ref<const BingoConfig> config;
    static inline Held<GameServer> otherServer;
    Held<GameServer> server;
    PlayfabMode mode = PlayfabMode::Disabled;
    PlayFabPlayerConverter converter;
    LoginTimeout timeout;

    std::unique_ptr<CancelSource> attempt; // the present one to be online
    std::optional<SignInWish> next;        // how the player wants to sign in now
    std::optional<PlayFabLoginData> login;
    Held<ServerRequests> requests; // of a player who has signed in
    Held<PlayerListener> listener;
    Event<> canPauseGameChanged;
    bool canPauseGame = false, isConnected = false, isOver = false;
    int failures = 0;                   // in a row
    std::optional<double> onlineSince; // real time
    std::vector<User> lastUsers;

    BOOST_DESCRIBE_CLASS(PlayFabManager, (Component), (), (), ())
};

}
