/*
 * Holds the daily bonus settings that Initialize fills from the tag configuration.
 */
#pragma once
#include "core/AssetBundleObject.h"
#include "core/RewardItems.h"

namespace bingo {

class ITagConfigProvider;

class DailyBonusConfig {
public:
    static constexpr int Days = 28;
    void Initialize(const ITagConfigProvider& tags);
    // Initialize replaces the whole Bundle, so the server has to be set after it.
    void SetServer(const std::string& server) { Bundle.SetServer(server); }

    std::vector<RewardItems> BonusWheel, BonusWheelVIP, BonusWheelElite;
    float TimeRequestTimeout = 0;
    std::vector<std::string> DailyBonusStickerPackByDay; // from Sunday on
    std::vector<RewardItems> DailyBonuses;
    AssetBundleObject Bundle;
};

}
