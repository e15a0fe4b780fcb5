#pragma once
#include "core/LoadingActions.h"

namespace bingo {

class DownloadManager;
class Game;
struct AssetBundleObject;

// Goes on when the packs are there; whoever asked keeps them by his key. When one can't be had it says so, and what
// follows doesn't run.
class LoadAssetBundlesAction : public ExecutingAction {
public:
    LoadAssetBundlesAction(const Game& game, Ref<DownloadManager> downloadManager, std::string key);
    LoadAssetBundlesAction(const AssetBundleObject& bundle, Ref<DownloadManager> downloadManager, std::string key);
    Event<> FailedToLoad;
    void Execute() override;

private:
    void OnAssetBundleLoaded(const std::string& url, const std::string& error);
    void Next();

    Ref<DownloadManager> downloadManager;
    std::string key;
    std::vector<std::string> urls; // still to come, the last one first
};

}
