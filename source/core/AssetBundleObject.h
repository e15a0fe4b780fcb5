#pragma once
#include "engine/Common.h"

namespace bingo {

// Names one content pack. Its address is relative, as configured, until the server of the packs is put before it.
struct AssetBundleObject {
    std::string Url;
    std::uint32_t Crc = 0;
    float Size = 0; // megabytes

    bool operator==(const AssetBundleObject& other) const { return Url == other.Url; }
    void SetServer(const std::string& server); // only the first call counts; an empty address stays empty
    std::string GetFileName() const; // on the device: the last part of the address

    // What the packs call their assets.
    static constexpr auto Portal = "Portal", Portal2 = "Portal2", Portal4 = "Portal4", PortalQuest = "PortalQuest", LobbyPortal = "LobbyPortal";
    static constexpr auto Puzzle = "Puzzle", Logo = "Logo", Splash = "Background", QuestIcon = "QuestIcon", QuestProgressIcon = "QuestProgressIcon";
    static constexpr auto DaubersAtlas = "Daubers", FlagsAtlas = "Flags";

private:
    bool isServerSet = false;
};
BOOST_DESCRIBE_STRUCT(AssetBundleObject, (), (Url, Crc, Size))

// A scene, and the pack that it lies in. Without an address it ships with the game.
struct Scene : AssetBundleObject {
    std::string Id, Name;
    static constexpr auto Lobby = "BingoLobby", LobbyVIP = "LobbyVIP", QuestLobby = "QuestLobby", KittyGiftShop = "KittyGiftShop",
        Ad = "Ad", Start = "Start";
};
BOOST_DESCRIBE_STRUCT(Scene, (AssetBundleObject), (Id, Name))

}
