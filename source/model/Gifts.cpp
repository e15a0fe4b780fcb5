/*
 * Keeps the times at which gifts were taken and sent, and tells how long the player must wait for
 * the next daily one. TakeDailyGift writes the pair of times that SecondsToDailyGift later
 * compares with the clock. Claims and sends are noted by friend and by kind of gift.
 */
#include "model/Gifts.h"
#include "core/TimeManager.h"

namespace bingo {

namespace { constexpr std::int64_t LongestPause = 2 * 86400; }

// There is no GiftLastTime before the first gift, nor in former profiles. Then only a next time that is far away tells that the
// clock was ahead.
std::int64_t Gifts::SecondsToDailyGift() const
{
    auto now = TimeManager::UnixTime();
    // If the gift was taken at 1000 and it is now 900, the clock ran ahead then, so the gift is
    // ready at once.
    bool wasClockAhead = GiftLastTime ? GiftLastTime > now : GiftNextTime > now + LongestPause;
    return wasClockAhead ? 0 : std::max<std::int64_t>(GiftNextTime - now, 0);
}

void Gifts::TakeDailyGift(std::int64_t secondsToNext)
{
    GiftLastTime = TimeManager::UnixTime();
    GiftNextTime = GiftLastTime + secondsToNext;
    OnChanged();
}

void Gifts::UpdateClaimGiftsTime(const std::vector<GiftItemDTO>& bingoGifts, const std::vector<GiftItemDTO>& powerupsGifts,
    std::int64_t time)
{
    // A gift with SendBack also counts as one sent to that friend, so claiming it restarts the
    // wait for him in the sent map.
    auto claim = [time](const std::vector<GiftItemDTO>& gifts, auto& sent, std::int64_t& lastClaim) {
        if(gifts.empty()) return;
        for(auto& gift : gifts)
            if(gift.SendBack) sent[gift.SenderId] = time;
        lastClaim = time;
    };
    claim(bingoGifts, SentBingosGifts, LastClaimBingosGiftsTime);
    claim(powerupsGifts, SentPowerupsGifts, LastClaimPowerupsGiftsTime);
    OnChanged();
}

void Gifts::UpdateSendGifts(const std::vector<std::string>& friends, std::int64_t time, GiftMode mode)
{
    auto& sent = mode == GiftMode::Powerups ? SentPowerupsGifts : SentBingosGifts;
    for(auto& id : friends) sent[id] = time;
    OnChanged();
}

}
