/*
 * Turns the load state of content packs into a share from 0 to 1, and into a guess at the seconds
 * left. The base class keeps only the start time and works from the share that the subclass gives,
 * so it has no estimate before StartTimeTracking. The subclasses ask DownloadManager anew at each
 * call.
 */
#include "content/PreloadProgressTracker.h"
#include "content/DownloadManager.h"
#include "engine/Clocks.h"
#include "model/GameFlow.h"

namespace bingo {

namespace {

constexpr double LongestEstimate = 3599, SlowestRate = 0.0001;

// Megabytes of a picture pack whose size isn't known.
constexpr float SplashSize = 0.43f, SmallSize = 0.32f;

// A known size wins over the guess from the address. An address with none of these words counts as
// 0.
float SizeByName(const AssetBundleObject& bundle)
{
    auto has = [&](std::string_view word) { return bundle.Url.find(word) != std::string::npos; };
    if(bundle.Size > 0) return bundle.Size;
    if(has("background") || has("splash")) return SplashSize;
    return has("logo") || has("puzzle") ? SmallSize : 0;
}

}

void PreloadProgressTracker::StartTimeTracking()
{
    if(!startTime) startTime = clocks.Real();
}

// Assumes that the average rate so far goes on: a quarter loaded in 10 seconds is a rate of 0.025,
// so 0.75 / 0.025 = 30 seconds remain.
int PreloadProgressTracker::GetEstimatedRemainingTimeSeconds() const
{
    double progress = GetProgress();
    if(!startTime || progress <= 0 || progress >= 1) return -1;
    double rate = progress / (clocks.Real() - *startTime);
    double remaining = (1 - progress) / rate;
    return rate > SlowestRate && remaining <= LongestEstimate ? int(std::ceil(remaining)) : -1;
}

bool PacksPreloadProgressTracker::IsPreloaded() const
{
    // A pack without an address has nothing to load, so it mustn't hold up the wait.
    return std::ranges::all_of(packs, [](auto& pack) { return pack.Url.empty() || DownloadManager::Instance()->IsFileCachedOrLocal(pack.Url); });
}

float PacksPreloadProgressTracker::GetProgress() const
{
    if(packs.size() == 1) return DownloadManager::Instance()->GetAssetBundlePreloadProgress(packs.front().Url); // its size may be unknown
    float total = 0, loaded = 0;
    // Sizes 3 and 1, with only the first pack loaded, give 3 / 4 = 0.75.
    for(auto& pack : packs) {
        total += pack.Size;
        loaded += pack.Size * DownloadManager::Instance()->GetAssetBundlePreloadProgress(pack.Url);
    }
    return total > 0 ? loaded / total : 1;
}

bool GamePreloadProgressTracker::IsPreloaded() const { return DownloadManager::Instance()->IsGameBundlesPreloaded(*game); }

float GamePreloadProgressTracker::GetProgress() const
{
    struct Part { const AssetBundleObject& bundle; float sizeInTotal; };
    float total = 0, loaded = 0;
    for(auto& [bundle, unknownSize] : {Part{game->Splash, SplashSize}, Part{game->Logo, SmallSize}, Part{game->Puzzle, SmallSize},
        Part{game->Scene, 0}}) {
        if(bundle.Url.empty()) continue;
        total += bundle.Size > 0 ? bundle.Size : unknownSize;
        loaded += SizeByName(bundle) * DownloadManager::Instance()->GetAssetBundlePreloadProgress(bundle.Url);
    }
    if(total > 0) return loaded / total;
    return game->Scene.Url.empty() ? 0 : DownloadManager::Instance()->GetAssetBundlePreloadProgress(game->Scene.Url);
}

}
