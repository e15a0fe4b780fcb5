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

// What an opened pack held, and what it was good for.
struct StickerPackResult {
    std::string PackIcon;
    std::vector<StickerPackItem> AllStickers; // as they were drawn
    std::int64_t StarsEarned = 0;             // for those the player had
    std::vector<StickerSetConfig> CompletedSets;
    bool IsAlbumCompleted = false;
    std::optional<RewardItems> TotalRewards;  // for the sets and the album completed
};

// A pack that was opened in the step that paid the player. What it held is his; its popups come later.
struct OpenedStickerPack {
    StickerAlbumConfig album;
    StickerPackResult result;
    UnseenPrize prize; // of the sets
};

namespace StickerShop {

// A unique pack draws from what is missing first; any other draws blindly, and may hold fewer stickers than it says.
StickerPackResult OpenPack(StickerInventory& inventory, const StickerPackConfig& pack, const StickerAlbumConfig& album);

}

}
