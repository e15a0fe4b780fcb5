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

    // ---- From the server. What it doesn't hold stays as it is; only a profile without any puzzles has none afterwards.
    // False: something can't be read. That is reported, and counts as missing.
    bool UpdatePlayerData(PlayerData& player, const Containers& data);

    // A text that can't be read is a failure of these two.
    static std::optional<Device> GetLastDevice(const Containers& data); // that has written the profile
    static std::uint64_t GetDataVersion(const Containers& data);        // 0 when there is none

    struct Reader;
    struct Writer;

private:
    std::int64_t roulets = 0; // of the container "DailyPrize": nobody knows them any more, and they go back as they came
};

}
