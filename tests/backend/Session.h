/*
 * Runs the whole game against a local server that the tests can disturb, look into and change. A
 * test calls Begin, lets time pass until the state it needs, and may call Restart and Begin to
 * play on with what was saved. The server is made anew in Begin, and its accounts come back from
 * its file.
 */
#pragma once
#include "backend/LocalBackend.h"
#include "backend/PlayFabManager.h"
#include "core/PersistenceManager.h"
#include "content/ScenesManager.h"
#include "engine/Json.h"
#include "model/Player.h"
#include "tests/support/Stage.h"
#include "ui/LoadingScreen.h"

using namespace bingo;

using Error = GameServer::Error;

// The whole game with the local server. Tests can simulate all kinds of trouble with the connection.
struct SessionTest : Stage {
    // The write block outlives the game's world, so it would reach the next test.
    ~SessionTest() override
    {
        Restart();
        PersistenceManager::SetIsWriteBlocked(false);
    }

    static Ref<PlayFabManager> Session() { return PlayFabManager::Instance(); }
    static Ref<Player> Profile() { return Player::Instance(); }

    void Begin(const std::function<void(LocalBackend::Weather&)>& weather = [](auto&) {})
    {
        server = New<LocalBackend>();
        // Set before the game starts, so that the very first sign-in meets the trouble.
        weather(server->weather);
        PlayFabManager::SetServer(server);
        StartGame();
        Frames(1);
    }
    void Restart()
    {
        // The time is carried over, so the clock doesn't jump back with the new world.
        auto later = clocks.UtcTicks();
        PlayFabManager::SetServer(nullptr);
        server = nullptr;
        world.Close();
        world.Open();
        clocks.Step(later);
        preferences.Reload();
    }
    static bool IsInLobby()
    {
        auto scenes = ScenesManager::Instance();
        return !scenes->IsLoading() && scenes->LoadedScene() == "BingoLobby" && !LoadingScreen::Instance()->IsShowing();
    }
    static bool IsOnline() { return Session()->IsConnected(); }
    static bool IsReady() { return IsInLobby() && IsOnline(); }
    template<class T> T Wait(Task<T> answer)
    {
        PassUntil([&] { return answer.IsDone(); }, 60);
        return answer.Result();
    }

    // ---- The server's data, and other devices with this account
    ServerAccount& Account() { return server->Server()->Data().Accounts[Session()->PlayFabId()]; }
    std::int64_t StoredCoins()
    {
        PlayerData data;
        PlayFabPlayerConverter().UpdatePlayerData(data, TextsOf(Account().Data));
        return data.Coins;
    }
    void LockWithTablet() { Account().Lock = {"its lock", "tablet", "Android", "Tablet"}; }
    // Writes a changed profile straight into the account, as if the tablet had uploaded it. The
    // device's name comes last, because the loop overwrites "PersonalData".
    void PlayOnTablet(const std::function<void(PlayerData&)>& change)
    {
        LockWithTablet();
        auto copy = Profile()->Data();
        change(copy);
        for(auto& [key, text] : PlayFabPlayerConverter().ToDictionary(copy)) Account().Data[key].Value = text;
        auto personal = ParseJson(*Account().Data["PersonalData"].Value);
        personal.as_object()["Device"] = JsonOf(Device{"tablet", "Tablet", ""});
        Account().Data["PersonalData"].Value = WriteJson(personal);
    }

    Held<LocalBackend> server;
};
