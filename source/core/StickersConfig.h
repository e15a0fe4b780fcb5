/*
 * Describes the sticker collection: an album owns its sets, a set owns its stickers, and the packs
 * stand beside the albums. StickersConfig holds all of it by value. Lookups hand out plain
 * pointers into these containers, so a pointer must not be kept once its container is changed or
 * filled anew.
 */
#pragma once
#include "core/AssetBundleObject.h"
#include "core/OfferRecords.h"
#include "core/RewardItems.h"

namespace bingo {

class ITagConfigProvider;

// The values are the numbers of stars, because GetStarCount just casts: ThreeStar gives 3. Keep
// the start at 1 and the order.
enum class StickerRarity { OneStar = 1, TwoStar, ThreeStar, FourStar, FiveStar };
BOOST_DESCRIBE_ENUM(StickerRarity, OneStar, TwoStar, ThreeStar, FourStar, FiveStar)

struct StickerConfig {
    std::string Title; // its identity within the set
    std::string PrefabName;
    StickerRarity Rarity = StickerRarity::OneStar;
    std::string Description;
    int GetStarCount() const { return int(Rarity); }
};
// The description has to list every field that is to be found by name; this holds for the other
// structs here, too.
BOOST_DESCRIBE_STRUCT(StickerConfig, (), (Title, PrefabName, Rarity, Description))

struct StickerSetConfig {
    std::string Name; // its identity within the album
    std::string Title;
    std::vector<StickerConfig> Stickers;
    RewardItems CompletionReward;
    std::string IconPrefabName, StickerPrefabName, BackgroundPrefabName;

    // Null for an index outside the list: with 9 stickers, 0 to 8 give a sticker, -1 and 9 give
    // null.
    const StickerConfig* GetStickerByIndex(int index) const;
};
BOOST_DESCRIBE_STRUCT(StickerSetConfig, (), (Name, Title, Stickers, CompletionReward, IconPrefabName, StickerPrefabName, BackgroundPrefabName))

struct StickerAlbumConfig {
    AssetBundleObject AssetBundle, IconAssetBundle, PromoAssetBundle;
    std::string Name;
    std::vector<StickerSetConfig> StickerSets;
    RewardItems CompletionReward;
    std::vector<ShopItemData> Market;
    int NextAlbumPromoThreshold = 0; // with at most so many stickers missing, the next album is announced

    const StickerSetConfig* GetStickerSetByName(const std::string& name) const;
    int GetSetIndex(const std::string& name) const; // -1 when there is none
    int GetTotalStickerCount() const;
};
BOOST_DESCRIBE_STRUCT(StickerAlbumConfig, (), (AssetBundle, IconAssetBundle, PromoAssetBundle, Name, StickerSets, CompletionReward, Market,
    NextAlbumPromoThreshold))

struct StickerPackConfig {
    int Count = 0;
    bool IsUnique = false; // only what the player lacks
    std::string Icon;
};
BOOST_DESCRIBE_STRUCT(StickerPackConfig, (), (Count, IsUnique, Icon))

struct AlbumPromoConfig {
    int CooldownMinutes = 0, MinRoundsPlayed = 0;
};
BOOST_DESCRIBE_STRUCT(AlbumPromoConfig, (), (CooldownMinutes, MinRoundsPlayed))

class StickersConfig {
public:
    void Initialize(const ITagConfigProvider& tags);
    void SetServer(const std::string& server);

    std::vector<StickerAlbumConfig> Albums;
    // The key is the pack's name; the pack itself doesn't carry it.
    std::map<std::string, StickerPackConfig> Packs;
    AlbumPromoConfig PromoConfig;

    const StickerPackConfig* GetPackByName(const std::string& name) const;
};

}
