#pragma once
#include "engine/Task.h"

namespace bingo {

// A player who comes from another game of the house brings his balance along, and gets a few coins on top: it travels in
// the link by which he installed this one. The same link leads from here to the others.
class InstallReferrerHandler {
public:
    struct ReferrerParams {
        int Level = 0;
        std::int64_t BingoChips = 0, Coins = 0;
        int InstantBingoPowerups = 0, MoneyCellPowerups = 0, DoubleXpPowerups = 0, WildCellPowerups = 0, DoubleWildCellPowerups = 0;
        int ChestCellPowerups = 0, DoubleMoneyPowerups = 0;
        std::int64_t CoinsReward = 0;
        std::string AppId; // of the game he comes from, with "_" for "."

        std::string ConvertToString() const;
        static std::optional<ReferrerParams> FromString(const std::string& text);
        bool operator==(const ReferrerParams&) const = default;
    };

    // Once in the life of an installation; nothing when nobody sent him, and whenever it is asked again. If one caller stops
    // waiting, nothing is lost: the next one gets it.
    static engine::Task<std::optional<ReferrerParams>> ReadReferrerParamsAsync(engine::CancelToken token);
    static bool WasInstallReferrerChecked();

    static std::string GenerateUrl(const ReferrerParams& parameters, const std::string& targetPackageId);
    static std::optional<ReferrerParams> ParseUrl(const std::string& referrer);
};

}
