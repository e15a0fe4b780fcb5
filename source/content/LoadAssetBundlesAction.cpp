#include "content/LoadAssetBundlesAction.h"
#include "content/DownloadManager.h"
#include "model/GameFlow.h"

namespace bingo {

LoadAssetBundlesAction::LoadAssetBundlesAction(const Game& game, Ref<DownloadManager> downloadManager, std::string key)
    : downloadManager(downloadManager), key(std::move(key)), urls(game.GetAllAssetBundles())
{
    std::reverse(urls.begin(), urls.end());
}

LoadAssetBundlesAction::LoadAssetBundlesAction(const AssetBundleObject& bundle, Ref<DownloadManager> downloadManager, std::string key)
    : downloadManager(downloadManager), key(std::move(key))
{
    if(!bundle.Url.empty()) urls.push_back(bundle.Url);
}

void LoadAssetBundlesAction::Execute()
{
    if(!urls.empty()) downloadManager->AssetBundleLoaded.Add(this, &LoadAssetBundlesAction::OnAssetBundleLoaded);
    Next();
}

void LoadAssetBundlesAction::Next()
{
    if(urls.empty()) {
        downloadManager->AssetBundleLoaded.Remove(this, &LoadAssetBundlesAction::OnAssetBundleLoaded);
        return InvokeNextActions();
    }
    downloadManager->AddReferenceToAssetBundle(urls.back(), key); // may answer inside the call
}

void LoadAssetBundlesAction::OnAssetBundleLoaded(const std::string& url, const std::string& error)
{
    if(urls.empty() || url != urls.back()) return;
    if(error.empty()) {
        urls.pop_back();
        return Next();
    }
    downloadManager->AssetBundleLoaded.Remove(this, &LoadAssetBundlesAction::OnAssetBundleLoaded);
    urls.clear();
    BreakConnections();
    FailedToLoad();
}

}
