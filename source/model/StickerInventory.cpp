/*
 * Keeps the stickers of each set as bits of an int, and answers questions about sets and albums by
 * testing and counting those bits. The album works on its map of masks through these functions,
 * and the inventory adds the change report on top. Code that adds to an album directly must
 * therefore call OnChanged itself.
 */
#include "model/StickerInventory.h"
#include "core/MathUtility.h"
#include "core/StickersConfig.h"

namespace bingo {

namespace StickersUtility {

int AddSticker(int setMask, int stickerIndex)
{
    // The range test also keeps the shift defined. Mask 5 holds stickers 0 and 2, and adding
    // sticker 1 gives 7.
    return stickerIndex < 0 || stickerIndex >= StickersPerSet ? setMask : setMask | 1 << stickerIndex;
}

bool HasSticker(int setMask, int stickerIndex)
{
    return stickerIndex >= 0 && stickerIndex < StickersPerSet && setMask & 1 << stickerIndex;
}

// All ten bits make 1023; a mask of 1022 lacks sticker 0.
bool IsSetComplete(int setMask) { return setMask >= AllStickersCollected; }
int GetStickersCount(int setMask) { return std::popcount(unsigned(setMask)); }

int GetTotalStickersCount(const std::map<std::string, int>& albumSets)
{
    int count = 0;
    for(auto& [name, mask] : albumSets) count += GetStickersCount(mask);
    return count;
}

int GetCompletedSetsCount(const std::map<std::string, int>& albumSets)
{
    return int(std::ranges::count_if(albumSets, [](auto& set) { return IsSetComplete(set.second); }));
}

std::vector<int> GetMissingStickers(int setMask)
{
    std::vector<int> missing;
    for(int index = 0; index < StickersPerSet; ++index)
        if(!HasSticker(setMask, index)) missing.push_back(index);
    return missing;
}

int GetRandomMissingSticker(int setMask)
{
    auto missing = GetMissingStickers(setMask);
    return missing.empty() ? -1 : MathUtility::SelectRandomValue(missing);
}

}

int StickerAlbum::GetSetMask(const std::string& set) const
{
    auto found = StickerSet.find(set);
    return found == StickerSet.end() ? 0 : found->second;
}

bool StickerAlbum::AddSticker(const std::string& set, int index)
{
    int before = GetSetMask(set), after = StickersUtility::AddSticker(before, index);
    // Returning before the write keeps a duplicate or an unknown index from creating an empty set.
    if(after == before) return false;
    StickerSet[set] = after;
    return true;
}

int StickerAlbum::GetRemainingStickersCount(const StickerAlbumConfig& album) const
{
    return album.GetTotalStickerCount() - GetCollectedStickersCount();
}

bool StickerAlbum::IsCompleted(const StickerAlbumConfig& album) const { return GetCompletedSetsCount() == int(album.StickerSets.size()); }

bool StickerInventory::AddSticker(const std::string& album, const std::string& set, int index)
{
    // The album is created even if nothing is added, but only a new sticker is reported as a
    // change.
    if(!Albums[album].AddSticker(set, index)) return false;
    OnChanged();
    return true;
}

}
