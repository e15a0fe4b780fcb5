/*
 * Builds the shipped game's core on the test stage, with the online service disabled. The order
 * matters: tags fill the configuration, which is published in GameContext and used to set up the
 * rooms, and the player, clock and task counter follow on one managers object. Derived fixtures
 * add their own managers to it.
 */
#pragma once
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TagConfigProvider.h"
#include "core/TimeManager.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "progression/BingoScenesProvider.h"
#include "progression/TasksCounter.h"
#include "tests/support/Stage.h"

// A new player in the game as it ships.
struct ShippedGame : Stage {
    ShippedGame()
    {
        bingo::LocalTagConfigProvider tags(bingo::ReadShippedTagConfig());
        config->Initialize(tags);
        // GameContext is shared by the whole program, so each new fixture replaces what the former
        // one put there.
        bingo::GameContext::BingoConfig = config;
        auto classic = tags.GetObjectByTag<bingo::GameFlow::Games_>("games_night.fair.bingo");
        auto count = int(classic.size());
        rooms->SetGames(classic, count, {}, 0, tags.GetObjectByTag<bingo::GameFlow::ExoticGames_>("games_exotic_bingo"), config->RoomsConfig);
        bingo::GameContext::GameFlow = rooms;
        managers = engine::world.Create("Managers");
        player = managers->Add<bingo::Player>();
        player->Initialize(*config, false);
        managers->Add<bingo::TimeManager>()->Initialize({}, bingo::PlayfabMode::Disabled);
        managers->Add<bingo::BingoScenesProvider>();
        counter = managers->Add<bingo::TasksCounter>();
        counter->Initialize();
    }

    engine::Held<bingo::BingoConfig> config = engine::New<bingo::BingoConfig>();
    // Starts without scenes and lobbies; the constructor fills in the games.
    engine::Held<bingo::GameFlow> rooms = engine::New<bingo::GameFlow>(std::vector<bingo::Scene>(), std::vector<bingo::Lobby>());
    engine::Ref<engine::SceneObject> managers;
    engine::Ref<bingo::Player> player;
    engine::Ref<bingo::TasksCounter> counter;
};
