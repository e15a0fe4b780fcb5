#pragma once
#include "content/IPreloadBundlesProvider.h"
#include "core/AssetBundleObject.h"
#include "engine/Event.h"

namespace bingo {

using namespace engine;

class BingoConfig;
class GameFlow;
class Player;
class PlayerFields;

// Knows the game's content packs, and in which order they come to the device: first what a screen wants, then the rooms around
// the player's level, then all that he may need one day.
class PreloadBundlesProvider : public Object, public IPreloadBundlesProvider {
public:
    PreloadBundlesProvider(const BingoConfig& config, Ref<GameFlow> gameFlow);

    std::optional<AssetBundleData> GetAssetBundleToPreload() override;
    void SetCurrentGame(Ref<Game> game) override;
    void SetHighPriorityBundles(const std::vector<AssetBundleObject>& bundles) override;
    void UpdateBundles() override;
    void AddAdditionalBundle(const AssetBundleObject& bundle, bool required) override;
    void RemoveAdditionalBundle(const AssetBundleObject& bundle) override;
    void AddAdditionalBundleToPreload(const AssetBundleObject& bundle) override;
    void MoveBundleToPreloadTop(const std::string& url) override;

private:
    using Bundles = std::initializer_list<const AssetBundleObject*>;

    void FindCurrentGames();
    void RegisterAllBundles();
    void RegisterOffers();
    void RegisterRoom(const Game& game);
    void Register(AssetBundleData bundle);
    void Register(const AssetBundleObject& bundle, bool required);
    void Register(const Bundles& bundles, bool required) { for(auto bundle : bundles) Register(*bundle, required); }
    void FillPreloadList();
    void Append(const AssetBundleObject& bundle) { Append(bundle.Url); }
    void Append(const std::string& url);
    void AppendRoom(const Game& game);
    void AppendStickers();
    void OnPlayerChanged(const PlayerFields& fields, bool isFromOutside);
    void OnPreloadFailed(const std::string& url);
    bool IsResting(const std::string& url) const;

    Ref<const BingoConfig> config;
    Ref<GameFlow> gameFlow;
    Ref<Player> player;

    std::map<std::string, AssetBundleData> bundlesByUrl;
    std::vector<std::string> offersToPreload; // packs of offers that can come up today
    std::vector<std::string> bundlesToPreload; // addresses, in the order of loading
    std::map<std::string, double> failedAt; // in game time; a failed pack rests while the others go on

    // ---- What goes first
    std::vector<std::string> highPriorityBundles;
    std::string firstPriorityGameName;
    Ref<Game> firstPriorityGame;
    std::vector<Ref<Game>> currentGames; // around the player's levels

    // ---- Packs that no configuration names
    std::vector<AssetBundleData> additionalBundles;
    std::vector<std::string> additionalPreloadBundles;

    int xpLevel = 0, xpLevelVIP = 0;
};

}
