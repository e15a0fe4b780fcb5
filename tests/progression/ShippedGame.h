#pragma once
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/TagConfigProvider.h"
#include "core/TimeManager.h"
#include "model/Player.h"
#include "tests/support/Stage.h"

// A new player in the game as it ships.
struct ShippedGame : Stage {
    ShippedGame()
    {
        config->Initialize(bingo::LocalTagConfigProvider(bingo::ReadShippedTagConfig()));
        bingo::GameContext::BingoConfig = config;
        managers = engine::world.Create("Managers");
        player = managers->Add<bingo::Player>();
        player->Initialize(*config, false);
        managers->Add<bingo::TimeManager>()->Initialize({}, bingo::PlayfabMode::Disabled);
    }

    engine::Held<bingo::BingoConfig> config = engine::New<bingo::BingoConfig>();
    engine::Ref<engine::SceneObject> managers;
    engine::Ref<bingo::Player> player;
};
