#pragma once
#include "engine/Sprite.h"
#include "ui/MessagePopup.h"

namespace bingo {

// A question of the owl's, and what it is about.
struct CompanionChoicePlan {
    std::string text, yes, picture;
};

// He asks in a window of his own, when nothing is at stake. Every way out but the one button is a no.
class CompanionChoicePopupController : public MessagePopupController {
public:
    void Initialize(const CompanionChoicePlan& plan);

private:
    Ref<Sprite> picture;
    BOOST_DESCRIBE_CLASS(CompanionChoicePopupController, (MessagePopupController), (), (), (picture))
};

}
