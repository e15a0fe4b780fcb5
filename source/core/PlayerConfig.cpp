/*
 * Fills the starting balance of a new player and the power-up settings from tagged configuration
 * values. Each Initialize hands the provider a tag and the field that receives it. PlayerConfig
 * also refuses a negative start, while PowerupsConfig takes its two numbers as they come.
 */
#include "core/PlayerConfig.h"
#include "core/ITagConfigProvider.h"

namespace bingo {

void PlayerConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("init_wild_cell_power_ups", InitWildCellPowerUps);
    tags.Read("init_money_cell_power_ups", InitMoneyCellPowerUps);
    tags.Read("init_chest_cell_power_ups", InitChestCellPowerUps);
    tags.Read("init_double_wild_cell_power_ups", InitDoubleWildCellPowerUps);
    tags.Read("init_double_xp_power_ups", InitDoubleXpPowerUps);
    tags.Read("init_double_money_power_ups", InitDoubleMoneyPowerUps);
    tags.Read("init_instant_bingo_power_ups", InitInstantBingoPowerUps);
    tags.Read("init_coins", InitCoins);
    tags.Read("init_bingos", InitBingos);
    tags.Read("init_keys", InitKeys);
    tags.Read("init_bonus_coins", InitBonusCoins);
    tags.Read("init_bonus_hints", InitBonusHints);
    // The smallest of the twelve amounts stands for them all: with 500 coins, 3 keys and -1 bingos
    // it is -1, and the start fails. The fields are already filled by then, so an object whose
    // Initialize threw must not be used. UpdateBonus and MinRoundsBeforeWelcomeHints are read
    // later and may be negative.
    if(std::min({InitWildCellPowerUps, InitMoneyCellPowerUps, InitChestCellPowerUps, InitDoubleWildCellPowerUps, InitDoubleXpPowerUps,
        InitDoubleMoneyPowerUps, InitInstantBingoPowerUps, InitCoins, InitBingos, InitKeys, InitBonusCoins, InitBonusHints}) < 0)
        throw std::runtime_error("nobody begins with less than nothing");
    tags.Read("update_bonus", UpdateBonus);
    tags.Read("min_rounds_before_welcome_hints", MinRoundsBeforeWelcomeHints);
}

void PowerupsConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("powerup_manager_count_steps", CountSteps);
    tags.Read("powerup_manager_little_boosters_count", LittleBoostersCount);
}

}
