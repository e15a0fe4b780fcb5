#pragma once
#include "core/Singleton.h"
#include "progression/TasksConfig.h"

namespace bingo {

class Game;

// Chooses a room for each goal, in which the player can reach it.
class BingoScenesProvider : public Singleton<BingoScenesProvider> {
public:
    // The room's scene. An empty text: any room will do. No value: no room suits this goal.
    std::optional<std::string> TryGetScene(const std::string& name, SceneType sceneType, const std::string& taskName, int neededValue) const;
    virtual bool EntersAtOnce() const { return false; } // then no separate reward popup follows a completed task

protected:
    virtual bool CanBeChosen(const Game&) const { return true; }

private:
    static bool MeetsRequirements(const Game& game, const std::string& taskName, int neededValue);
    std::optional<std::string> TryGetRandomGame(int lastIndex) const;

    BOOST_DESCRIBE_CLASS(BingoScenesProvider, (Component), (), (), ())
};

// The other edition draws only rooms that need no consent to a download.
class BingoScenesProviderOrlenta : public BingoScenesProvider {
public:
    bool EntersAtOnce() const override { return true; }

protected:
    bool CanBeChosen(const Game& game) const override;

    BOOST_DESCRIBE_CLASS(BingoScenesProviderOrlenta, (BingoScenesProvider), (), (), ())
};

}
