/*
 * Reads the wheels and daily rewards from required tags, so a missing one throws.
 */
#include "core/DailyBonusConfig.h"
#include "core/ITagConfigProvider.h"

namespace bingo {

void DailyBonusConfig::Initialize(const ITagConfigProvider& tags)
{
    tags.Read("daily_bonus_wheel", BonusWheel);
    tags.Read("daily_bonus_wheel_vip", BonusWheelVIP);
    tags.Read("daily_bonus_wheel_elite", BonusWheelElite);
    tags.Read("daily_bonus_time_request_timeout", TimeRequestTimeout);
    tags.Read("daily_bonus_sticker_pack_by_day", DailyBonusStickerPackByDay);
    tags.Read("daily_bonuses", DailyBonuses);
    // Any count but 28 is refused here, after the list has been replaced but before the bundle is
    // read.
    if(DailyBonuses.size() != Days) throw std::runtime_error(fmt::format("DailyBonuses.Length != {}", Days));
    tags.Read("daily_bonus_bundle", Bundle);
}

}
