#pragma once
#include "content/PackDoor.h"
#include "core/StickersConfig.h"

namespace bingo {

// What stands in an album's own icon, and can be tapped.
class BingoAlbumIconView : public Component {
public:
    Event<> Clicked;
    void OnIconClick() { Clicked(); }
    BOOST_DESCRIBE_CLASS(BingoAlbumIconView, (Component), (OnIconClick), (), ())
};

// The lobby's way to the album that the player fills, or to the last one. It is there as soon as the album's icon is on the
// device, and leads on when the rest has come, too.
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
