#pragma once
#include "content/IPreloadProgressTracker.h"
#include "engine/Object.h"

namespace bingo {

using namespace engine;

class DownloadManager;
class Game;

// Guesses the time that is left from the time that has passed.
class PreloadProgressTracker : public Object, public IPreloadProgressTracker {
public:
    void StartTimeTracking() override; // the first call counts
    int GetEstimatedRemainingTimeSeconds() const override;

private:
    std::optional<double> startTime;
};

// The download of everything that a room is made of.
class GamePreloadProgressTracker : public PreloadProgressTracker {
public:
    GamePreloadProgressTracker(Ref<DownloadManager> downloadManager, Ref<const Game> game) : downloadManager(downloadManager), game(game) {}
    bool IsPreloaded() const override;
    float GetProgress() const override;
    std::string GetTitle() const override { return "Loading Bingo Room"; }

private:
    Ref<DownloadManager> downloadManager;
    Ref<const Game> game;
};

}
