#pragma once
#include "model/ProfileRecord.h"

namespace bingo {

enum class GiftMode { Bingos, Powerups };

// A gift that a friend sent and that the player takes.
struct GiftItemDTO {
    std::string Id, SenderId, InstanceId;
    bool SendBack = false;
    bool operator==(const GiftItemDTO&) const = default;
};
BOOST_DESCRIBE_STRUCT(GiftItemDTO, (), (Id, SenderId, InstanceId, SendBack))

// All times are server-corrected Unix seconds.
struct GiftsFields {
    std::int64_t GiftLastTime = 0, GiftNextTime = 0; // when the shop's daily gift was taken, and when the next one is ready
    std::map<std::string, std::int64_t> SentBingosGifts, SentPowerupsGifts; // by friend, when one was last sent
    std::int64_t LastClaimBingosGiftsTime = 0, LastClaimPowerupsGiftsTime = 0;
    std::int64_t LastClaimGameGiftTime = 0, LastClaimVIPGiftTime = 0;
    std::map<std::string, GiftItemDTO> ClaimedGifts; // by InstanceId; the server hasn't confirmed them yet
    bool operator==(const GiftsFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(GiftsFields, (), (GiftLastTime, GiftNextTime, SentBingosGifts, SentPowerupsGifts, LastClaimBingosGiftsTime,
    LastClaimPowerupsGiftsTime, LastClaimGameGiftTime, LastClaimVIPGiftTime, ClaimedGifts))

// When gifts were taken and sent. Each kind has its own waiting time.
class Gifts : public ProfileRecord<GiftsFields> {
public:
    std::int64_t SecondsToDailyGift() const; // 0: it is ready
    void TakeDailyGift(std::int64_t secondsToNext);

    // A kind without a gift keeps its time.
    void UpdateClaimGiftsTime(const std::vector<GiftItemDTO>& bingoGifts, const std::vector<GiftItemDTO>& powerupsGifts, std::int64_t time);
    void UpdateSendGifts(const std::vector<std::string>& friends, std::int64_t time, GiftMode mode);
};

}
