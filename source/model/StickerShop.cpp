/*
 * Opens a sticker pack: it draws stickers from an album's configuration, puts them into the
 * player's album, and turns duplicates into stars. It then gathers the rewards of the sets, and
 * perhaps the album, that this pack completed. The inventory is changed here, but the rewards are
 * only returned for the caller to pay out.
 */
#include "model/StickerShop.h"
#include "core/MathUtility.h"
#include "core/Saturating.h"

namespace bingo::StickerShop {

namespace {

std::vector<StickerPackItem> DrawAny(int count, const StickerAlbumConfig& album)
{
    std::vector<StickerPackItem> items;
    if(album.StickerSets.empty()) return items;
    while(count-- > 0) {
        auto& set = MathUtility::SelectRandomValue(album.StickerSets);
        int index = MathUtility::GetRandom(0, StickersUtility::StickersPerSet - 1);
        // The same sticker can be drawn twice. An index without a sticker uses up its draw, so
        // fewer items than asked for may come back.
        if(set.GetStickerByIndex(index)) items.push_back({album.Name, set.Name, index});
    }
    return items;
}

std::vector<StickerPackItem> DrawMissing(int count, const StickerAlbumConfig& album, const StickerAlbum& owned)
{
    std::vector<StickerPackItem> missing, items;
    for(auto& set : album.StickerSets)
        for(int index = 0; index < StickersUtility::StickersPerSet; ++index)
            if(set.GetStickerByIndex(index) && !owned.HasSticker(set.Name, index)) missing.push_back({album.Name, set.Name, index});
    while(int(items.size()) < count && !missing.empty()) {
        auto chosen = missing.begin() + MathUtility::GetRandom(0, int(missing.size()) - 1);
        items.push_back(*chosen);
        // Removing the chosen one keeps this part of the pack free of repeats.
        missing.erase(chosen);
    }
    // Fills up when too few are missing: for a pack of 5 with 3 missing, 2 are drawn from the
    // whole album.
    std::ranges::copy(DrawAny(count - int(items.size()), album), std::back_inserter(items));
    return items;
}

}

StickerPackResult OpenPack(StickerInventory& inventory, const StickerPackConfig& pack, const StickerAlbumConfig& album)
{
    auto& owned = inventory.GetOrCreateAlbum(album.Name);
    StickerPackResult result;
    result.PackIcon = pack.Icon;
    constexpr int Most = 100; // whatever the configuration says
    int count = std::clamp(pack.Count, 0, Most);
    result.AllStickers = pack.IsUnique ? DrawMissing(count, album, owned) : DrawAny(count, album);

    std::vector<std::string> grownSets;
    for(auto& item : result.AllStickers) {
        auto& set = *album.GetStickerSetByName(item.SetName);
        // Adds to the album directly, so that OnChanged runs once at the end and not for each
        // sticker. A second copy within the same pack already counts as a duplicate.
        item.IsNew = owned.AddSticker(item.SetName, item.StickerIndex);
        if(!item.IsNew) result.StarsEarned += set.GetStickerByIndex(item.StickerIndex)->GetStarCount();
        else if(std::ranges::find(grownSets, item.SetName) == grownSets.end()) grownSets.push_back(item.SetName);
    }
    inventory.Stars = Plus(inventory.Stars, result.StarsEarned);

    RewardItems rewards;
    // Only sets that gained a sticker are looked at, so a set that was complete before isn't
    // rewarded again.
    for(auto& name : grownSets) {
        if(!owned.IsSetComplete(name)) continue;
        auto& set = result.CompletedSets.emplace_back(*album.GetStickerSetByName(name));
        rewards.Add(set.CompletionReward);
    }
    // The album can only become complete together with a set, so its reward isn't given again by
    // later packs.
    if(!result.CompletedSets.empty()) {
        result.IsAlbumCompleted = owned.IsCompleted(album);
        if(result.IsAlbumCompleted) rewards.Add(album.CompletionReward);
        result.TotalRewards = rewards;
    }
    inventory.OnChanged();
    return result;
}

}
