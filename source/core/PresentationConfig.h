/*
 * Describes how the game looks and sounds around the rounds: default pictures, caller, frames,
 * daubers, flags, lobby places and promoted games. The plain structs carry BOOST_DESCRIBE lists,
 * which let generic code walk their fields. GameFlowConfig and ApplicationGames have none and fill
 * themselves from the tags through Initialize.
 */
#pragma once
#include "core/AssetBundleObject.h"

namespace bingo {

class ITagConfigProvider;

// The pictures for people who have none of their own.
struct ImagesConfiguration {
    // The upper bound handed to the random choice in GetDefaultImage, which starts at 1.
    int defaultImagesCount = 0;
    std::string defaultImageUrlTemplate; // with {0}
    std::string GetDefaultImage() const;
};
// A new field must be named here as well, or code that walks the described members won't see it.
// The same holds for the other lists below.
BOOST_DESCRIBE_STRUCT(ImagesConfiguration, (), (defaultImagesCount, defaultImageUrlTemplate))

// How often the caller rhymes.
struct SoundConfiguration {
    int FirstBingoBallWithText = 0;
    std::vector<float> BallWithTextProbability; // by game speed
};
BOOST_DESCRIBE_STRUCT(SoundConfiguration, (), (FirstBingoBallWithText, BallWithTextProbability))

enum class FrameMode { Free, RealMoney, Coins, Bingo };
BOOST_DESCRIBE_ENUM(FrameMode, Free, RealMoney, Coins, Bingo)
struct FrameConfig {
    std::string FileName;
    FrameMode Mode = FrameMode::Free;
    float Cost = 0;
    std::string ProductId;
    int Level = 0;
};
BOOST_DESCRIBE_STRUCT(FrameConfig, (), (FileName, Mode, Cost, ProductId, Level))
struct FramesConfig {
    // Put before the file name as it is, with no separator added: "frames/" and "gold.png" give
    // "frames/gold.png", so the slash belongs to this value.
    std::string Server;
    std::vector<FrameConfig> Frames;
    // Empty when the player wants no frame.
    std::string AddressOf(const std::string& fileName) const { return fileName.empty() ? "" : Server + fileName; }
};
BOOST_DESCRIBE_STRUCT(FramesConfig, (), (Server, Frames))

enum class DauberMode { Free, Coins, Bingo };
BOOST_DESCRIBE_ENUM(DauberMode, Free, Coins, Bingo)
struct DauberConfig {
    int Number = 0;
    DauberMode Mode = DauberMode::Free;
    float Cost = 0;
    int Level = 0;
};
BOOST_DESCRIBE_STRUCT(DauberConfig, (), (Number, Mode, Cost, Level))
struct DaubersConfig {
    std::vector<DauberConfig> Daubers;
    AssetBundleObject AssetBundle;
};
BOOST_DESCRIBE_STRUCT(DaubersConfig, (), (Daubers, AssetBundle))

struct FlagsConfig {
    AssetBundleObject AssetBundle;
};
BOOST_DESCRIBE_STRUCT(FlagsConfig, (), (AssetBundle))

// The game's places other than its rooms.
class GameFlowConfig {
public:
    void Initialize(const ITagConfigProvider& tags);
    void SetServer(const std::string& server);
    // Empty when the configuration doesn't have the place, so test before use.
    std::optional<Scene> VIPLobbyScene, KittyGiftShopScene;
    AssetBundleObject LobbyPrefabs;
    std::optional<AssetBundleObject> VIPOffersBundle;
};

// Other games of ours, shown in the lobby.
struct ApplicationGame {
    std::string BundleId;
    AssetBundleObject Portal, Splash;
};
BOOST_DESCRIBE_STRUCT(ApplicationGame, (), (BundleId, Portal, Splash))
class ApplicationGames {
public:
    void Initialize(const ITagConfigProvider& tags);
    std::vector<ApplicationGame> Games;
    // Tells a missing list from an empty one; Games has no entries in both cases.
    bool HasGames = false;
    // Keeps its earlier value, at first 0, when the tag isn't found.
    std::int64_t CoinsReward = 0;
};

}
