#pragma once
#include "engine/Task.h"

namespace bingo {

// A player who comes from another of our games brings his balance along and gets a few coins on top. The balance travels in
// the link by which he installed this game. The same kind of link leads from here to the others.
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

    // Gives the parameters once in the life of an installation. Later calls get nothing, nor does a player who came without a
    // link. If one caller stops waiting, the next one gets them.
    static engine::Task<std::optional<ReferrerParams>> ReadReferrerParamsAsync(engine::CancelToken token);
    static bool WasInstallReferrerChecked();

    static std::string GenerateUrl(const ReferrerParams& parameters, const std::string& targetPackageId);
    static std::optional<ReferrerParams> ParseUrl(const std::string& referrer);
};

}
