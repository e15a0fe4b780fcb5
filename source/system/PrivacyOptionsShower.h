#pragma once
#include "engine/Component.h"

namespace bingo {

// Opens the player's privacy options, for all buttons that lead there. If their form is still loading, he waits for it a little.
class PrivacyOptionsShower {
public:
    static void Show(engine::Component& host); // the popup of the button; the wait ends with it
};

}
