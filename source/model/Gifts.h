#pragma once
#include "model/ProfileRecord.h"

namespace bingo {

enum class GiftMode { Bingos, Powerups };

// A gift that a friend sent and that the player takes.
struct GiftItemDTO {
    std::string Id, SenderId, InstanceId;
    bool SendBack = false;
};
BOOST_DESCRIBE_STRUCT(GiftItemDTO, (), (Id, SenderId, InstanceId, SendBack))

// All times are server-corrected Unix seconds.
struct GiftsFields {
    std::int64_t GiftLastTime = 0, GiftNextTime = 0; // when the shop's daily gift was taken, and when there is the next one
    std::map<std::string, std::int64_t> SentBingosGifts, SentPowerupsGifts; // by friend, when one was last sent
    std::int64_t LastClaimBingosGiftsTime = 0, LastClaimPowerupsGiftsTime = 0;
    std::int64_t LastClaimGameGiftTime = 0, LastClaimVIPGiftTime = 0;
    bool operator==(const GiftsFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(GiftsFields, (), (GiftLastTime, GiftNextTime, SentBingosGifts, SentPowerupsGifts, LastClaimBingosGiftsTime,
    LastClaimPowerupsGiftsTime, LastClaimGameGiftTime, LastClaimVIPGiftTime))

// When gifts were taken and sent: each has its pause.
class Gifts : public ProfileRecord<GiftsFields> {
public:
    std::int64_t SecondsToDailyGift() const; // 0: it waits in the shop
    void TakeDailyGift(std::int64_t secondsToNext);

    // Without a gift of a kind, nothing of that kind changes.
    void UpdateClaimGiftsTime(const std::vector<GiftItemDTO>& bingoGifts, const std::vector<GiftItemDTO>& powerupsGifts, std::int64_t time);
    void UpdateSendGifts(const std::vector<std::string>& friends, std::int64_t time, GiftMode mode);
};

}
