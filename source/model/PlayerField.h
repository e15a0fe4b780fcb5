#pragma once
#include "engine/Common.h"

namespace bingo {

// The parts of the profile, each stored by itself.
enum class PlayerField {
    BingoChips, Coins, Keys, ExtraTimes, MagicBalls, Gifts, DailyBonus, Experience, GameSpeed, Powerups, Puzzles, StickerInventory,
    DataVersion, ConnectedToFacebook, FacebookData, Statistic, PersonalData, Purchases, GamesData, SpecialPatterns, FileVersion,
    LastActivityDate, DailyTasks, Quest,
    Count // stays at the end
};

// Parts of the profile that changed together, each once, in the order of the change.
class PlayerFields {
public:
    static constexpr int AllCount = int(PlayerField::Count);
    static PlayerFields All();

    PlayerFields() = default;
    PlayerFields(std::initializer_list<PlayerField> fields) { for(auto field : fields) Add(field); }

    bool Add(PlayerField field); // false when it is listed already
    bool Contains(PlayerField field) const { return std::find(begin(), end(), field) != end(); }
    const PlayerField* begin() const { return fields.data(); }
    const PlayerField* end() const { return fields.data() + count; }
    bool operator==(const PlayerFields& other) const { return std::equal(begin(), end(), other.begin(), other.end()); }

private:
    std::array<PlayerField, AllCount> fields{};
    int count = 0;
};

}
