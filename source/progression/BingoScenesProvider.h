#pragma once
#include "core/Singleton.h"
#include "progression/TasksConfig.h"

namespace bingo {

class Game;

// Decides in which room a goal is played, so that none asks for what its room can't give.
class BingoScenesProvider : public Singleton<BingoScenesProvider> {
public:
    // The room's scene; an empty one: any room will do. Nothing: there is none for this goal.
    std::optional<std::string> TryGetScene(const std::string& name, SceneType sceneType, const std::string& taskName, int neededValue) const;
    virtual bool EntersAtOnce() const { return false; } // without the room's door

protected:
    virtual bool CanBeChosen(const Game&) const { return true; }

private:
    static bool MeetsRequirements(const Game& game, const std::string& taskName, int neededValue);
    std::optional<std::string> TryGetRandomGame(int lastIndex) const;

    BOOST_DESCRIBE_CLASS(BingoScenesProvider, (Component), (), (), ())
};

// In the other edition chance chooses only rooms for which the player needn't be asked for a download.
class BingoScenesProviderOrlenta : public BingoScenesProvider {
public:
    bool EntersAtOnce() const override { return true; }

protected:
    bool CanBeChosen(const Game& game) const override;

    BOOST_DESCRIBE_CLASS(BingoScenesProviderOrlenta, (BingoScenesProvider), (), (), ())
};

}
