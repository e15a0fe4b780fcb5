#pragma once
#include "content/AssetBundleData.h"

namespace bingo {

struct OffersConfig;
struct PrefabData;

// The content packs with the views of offers. A pack is required, and loaded ahead, only on days on which one of its offers can
// come up, and only in the layout of the player's present prices.
struct OffersBundlesProvider {
    static std::vector<AssetBundleData> GetBundles(const OffersConfig& offers, int monthDay, const std::string& layout);
    static AssetBundleData DataOf(const PrefabData& view, bool required);
};

}
