#pragma once
#include "model/ProfileRecord.h"

namespace bingo {

struct StickerAlbumConfig;

// The stickers of a set, up to ten, are kept as a mask with one bit for each.
namespace StickersUtility {

inline constexpr int StickersPerSet = 10;
inline constexpr int AllStickersCollected = (1 << StickersPerSet) - 1;

int AddSticker(int setMask, int stickerIndex); // an unknown sticker changes nothing
bool HasSticker(int setMask, int stickerIndex);
bool IsSetComplete(int setMask);
int GetStickersCount(int setMask);
int GetTotalStickersCount(const std::map<std::string, int>& albumSets);
int GetCompletedSetsCount(const std::map<std::string, int>& albumSets);
std::vector<int> GetMissingStickers(int setMask);
int GetRandomMissingSticker(int setMask); // -1 when none is missing

}

// The player's stickers of one album: a mask for each set, by its name.
struct StickerAlbum {
    std::map<std::string, int> StickerSet;
    bool operator==(const StickerAlbum&) const = default;

    int GetSetMask(const std::string& set) const;
    bool AddSticker(const std::string& set, int index); // false when it was there already
    bool HasSticker(const std::string& set, int index) const { return StickersUtility::HasSticker(GetSetMask(set), index); }
    bool IsSetComplete(const std::string& set) const { return StickersUtility::IsSetComplete(GetSetMask(set)); }
    int GetStickersCount(const std::string& set) const { return StickersUtility::GetStickersCount(GetSetMask(set)); }

    int GetCollectedStickersCount() const { return StickersUtility::GetTotalStickersCount(StickerSet); }
    int GetCompletedSetsCount() const { return StickersUtility::GetCompletedSetsCount(StickerSet); }
    int GetRemainingStickersCount(const StickerAlbumConfig& album) const;
    bool IsCompleted(const StickerAlbumConfig& album) const;
};
BOOST_DESCRIBE_STRUCT(StickerAlbum, (), (StickerSet))

struct StickerInventoryFields {
    std::map<std::string, StickerAlbum> Albums;
    std::int64_t Stars = 0; // for duplicates; the player spends them in the album's market
    bool operator==(const StickerInventoryFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(StickerInventoryFields, (), (Albums, Stars))

// All sticker albums of the player.
class StickerInventory : public ProfileRecord<StickerInventoryFields> {
public:
    StickerAlbum& GetOrCreateAlbum(const std::string& album) { return Albums[album]; }
    bool AddSticker(const std::string& album, const std::string& set, int index);

    bool HasSticker(const std::string& album, const std::string& set, int index) { return Albums[album].HasSticker(set, index); }
    bool IsSetComplete(const std::string& album, const std::string& set) { return Albums[album].IsSetComplete(set); }
    int GetAlbumStickersCount(const std::string& album) { return Albums[album].GetCollectedStickersCount(); }
};

}
