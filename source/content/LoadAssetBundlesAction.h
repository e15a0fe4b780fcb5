#pragma once
#include "content/LoadingActions.h"
#include "engine/Event.h"

namespace bingo {

class Game;
struct Scene;

// Loads one content pack and holds it under a key. When it can't be loaded, nothing after this step runs.
class CheckAssetBundleAction : public ExecutingAction {
public:
    CheckAssetBundleAction(std::string url, std::string key); // throws for an empty address
    Event<> FailedToLoadBundle;

    void Execute() override;

    bool Finished() const { return finished; }
    const std::string& Error() const { return error; } // empty after a success

private:
    void OnAssetBundleLoaded(const std::string& loadedUrl, const std::string& failure);

    std::string url, key, error;
    bool finished = false;
};

// Loads everything that a room or a scene is made of, one pack after the other. The packs stay held under the key.
class LoadAssetBundlesAction : public ExecutingAction {
public:
    LoadAssetBundlesAction(const Game& game, std::string key);
    LoadAssetBundlesAction(const Scene& scene, std::string key);
    Event<> FailedToLoad;

    void Execute() override;

private:
    void OnFailed() { FailedToLoad(); }

    std::vector<std::string> urls;
    std::string key;
    Held<ExecutingAction> executingAction;
};

}
