/*
 * Loads content packs as steps of a chain, so that what is linked after them runs once the packs
 * are there. CheckAssetBundleAction asks the download manager for one pack and waits for the event
 * with its address. LoadAssetBundlesAction makes one such step for each address, joins them in a
 * line and passes its own next steps to the end of that line.
 */
#include "content/LoadAssetBundlesAction.h"
#include "content/DownloadManager.h"
#include "model/GameFlow.h"

namespace bingo {

CheckAssetBundleAction::CheckAssetBundleAction(std::string givenUrl, std::string givenKey) : url(std::move(givenUrl)), key(std::move(givenKey))
{
    if(url.empty()) throw std::invalid_argument("a content pack without an address");
}

void CheckAssetBundleAction::Execute()
{
    // If the pack is loaded already, the event is raised inside the second call.
    DownloadManager::Instance()->AssetBundleLoaded.Add(this, &CheckAssetBundleAction::OnAssetBundleLoaded);
    DownloadManager::Instance()->AddReferenceToAssetBundle(url, key);
}

void CheckAssetBundleAction::OnAssetBundleLoaded(const std::string& loadedUrl, const std::string& failure)
{
    // The event is shared by all packs, so those of other addresses are ignored.
    if(loadedUrl != url) return;
    // Without this, a later event for the same address would start the next steps again.
    DownloadManager::Instance()->AssetBundleLoaded.Remove(this, &CheckAssetBundleAction::OnAssetBundleLoaded);
    finished = true;
    error = failure;
    if(error.empty()) return InvokeNextActions();
    // The links are cut before the failure is reported, so the steps after this one are already
    // detached when listeners react.
    BreakConnections();
    FailedToLoadBundle();
}

LoadAssetBundlesAction::LoadAssetBundlesAction(const Game& game, std::string key) : urls(game.GetAllAssetBundles()), key(std::move(key)) {}

LoadAssetBundlesAction::LoadAssetBundlesAction(const Scene& scene, std::string key) : key(std::move(key))
{
    if(!scene.Url.empty()) urls.push_back(scene.Url);
}

void LoadAssetBundlesAction::Execute()
{
    Actions steps;
    for(auto& url : urls) {
        auto step = New<CheckAssetBundleAction>(url, key);
        step->FailedToLoadBundle.Add(this, &LoadAssetBundlesAction::OnFailed);
        steps.push_back(step);
    }
    executingAction = New<LinearMultyAction>(std::move(steps));
    // Must come before Execute: packs that are loaded already can finish the whole line inside
    // that call. Without addresses, the line is one empty step that goes on at once.
    executingAction->SetNextActions(NextActions());
    executingAction->Execute();
}

}
