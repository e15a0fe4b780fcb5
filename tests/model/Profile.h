#pragma once
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "tests/support/Stage.h"
#include "tests/support/Tags.h"

// A new player with a small test configuration.
class Profile : public Stage {
protected:
    Profile()
    {
        config.LevelsConfig.Initialize(tags);
        config.RoomsConfig.Initialize(tags);
        config.PlayerConfig.Initialize(tags);
        config.ImagesConfiguration = {3, "avatar_{0}.png"};
        bingo::GameContext::BingoConfig = &config;
        Start();
    }

    void Start()
    {
        player = engine::world.Create("Player")->Add<bingo::Player>();
        player->Initialize(config, false);
    }
    // Simulates a killed process after the next frame: only what is on the disk is kept.
    void KillAndRestart()
    {
        Frames(1);
        engine::preferences.Reload();
        player->Destroy();
        Frames(1);
        Start();
    }
    void LoadRooms(const std::vector<std::string>& names)
    {
        bingo::GameFlow::Games_ games;
        for(auto& name : names) games.emplace_back(engine::New<bingo::Game>())->Name = name;
        bingo::GameFlow flow({}, {});
        flow.SetGames(games, 1, {}, 0, {}, config.RoomsConfig);
        player->ReloadGames(flow);
    }

    const Tags tags{R"({
        "levels_config": [{"Level": 1, "XPRequiredToCompleteLevel": 100}],
        "vip_levels_config": [{"Level": 1, "XPRequiredToCompleteLevel": 200}],
        "rooms_config": [{"Index": 1, "LevelRequiredToUnlockRoom": 1}, {"Index": 2, "LevelRequiredToUnlockRoom": 5},
            {"Index": 3, "LevelRequiredToUnlockRoom": 10}, {"Index": 4, "LevelRequiredToUnlockRoom": 15}],
        "vip_rooms_config": [{"Index": 1}],
        "start_games_count": 2, "new_game_time": 7, "start_games_count_vip": 1, "new_game_time_vip": 7, "old_games_count": 5,
        "special_pattern_task": 3, "unlock_keys_config": {}, "collection_completion_rewards": [], "special_pattern_completion_rewards": [],
        "init_wild_cell_power_ups": 1, "init_money_cell_power_ups": 2, "init_chest_cell_power_ups": 3, "init_double_wild_cell_power_ups": 4,
        "init_double_xp_power_ups": 5, "init_double_money_power_ups": 6, "init_instant_bingo_power_ups": 0,
        "init_coins": 500, "init_bingos": 100, "init_keys": 2, "init_bonus_coins": 50, "init_bonus_hints": 0, "update_bonus": 0,
        "min_rounds_before_welcome_hints": 0})"};
    bingo::BingoConfig config;
    engine::Ref<bingo::Player> player;
};
