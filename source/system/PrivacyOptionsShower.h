#pragma once
#include "engine/Component.h"

namespace bingo {

// Behind the buttons that open the player's privacy options. Their form may still be on its way: he waits for it a little.
class PrivacyOptionsShower {
public:
    static void Show(engine::Component& host); // the popup of the button; the wait ends with it
};

}
