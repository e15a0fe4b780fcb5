#pragma once
#include "content/AssetBundleData.h"

namespace bingo {

struct OffersConfig;
struct PrefabData;

// The content packs in which views of offers lie. One is required, and comes to the device ahead, on the days on which one of
// its offers can come up, and only in the layout that the player's prices have now.
struct OffersBundlesProvider {
    static std::vector<AssetBundleData> GetBundles(const OffersConfig& offers, int monthDay, const std::string& layout);
    static AssetBundleData DataOf(const PrefabData& view, bool required);
};

}
