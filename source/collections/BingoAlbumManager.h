#pragma once
#include "core/Singleton.h"
#include "engine/Task.h"
#include "model/StickerShop.h"

namespace bingo {

class BingoAlbumPopupController;

// The sticker albums, one after the other: which one the player fills now, and what happens when he is given a pack.
class BingoAlbumManager : public Singleton<BingoAlbumManager> {
public:
    const StickerAlbumConfig* GetActiveAlbum() const; // the first that lacks stickers; none when all are full
    const StickerAlbumConfig* GetActiveOrLastAlbum() const;

    Ref<BingoAlbumPopupController> ShowBingoAlbum();

    // Opens the pack into the active album, where it is saved together with whatever the player is given in the same step.
    std::optional<OpenedStickerPack> GiveStickerPack(const std::string& packName, const std::string& source); // none while no album can be shown
    // Shows what it held, the sets it completed, and the album when the player asks for it.
    Task<> ShowStickerPackPopupSequence(std::optional<OpenedStickerPack> pack);
    Task<> ShowStickerPackPopupSequence(const std::string& packName, const std::string& source) { return ShowStickerPackPopupSequence(GiveStickerPack(packName, source)); }

protected:
    void UniqueAwake() override;

private:
    std::optional<StickerPackResult> OpenStickerPack(const StickerAlbumConfig& album, const std::string& packName);
    void SendStickerPackAnalytics(const StickerAlbumConfig& album, const std::string& packName, const StickerPackResult& result, const std::string& source);
    void OnStickerPackGranted(const std::string& packName, const std::string& context);

    BOOST_DESCRIBE_CLASS(BingoAlbumManager, (Component), (), (), ())
};

}
