#pragma once
#include "content/AssetBundleData.h"
#include "engine/Object.h"

namespace bingo {

class Game;
struct AssetBundleObject;

// Knows which packs the game has, and which of them the player needs next.
class IPreloadBundlesProvider {
public:
    virtual ~IPreloadBundlesProvider() = default;

    virtual std::optional<AssetBundleData> GetAssetBundleToPreload() = 0; // none when all packs are there
    virtual void SetCurrentGame(engine::Ref<Game> game) = 0; // its packs come first; null: the usual order
    virtual void SetHighPriorityBundles(const std::vector<AssetBundleObject>& bundles) = 0;
    virtual void UpdateBundles() = 0;

    // ---- Packs that the configuration doesn't name. They count from the next update on
    virtual void AddAdditionalBundle(const AssetBundleObject& assetBundle, bool required) = 0;
    virtual void RemoveAdditionalBundle(const AssetBundleObject& assetBundle) = 0;
    virtual void AddAdditionalBundleToPreload(const AssetBundleObject& assetBundle) = 0;
    virtual void MoveBundleToPreloadTop(const std::string& url) = 0;
};

}
