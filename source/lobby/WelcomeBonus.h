#pragma once
#include "engine/Task.h"

namespace bingo {

class MessagePopupController;
class NotificationPopupController;

// After his first few rounds the player is given daub hints for a while, once.
struct WelcomeBonusHintsProcessor {
    static engine::Task<bool> ProcessAsync(engine::CancelToken token); // true: he has just got them
};

// A player who has updated the game is thanked, once for each version.
struct UpdateBonus {
    static engine::Task<bool> ProcessAsync(engine::CancelToken token); // never holds up the rest
};

engine::Ref<NotificationPopupController> ShowUpdateBonusPopup(std::int64_t coins);
engine::Ref<MessagePopupController> ShowWelcomeBonusDaubHintsPopup(int daubHintsSeconds);

}
