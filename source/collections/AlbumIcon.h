#pragma once
#include "content/PackDoor.h"
#include "core/StickersConfig.h"

namespace bingo {

// The tappable part of an album's own icon.
class BingoAlbumIconView : public Component {
public:
    Event<> Clicked;
    void OnIconClick() { Clicked(); }
    BOOST_DESCRIBE_CLASS(BingoAlbumIconView, (Component), (OnIconClick), (), ())
};

// The lobby's button for the album that the player fills, or for the last one if all are full. It shows as soon as the album's
// icon is on the device, and opens the album once the rest is there, too.
class BingoAlbumIcon : public Component {
protected:
    void OnFirstFrame() override;

private:
    Routine CheckAndCreateIcon();
    Task<> CreateIcon(StickerAlbumConfig album);
    void Show(bool isShown);
    void OnIconClicked();
    void OnDownloaded();
    StickerAlbumConfig currentAlbum;
    Ref<SceneObject> iconParent;
    Ref<BingoAlbumIconView> view;
    Ref<PackDoor> download;
    BOOST_DESCRIBE_CLASS(BingoAlbumIcon, (Component), (), (), (iconParent, download))
};

}
