#pragma once
#include "core/Singleton.h"
#include "engine/Task.h"
#include "model/StickerShop.h"

namespace bingo {

class AssetBundlesLoadersQueue;
enum class AlbumInfoPage;

inline constexpr auto AlbumPreloadTitle = "Loading Bingo Album";

// The sticker albums, which the player fills one after the other. The manager opens his sticker packs and all of the albums'
// screens. An album's pictures and popups ship with the game, or come in content packs.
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
    Task<Mould> GetIconPrefabAsync(StickerAlbumConfig album);      // for the lobby; empty if it can't be loaded
    Task<Mould> GetIconPromoPrefabAsync(StickerAlbumConfig album); // the cover, with the album's name

    // ---- Packs. A pack goes into the active album, and is saved together with everything else that the player gets in the same
    // step. A pack that he has bought or was promised is opened even if the album can't be shown, or if all albums are full.
    // Returns nothing if there is nothing to show.
    std::optional<OpenedStickerPack> GiveStickerPack(const std::string& packName, const std::string& source);
    // Shows the pack's stickers, the sets that they completed, and the album if the player asks for it. One pack after the other.
    Task<> ShowStickerPackPopupSequence(std::optional<OpenedStickerPack> pack);
    Task<> ShowStickerPackPopupSequence(const std::string& packName, const std::string& source)
    {
        return ShowStickerPackPopupSequence(GiveStickerPack(packName, source));
    }
    bool IsShowingPack() const { return isShowingPack; } // perhaps below other popups

    // ---- Screens. Errors are reported, not thrown. The first three tasks end when the screen has been closed.
    Task<> ShowBingoAlbum(StickerAlbumConfig album, std::set<std::string> newSets = {}); // newSets glow
    Task<> ShowBingoAlbumMarket(StickerAlbumConfig album);
    Task<> ShowBingoAlbumPromo(StickerAlbumConfig album);
    Task<> ShowBingoAlbumInfo(StickerAlbumConfig album, AlbumInfoPage page);
    Task<> ShowHowToGetStars();
    Task<> ShowBingoAlbumStickerInfo(StickerAlbumConfig album, StickerSetConfig set, int index);
    bool IsAlbumShowing(const StickerAlbumConfig& album) const; // perhaps below other popups

    // Now and then, recommends an album that the player hasn't agreed to download yet. True: he has seen the popup.
    Task<bool> TryShowAlbumPromoIfNoConsent();

protected:
    void UniqueAwake() override;

private:
    class Use;  // keeps an album's pack loaded while one of its screens is open
    class Turn; // lets only one sticker pack show its popups at a time

    std::optional<StickerPackResult> OpenStickerPack(const StickerAlbumConfig& album, const std::string& packName);
    void SendStickerPackAnalytics(const StickerAlbumConfig& album, const std::string& packName, const StickerPackResult& result,
        const std::string& source);
    void OnStickerPackGranted(const std::string& packName, const std::string& context);
    Task<> ShowPack(OpenedStickerPack opened);
    Task<bool> ShowWhatItHeld(OpenedStickerPack opened); // true: the player wants to see the album
    Task<> ReturnToAlbum(StickerAlbumConfig album, std::set<std::string> newSets);

    Task<Mould> LoadIcon(StickerAlbumConfig album, std::string name);
    Task<> OpenAlbum(StickerAlbumConfig album, std::set<std::string> newSets);
    Task<> OpenMarket(StickerAlbumConfig album);
    Task<> OpenPromo(StickerAlbumConfig album);
    Task<> OpenInfo(StickerAlbumConfig album, AlbumInfoPage page);
    Task<> OpenStickerInfo(StickerAlbumConfig album, StickerSetConfig set, int index);

    Ref<AssetBundlesLoadersQueue> Packs();
    Task<> DelayedBundleUnloadAsync(std::string url);

    std::map<std::string, int> users; // the open screens of each content pack
    bool isShowingPack = false;
    Event<> packShown;

    BOOST_DESCRIBE_CLASS(BingoAlbumManager, (Component), (), (), ())
};

}
