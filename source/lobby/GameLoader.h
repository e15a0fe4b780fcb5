#pragma once
#include "core/XPMode.h"
#include "engine/Event.h"
#include "engine/Task.h"
#include "ui/PopupsManager.h"

namespace bingo {

class Game;
class GameLoadPopupController;

enum class GamePreviewMode { Standard, DailyTask, QuestTask }; // why the player enters a room

// Takes the player into a bingo room. Shows the room's popup first, and loads the scene if he agrees. Only one room is loaded
// at a time: until then, other calls of Load return false.
class GameLoader : public Object {
public:
    explicit GameLoader(GamePreviewMode taskMode = GamePreviewMode::Standard, PopupMode popupMode = PopupMode::WaitingInQueue)
        : taskMode(taskMode), popupMode(popupMode) {}
    // Creates the loader for this edition.
    static Held<GameLoader> Create(GamePreviewMode taskMode = GamePreviewMode::Standard, PopupMode popupMode = PopupMode::WaitingInQueue);

    Event<> StartLoading; // the player will enter the room; popups that led here can close
    // True: the player enters the room.
    Task<bool> Load(Held<Game> game, XPMode experienceMode, int keysCountToUnlock, bool showPopup);

    static bool WasEntered(const Game& game); // at any time, on this device

protected:
    virtual Task<bool> ShowPlayGamePopup(Held<Game> game, XPMode experienceMode, int keysCountToUnlock);
    struct Failure { const char *key, *text; };
    virtual Failure PopupFailure() const { return {"error_game_loader_popup", "GameLoader.ShowPlayGamePopup failed:"}; }
    Task<bool> StartLoadedGame(Held<Game> game, XPMode experienceMode); // after downloading what is missing
    void StartGame(Held<Game> game, XPMode experienceMode);

private:
    Ref<GameLoadPopupController> ShowDoor(Ref<Game> game, int keysCountToUnlock) const;

    GamePreviewMode taskMode;
    PopupMode popupMode;
    static inline bool isLoading = false;
};

}
