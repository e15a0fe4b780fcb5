#pragma once
#include "core/Singleton.h"
#include "engine/Task.h"
#include "model/StickerShop.h"

namespace bingo {

class AssetBundlesLoadersQueue;
enum class AlbumInfoPage;

inline constexpr auto AlbumPreloadTitle = "Loading Bingo Album";

// The sticker albums, one after the other: which one the player fills now, what happens when he is given a pack, and the way
// to every screen that shows something of them. What an album is made of ships with the game, or comes in packs of its own.
class BingoAlbumManager : public Singleton<BingoAlbumManager> {
public:
    // ---- Which one
    const std::vector<StickerAlbumConfig>& GetAlbumConfig() const;
    const StickerAlbumConfig* GetActiveAlbum() const; // the first that lacks stickers; none when all are full
    const StickerAlbumConfig* GetLastAlbum() const;
    const StickerAlbumConfig* GetActiveOrLastAlbum() const;
    const StickerAlbumConfig* GetNextAlbum(const StickerAlbumConfig& album) const;

    // ---- What is on the device
    bool CanShowAlbum(const StickerAlbumConfig& album) const;
    bool IsIconBundleReady(const StickerAlbumConfig& album) const;
    Task<Mould> GetIconPrefabAsync(StickerAlbumConfig album);      // its door in the lobby; none when it can't be had
    Task<Mould> GetIconPromoPrefabAsync(StickerAlbumConfig album); // its cover, with its name

    // ---- Packs. One is opened into the active album, where it is saved together with whatever the player is given in the same
    // step. What was paid for or promised arrives whatever can be shown: unseen, or all doubles, in the last album.
    std::optional<OpenedStickerPack> GiveStickerPack(const std::string& packName, const std::string& source); // none: there is nothing to show
    // Shows what it held, the sets it completed, and the album when the player asks for it. One pack after the other.
    Task<> ShowStickerPackPopupSequence(std::optional<OpenedStickerPack> pack);
    Task<> ShowStickerPackPopupSequence(const std::string& packName, const std::string& source) { return ShowStickerPackPopupSequence(GiveStickerPack(packName, source)); }

    // ---- Screens. None of these fails; the first three end when the screen has been closed.
    Task<> ShowBingoAlbum(StickerAlbumConfig album, std::set<std::string> newSets = {}); // to which a sticker has just come
    Task<> ShowBingoAlbumMarket(StickerAlbumConfig album);
    Task<> ShowBingoAlbumPromo(StickerAlbumConfig album);
    Task<> ShowBingoAlbumInfo(StickerAlbumConfig album, AlbumInfoPage page);
    Task<> ShowHowToGetStars();
    Task<> ShowBingoAlbumStickerInfo(StickerAlbumConfig album, StickerSetConfig set, int index);
    bool IsAlbumShowing(const StickerAlbumConfig& album) const; // perhaps below others

    // An album that he hasn't agreed to download yet is recommended now and then. True: he has seen it.
    Task<bool> TryShowAlbumPromoIfNoConsent();

protected:
    void UniqueAwake() override;

private:
    class Use;  // as long as somebody shows something of an album, its pack stays loaded
    class Turn; // of a pack's popups

    std::optional<StickerPackResult> OpenStickerPack(const StickerAlbumConfig& album, const std::string& packName);
    void SendStickerPackAnalytics(const StickerAlbumConfig& album, const std::string& packName, const StickerPackResult& result, const std::string& source);
    void OnStickerPackGranted(const std::string& packName, const std::string& context);
    Task<> ShowPack(OpenedStickerPack opened);
    Task<bool> ShowWhatItHeld(OpenedStickerPack opened); // true: he wants to see the album
    Task<> ReturnToAlbum(StickerAlbumConfig album, std::set<std::string> newSets);

    Task<Mould> LoadIcon(StickerAlbumConfig album, std::string name);
    Task<> OpenAlbum(StickerAlbumConfig album, std::set<std::string> newSets);
    Task<> OpenMarket(StickerAlbumConfig album);
    Task<> OpenPromo(StickerAlbumConfig album);
    Task<> OpenInfo(StickerAlbumConfig album, AlbumInfoPage page);
    Task<> OpenStickerInfo(StickerAlbumConfig album, StickerSetConfig set, int index);

    Ref<AssetBundlesLoadersQueue> Packs();
    Task<> DelayedBundleUnloadAsync(std::string url);

    std::map<std::string, int> users; // of each pack
    bool isShowingPack = false;
    Event<> packShown;

    BOOST_DESCRIBE_CLASS(BingoAlbumManager, (Component), (), (), ())
};

}
