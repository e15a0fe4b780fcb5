#pragma once
#include "core/AssetBundleObject.h"
#include "engine/Object.h"

namespace bingo {

using namespace engine;

class Game;

// How far something has come that the player waits for. The time that is left is guessed from the time that has passed.
class PreloadProgressTracker : public Object {
public:
    virtual bool IsPreloaded() const = 0;
    virtual float GetProgress() const = 0; // 0 to 1
    virtual std::string GetTitle() const = 0;

    void StartTimeTracking(); // the first call counts
    int GetEstimatedRemainingTimeSeconds() const; // -1: nobody can tell

private:
    std::optional<double> startTime;
};

// The download of a few packs, each by its size.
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
