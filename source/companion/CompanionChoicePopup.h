#pragma once
#include "companion/ICompanionUI.h"
#include "engine/Sprite.h"
#include "ui/MessagePopup.h"

namespace bingo {

// A question of the owl's, and what it is about.
struct CompanionChoiceWords {
    std::string text, yes, picture, notice; // the last: what he must know before he pays
};

// He asks in a window of his own, when nothing is at stake. Every way out but the one button is a no.
class CompanionChoicePopupController : public MessagePopupController {
public:
    void Initialize(const CompanionChoiceWords& plan);
    CompanionChoiceOutcome Outcome() const { return IsOk() ? CompanionChoiceOutcome::Accepted : outcome; }

protected:
    void OnCloseClicked() override;

private:
    CompanionChoiceOutcome outcome = CompanionChoiceOutcome::Timeout;
    Ref<Sprite> picture;
    Ref<Label> notice;
    BOOST_DESCRIBE_CLASS(CompanionChoicePopupController, (MessagePopupController), (), (), (picture, notice))
};
Ref<CompanionChoicePopupController> ShowCompanionChoicePopup(const CompanionChoiceWords& plan);

}
