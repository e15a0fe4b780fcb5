#pragma once
#include "lobby/GameLoader.h"

namespace bingo {

// Enters a room without showing its popup first. Before a room with its own rules, the player may
// have to watch an advertisement.
class OrlentaGameLoader : public GameLoader {
protected:
    Task<bool> ShowPlayGamePopup(Held<Game> game, XPMode experienceMode, int keysCountToUnlock) override;
    Failure PopupFailure() const override { return {"error_orlenta_game_loader_popup", "OrlentaGameLoader.ShowPlayGamePopup failed:"}; }
};

}
