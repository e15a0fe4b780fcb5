/*
 * Loads a popup's template from a content pack within a time limit. A new scene object carries the
 * loader of the pack, and it is returned along with the template, so the caller decides how long
 * the pack stays loaded.
 */
#include "content/PopupFromPack.h"
#include "content/AssetBundlesLoadersQueue.h"
#include "engine/World.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace { constexpr double PatienceSeconds = 15; }

Task<LoadedPopup> LoadPopupAsync(std::string name, std::string url, CancelToken token, bool isQuiet)
{
    std::optional<WaitView> wait;
    if(!isQuiet) wait.emplace();
    LoadedPopup loaded;
    loaded.pack = world.Create("pack of " + name, &PopupsManager::Instance()->Owner());
    auto packs = loaded.pack->Add<AssetBundlesLoadersQueue>();
    CancelSource end(token);
    auto popup = packs->LoadGameObjectAsync(name, url, end.Token());
    co_await WhenAny(popup, Delay(RealSeconds(PatienceSeconds), end.Token()));
    // Ends whichever of the two is still running, the load or the delay, so that awaiting popup
    // below doesn't outlast the time limit.
    end.Cancel();
    loaded.mould = co_await popup; // empty if that took too long
    // The exception below keeps the caller from receiving the object, so it has to be destroyed
    // here.
    if(token.IsCancelled()) loaded.pack->Destroy();
    token.ThrowIfCancelled();
    if(!isQuiet && !packs->IsAssetBundlesLoaded(url)) TryShowCheckInternetConnectionPopup(true);
    co_return loaded;
}

}
