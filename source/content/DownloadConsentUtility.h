#pragma once
#include "core/AssetBundleObject.h"

namespace bingo {

class Game;

// What may come to the device without a question. A pack is asked for by its file, however small it is.
struct DownloadConsentUtility {
    static bool NeedsConsent(const AssetBundleObject& bundle);
    static bool GameHasConsent(const Game& game); // he can go into this room without being asked
};

}
