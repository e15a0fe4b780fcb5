#pragma once
#include "engine/Task.h"

namespace bingo {

class MessagePopupController;
class NotificationPopupController;

// After his first few rounds, the player once gets daub hints for some time.
struct WelcomeBonusHintsProcessor {
    static engine::Task<bool> ProcessAsync(engine::CancelToken token); // true: the player has just got them
};

// A reward for updating the game, once for each version.
struct UpdateBonus {
    static engine::Task<bool> ProcessAsync(engine::CancelToken token); // always false, so other news can follow
};

engine::Ref<NotificationPopupController> ShowUpdateBonusPopup(std::int64_t coins);
engine::Ref<MessagePopupController> ShowWelcomeBonusDaubHintsPopup(int daubHintsSeconds);

}
