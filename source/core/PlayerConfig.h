#pragma once
#include "engine/Common.h"

namespace bingo {

class ITagConfigProvider;

// What a new player begins with.
struct StartBalance {
    int InitWildCellPowerUps = 0, InitMoneyCellPowerUps = 0, InitChestCellPowerUps = 0, InitDoubleWildCellPowerUps = 0;
    int InitDoubleXpPowerUps = 0, InitDoubleMoneyPowerUps = 0, InitInstantBingoPowerUps = 0;
    int InitCoins = 0, InitBingos = 0, InitKeys = 0;
    int InitBonusCoins = 0;
    bool operator==(const StartBalance&) const = default;
};
BOOST_DESCRIBE_STRUCT(StartBalance, (), (InitWildCellPowerUps, InitMoneyCellPowerUps, InitChestCellPowerUps, InitDoubleWildCellPowerUps,
    InitDoubleXpPowerUps, InitDoubleMoneyPowerUps, InitInstantBingoPowerUps, InitCoins, InitBingos, InitKeys, InitBonusCoins))

class PlayerConfig : public StartBalance {
public:
    void Initialize(const ITagConfigProvider& tags);

    int InitBonusHints = 0; // seconds of daub hints, as a welcome
    int MinRoundsBeforeWelcomeHints = 0;
    int UpdateBonus = 0;
};

class PowerupsConfig {
public:
    void Initialize(const ITagConfigProvider& tags);

    int CountSteps = 0;         // daubs that charge a power-up
    int LittleBoostersCount = 0; // with so many or less, the player has few
};

}
