#pragma once
#include "backend/LoginTimeout.h"
#include "backend/PlayFabLoginData.h"
#include "backend/PlayFabPlayerConverter.h"
#include "backend/ServerRequests.h"

namespace bingo {

class Player;

enum class ComparePlayerResult { FirstBetter, SecondBetter, Equal, CanNotCompare };

// The better one has at least as much of everything. Where each has more of something, only the player can tell.
ComparePlayerResult ComparePlayers(const PlayerData& first, const PlayerData& second);

// Who may read an upload. A profile that the player keeps to himself is private.
UserDataPermission PermissionOf(const PlayerData& player);

// Makes the profile on this device and the one on the server the same, right after the sign-in. Nothing that the player
// has is lost: the newer one wins, or the better one when he has played on two devices, or he is asked.
class PlayerSynchronisation : public Object {
public:
    PlayerSynchronisation(Ref<ServerRequests> requests, Ref<Player> player, PlayFabPlayerConverter& converter, PlayFabLoginData& login,
        LoginTimeout& timeout, CancelToken token)
        : requests(requests), player(player), converter(converter), login(login), timeout(timeout), token(token) {}

    using Containers = PlayFabPlayerConverter::Containers;
    Task<> Run(Containers small); // the lock's answer: "PersonalData" and "DataVersion", if there are any

    static std::string StoredPlayFabId(); // of the last player on this device; empty before the first sign-in

private:
    bool IsSameFacebookUser() const;
    Task<Containers> GetServerData();
    Task<> TakeServerCopy();
    Task<> Compare(std::optional<Device> lastDevice, Containers data);
    Task<ComparePlayerResult> AskPlayer(PlayerData copy, Device lastDevice);
    Task<> Send(Containers data);
    Task<> SendDevice() { return Send(converter.ToDictionary(Data(), {"PersonalData", "DataVersion"})); }
    const PlayerData& Data() const;

    Ref<ServerRequests> requests;
    Ref<Player> player;
    PlayFabPlayerConverter& converter;
    PlayFabLoginData& login;
    LoginTimeout& timeout;
    CancelToken token;
};

}
