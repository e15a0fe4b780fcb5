#pragma once
#include "engine/Template.h"

namespace bingo {

class MessagePopupController;

void OfferVIPClub(); // the invitation at its place; he is told when there can't be one now
engine::Ref<MessagePopupController> ShowWelcomeToVipClub(std::int64_t bonus, const engine::Mould& loaded = {});

}
