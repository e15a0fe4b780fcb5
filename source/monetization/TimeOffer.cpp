/*
 * Works out how many seconds an offer still has, in which format to write them, and whether it may
 * wait in the tray.
 */
#include "monetization/TimeOffer.h"

namespace bingo {

std::int64_t TimeOffer::TimeLeft() const
{
    if(!StartTime) return 0;
    auto passed = std::int64_t((engine::DateTime::UtcNow() - *StartTime).TotalSeconds());
    return std::max<std::int64_t>(Offer.Data.time - passed, 0);
}

FormatUtility::TimeFormat TimeOffer::Format() const
{
    using enum FormatUtility::TimeFormat;
    // The limits themselves belong to the shorter format: 3600 seconds give MS.
    return Offer.Data.time > 3600 ? HMS : Offer.Data.time > 60 ? MS : S;
}

bool TimeOffer::IsSupportTray() const
{
    auto popup = Offer.CurrentUIData();
    return popup && popup->timerData && popup->timerData->supportTray;
}

}
