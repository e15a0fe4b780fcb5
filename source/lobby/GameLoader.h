#pragma once
#include "core/XPMode.h"
#include "engine/Event.h"
#include "engine/Task.h"
#include "ui/PopupsManager.h"

namespace bingo {

class Game;
class GameLoadPopupController;

enum class GamePreviewMode { Standard, DailyTask, QuestTask }; // what a room is entered for

// The one road into a bingo room: what the player is told before, his answer, and the way to the room's scene. One room is
// loaded at a time; whoever asks meanwhile gets no for an answer.
class GameLoader : public Object {
public:
    explicit GameLoader(GamePreviewMode taskMode = GamePreviewMode::Standard, PopupMode popupMode = PopupMode::WaitingInQueue) : taskMode(taskMode), popupMode(popupMode) {}
    static Held<GameLoader> Create(GamePreviewMode taskMode = GamePreviewMode::Standard, PopupMode popupMode = PopupMode::WaitingInQueue); // this edition's

    Event<> StartLoading; // the player is on his way: whoever led him here can go
    Task<bool> Load(Held<Game> game, XPMode experienceMode, int keysCountToUnlock, bool showPopup); // true: on his way

    static bool WasEntered(const Game& game); // ever, on this device

protected:
    virtual Task<bool> ShowPlayGamePopup(Held<Game> game, XPMode experienceMode, int keysCountToUnlock);
    struct Failure { const char *key, *text; };
    virtual Failure PopupFailure() const { return {"error_game_loader_popup", "GameLoader.ShowPlayGamePopup failed:"}; }
    Task<bool> StartLoadedGame(Held<Game> game, XPMode experienceMode); // as soon as all that it needs is there
    void StartGame(Held<Game> game, XPMode experienceMode);

private:
    Ref<GameLoadPopupController> ShowDoor(Ref<Game> game, int keysCountToUnlock) const;

    GamePreviewMode taskMode;
    PopupMode popupMode;
    static inline bool isLoading = false;
};

}
