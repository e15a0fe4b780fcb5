#pragma once
#include "engine/Template.h"

namespace bingo {

class MessagePopupController;

void OfferVIPClub(); // shows the invitation, or tells the player that there can't be one now
engine::Ref<MessagePopupController> ShowWelcomeToVipClub(std::int64_t bonus, const engine::Mould& loaded = {});

}
