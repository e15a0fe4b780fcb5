#pragma once
#include "core/StickersConfig.h"
#include "model/StickerInventory.h"
#include "model/UnseenPrize.h"

namespace bingo {

struct StickerPackItem {
    std::string AlbumName, SetName;
    int StickerIndex = 0;
    bool IsNew = false;
    bool operator==(const StickerPackItem&) const = default;
};

// What an opened pack held, and what the player won by it.
struct StickerPackResult {
    std::string PackIcon;
    std::vector<StickerPackItem> AllStickers; // in the order of drawing
    std::int64_t StarsEarned = 0;             // for stickers that the player had already
    std::vector<StickerSetConfig> CompletedSets;
    bool IsAlbumCompleted = false;
    std::optional<RewardItems> TotalRewards;  // for the sets and the album completed
};

// A pack that has been opened and paid out. Its popups are shown later.
struct OpenedStickerPack {
    StickerAlbumConfig album;
    StickerPackResult result;
    UnseenPrize prize; // for completed sets
};

namespace StickerShop {

// A unique pack draws missing stickers first. Any other pack draws random places, and gets nothing from an empty one.
StickerPackResult OpenPack(StickerInventory& inventory, const StickerPackConfig& pack, const StickerAlbumConfig& album);

}

}
