#pragma once
#include "backend/PlayFabLoginData.h"
#include "backend/PlayFabPlayerConverter.h"
#include "backend/ServerRequests.h"

namespace bingo {

class Player;

// Watches the profile while the session is online. Changes go to the server when the game calls SendChanges. At the start,
// what the session knows of the player is written into his profile.
class PlayerListener : public Object {
public:
    PlayerListener(Ref<ServerRequests> requests, Ref<Player> player, PlayFabPlayerConverter& converter, PlayFabLoginData& login)
        : requests(requests), player(player), converter(converter), login(login) {}

    void Start(bool canPauseGame);
    void SetCanPauseGame(bool value); // the player may be disturbed now
    void SendChanges();

private:
    void WriteSessionFacts();
    void WriteFacebookData();
    void WriteConsent();
    void WriteTagConfig();
    void CleanUpOffers();
    Task<> FindCountry();
    Task<> CheckPolicy();
    void OnPlayerChanged(const PlayerFields& fields, bool external);
    void OnTagConfigChanged();

    Ref<ServerRequests> requests;
    Ref<Player> player;
    PlayFabPlayerConverter& converter;
    PlayFabLoginData& login;
    PlayerFields changes; // not sent yet
    bool wasPublic = true, canPauseGame = false;
};

}
