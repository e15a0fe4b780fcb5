#pragma once
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

// A short message that disappears by itself. The game below it goes on.
class NotificationMessagePopupController : public AnimatedPopupController {
public:
    void Setup(const std::string& message) { text->SetText(message); }
    void Show() override;

private:
    Routine HideLater();

    float duration = 2; // seconds
    Ref<Label> text;
    BOOST_DESCRIBE_CLASS(NotificationMessagePopupController, (AnimatedPopupController), (), (), (duration, text))
};
Ref<NotificationMessagePopupController> ShowNotificationMessage(const std::string& message, const std::string& sound = "Notice");

}
