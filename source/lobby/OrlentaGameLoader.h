#pragma once
#include "lobby/GameLoader.h"

namespace bingo {

// Leads straight into a room: its door isn't shown. A room with rules of its own may cost an advertisement.
class OrlentaGameLoader : public GameLoader {
protected:
    Task<bool> ShowPlayGamePopup(Held<Game> game, XPMode experienceMode, int keysCountToUnlock) override;
    Failure PopupFailure() const override { return {"error_orlenta_game_loader_popup", "OrlentaGameLoader.ShowPlayGamePopup failed:"}; }
};

}
