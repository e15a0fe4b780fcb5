#include "content/LoadAssetBundlesAction.h"
#include "content/DownloadManager.h"
#include "model/GameFlow.h"

namespace bingo {

CheckAssetBundleAction::CheckAssetBundleAction(std::string givenUrl, Ref<DownloadManager> manager, std::string givenKey)
    : url(std::move(givenUrl)), key(std::move(givenKey)), downloadManager(manager)
{
    if(url.empty()) throw std::invalid_argument("a content pack without an address");
}

void CheckAssetBundleAction::Execute()
{
    downloadManager->AssetBundleLoaded.Add(this, &CheckAssetBundleAction::OnAssetBundleLoaded); // one that is there answers inside the next call
    downloadManager->AddReferenceToAssetBundle(url, key);
}

void CheckAssetBundleAction::OnAssetBundleLoaded(const std::string& loadedUrl, const std::string& failure)
{
    if(loadedUrl != url) return;
    downloadManager->AssetBundleLoaded.Remove(this, &CheckAssetBundleAction::OnAssetBundleLoaded);
    finished = true;
    error = failure;
    if(error.empty()) return InvokeNextActions();
    BreakConnections();
    FailedToLoadBundle();
}

LoadAssetBundlesAction::LoadAssetBundlesAction(const Game& game, Ref<DownloadManager> downloadManager, std::string key)
    : urls(game.GetAllAssetBundles()), downloadManager(downloadManager), key(std::move(key)) {}

LoadAssetBundlesAction::LoadAssetBundlesAction(const Scene& scene, Ref<DownloadManager> downloadManager, std::string key)
    : downloadManager(downloadManager), key(std::move(key))
{
    if(!scene.Url.empty()) urls.push_back(scene.Url);
}

void LoadAssetBundlesAction::Execute()
{
    Actions steps;
    for(auto& url : urls) {
        auto step = New<CheckAssetBundleAction>(url, downloadManager, key);
        step->FailedToLoadBundle.Add(this, &LoadAssetBundlesAction::OnFailed);
        steps.push_back(step);
    }
    executingAction = New<LinearMultyAction>(std::move(steps));
    executingAction->SetNextActions(NextActions());
    executingAction->Execute();
}

}
