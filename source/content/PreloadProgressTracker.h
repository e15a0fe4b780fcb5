#pragma once
#include "core/AssetBundleObject.h"
#include "engine/Object.h"

namespace bingo {

using namespace engine;

class Game;

// The progress of something that the player waits for. The time left is estimated from the time that has passed.
class PreloadProgressTracker : public Object {
public:
    virtual bool IsPreloaded() const = 0;
    virtual float GetProgress() const = 0; // 0 to 1
    virtual std::string GetTitle() const = 0;

    void StartTimeTracking(); // only the first call counts
    int GetEstimatedRemainingTimeSeconds() const; // -1: unknown

private:
    std::optional<double> startTime;
};

// The download of several packs, weighted by their sizes.
class PacksPreloadProgressTracker : public PreloadProgressTracker {
public:
    PacksPreloadProgressTracker(std::vector<AssetBundleObject> packs, std::string title) : packs(std::move(packs)), title(std::move(title)) {}
    bool IsPreloaded() const override;
    float GetProgress() const override;
    std::string GetTitle() const override { return title; }

private:
    std::vector<AssetBundleObject> packs;
    std::string title;
};

// The download of everything that a room is made of.
class GamePreloadProgressTracker : public PreloadProgressTracker {
public:
    explicit GamePreloadProgressTracker(Held<const Game> game) : game(game) {}
    bool IsPreloaded() const override;
    float GetProgress() const override;
    std::string GetTitle() const override { return "Loading Bingo Room"; }

private:
    Held<const Game> game;
};

}
