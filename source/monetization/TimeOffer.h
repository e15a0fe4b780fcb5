#pragma once
#include "core/FormatUtility.h"
#include "engine/DateTime.h"
#include "monetization/OfferItem.h"

namespace bingo {

// An offer that runs for a time. The time starts with its first showing and goes by the device's clock, even while the game is
// closed.
struct TimeOffer {
    OfferItem Offer;
    std::optional<engine::DateTime> StartTime = {}; // none: it hasn't been shown yet

    std::int64_t TimeLeft() const; // whole seconds; 0 before it has begun
    FormatUtility::TimeFormat Format() const; // as short as its length allows
    bool IsSupportTray() const; // closed before its time, it waits behind the timer icon
    bool IsValid() const { return TimeLeft() > 0 && IsSupportTray(); }
};
BOOST_DESCRIBE_STRUCT(TimeOffer, (), (Offer, StartTime))

}
