#pragma once
#include "backend/Device.h"
#include "model/PlayerData.h"
#include "model/PlayerField.h"

namespace bingo {

// The profile as the server keeps it: ten containers, each a JSON text under a key of its own. "Currencies" holds coins
// and chips, "Puzzles12" the pieces of all rooms, and so on.
class PlayFabPlayerConverter {
public:
    using Containers = std::map<std::string, std::string>;

    // ---- To the server: all of it, the containers of these names, or those that hold one of these fields
    Containers ToDictionary(const PlayerData& player) const;
    Containers ToDictionary(const PlayerData& player, const std::vector<std::string>& names) const;
    Containers ToDictionary(const PlayerData& player, const PlayerFields& fields) const;

    // ---- From the server. Missing values stay as they are, but without any puzzles the profile has none afterwards.
    // False: something can't be read. That is reported, and counts as missing.
    bool UpdatePlayerData(PlayerData& player, const Containers& data);

    // These two throw for a text that can't be read.
    static std::optional<Device> GetLastDevice(const Containers& data); // the one that last wrote the profile
    static std::uint64_t GetDataVersion(const Containers& data);        // 0 when there is none

    static DateTime GetLastActivity(const Containers& data); // unset when there is none, or when it can't be read

    struct Reader;
    struct Writer;

private:
    std::int64_t roulets = 0; // from the container "DailyPrize"; no longer used, but sent back unchanged
};

}
