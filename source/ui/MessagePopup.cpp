#include "ui/MessagePopup.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(MessagePopupController);

Ref<MessagePopupController> MessagePopupController::Show(const std::string& title, const std::string& text, const std::string& ok, const std::string& cancel)
{
    return PopupsManager::Instance()->Open<MessagePopupController>("Message", PopupMode::Default, [&](auto& popup) { popup.Initialize(title, text, ok, cancel); });
}

void MessagePopupController::Initialize(const std::string& newTitle, const std::string& newText, const std::string& ok, const std::string& cancel)
{
    title->SetText(newTitle);
    text->SetText(newText);
    okLabel->SetText(ok);
    cancelLabel->SetText(cancel);
    cancelButton->SetActive(!cancel.empty());
    if(cancel.empty()) okButton->SetPosition({0, okButton->Position().y});
}

void MessagePopupController::OnOkClick()
{
    isOk = true;
    HideInternal(true);
}

}
