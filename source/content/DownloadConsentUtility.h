#pragma once
#include "core/AssetBundleObject.h"

namespace bingo {

class Game;

// Which packs the player must agree to before they are downloaded. The size of a pack doesn't matter here.
struct DownloadConsentUtility {
    static bool NeedsConsent(const AssetBundleObject& bundle);
    static bool GameHasConsent(const Game& game); // the player can enter this room without being asked
};

}
