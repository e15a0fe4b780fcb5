/*
 * Waits until there is an album whose icon pack is ready, then builds the lobby button from the
 * prefab in that pack. The button stays hidden until the prefab has loaded, and its taps are
 * blocked until the PackDoor lets them through.
 */
#include "collections/AlbumIcon.h"
#include "analytics/Analytic.h"
#include "collections/BingoAlbumManager.h"
#include "engine/Button.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(BingoAlbumIconView);
REGISTER(BingoAlbumIcon);

void BingoAlbumIcon::OnFirstFrame()
{
    Show(false);
    StartRoutine(CheckAndCreateIcon());
}

// Without an icon, the button takes no room in the lobby.
void BingoAlbumIcon::Show(bool isShown)
{
    iconParent->SetActive(isShown);
    download->SetActive(isShown);
}

Routine BingoAlbumIcon::CheckAndCreateIcon()
{
    auto albums = BingoAlbumManager::Instance();
    for(;;) {
        // Asked anew each second, since the album may change while its icon is still on the way.
        auto album = albums->GetActiveOrLastAlbum();
        if(album && albums->IsIconBundleReady(*album)) break;
        co_await Seconds(1);
    }
    CreateIcon(*albums->GetActiveOrLastAlbum()).Forget();
}

Task<> BingoAlbumIcon::CreateIcon(StickerAlbumConfig album)
{
    try {
        // Kept for OnIconClicked, which opens the album that the icon was made for.
        currentAlbum = album;
        auto icon = co_await Under(DestroyToken(), BingoAlbumManager::Instance()->GetIconPrefabAsync(album));
        if(!icon) throw std::runtime_error("its pack has none");
        Show(true);
        view = AddChild(Template<BingoAlbumIconView>(icon), iconParent);
        view->Clicked.Add(this, &BingoAlbumIcon::OnIconClicked);
        download->Opened.Add(this, &BingoAlbumIcon::OnDownloaded);
        // Comes after the subscription to Opened, so that an opening from here on isn't missed.
        // OnDownloaded needs view, which is set by then.
        view->GetBelow<Button>()->SetInteractable(download->Guard({}, {album.AssetBundle}, AlbumPreloadTitle));
    }
    catch(const Cancelled&) {}
    catch(...) {
        Analytic::ReportError("error_album_lobby_icon", "Error creating album icon:", "ALBUM");
        // The failure may have come after Show(true), so the button is hidden again.
        Show(false);
    }
}

void BingoAlbumIcon::OnDownloaded() { view->GetBelow<Button>()->SetInteractable(true); }
void BingoAlbumIcon::OnIconClicked() { BingoAlbumManager::Instance()->ShowBingoAlbum(currentAlbum).Forget(); }

}
