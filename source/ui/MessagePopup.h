#pragma once
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

// A question or a notice. Only its own button says Ok; every other way out is Cancel.
class MessagePopupController : public AnimatedPopupController {
public:
    static Ref<MessagePopupController> Show(const std::string& title, const std::string& text, const std::string& ok, const std::string& cancel = "");
    void Initialize(const std::string& title, const std::string& text, const std::string& ok, const std::string& cancel = "");
    bool IsOk() const { return isOk; }
    void OnOkClick();

private:
    Ref<Label> title, text, okLabel, cancelLabel;
    Ref<SceneObject> okButton, cancelButton;
    bool isOk = false;
    BOOST_DESCRIBE_CLASS(MessagePopupController, (AnimatedPopupController), (OnOkClick), (), (title, text, okLabel, cancelLabel, okButton, cancelButton))
};

}
