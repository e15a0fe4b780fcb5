#include "ui/MessagePopup.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(MessagePopupController);

Ref<MessagePopupController> PopupsManager::ShowErrorMessagePopup(const std::string& message, const std::string& button, const std::string& title)
{
    return MessagePopupController::Show(title, message, button);
}

Ref<MessagePopupController> PopupsManager::ShowFacebookConnectErrorPopup() { return ShowErrorMessagePopup("Cannot connect to Facebook.  Please try again.", "Ok", "Error!"); }
Ref<MessagePopupController> PopupsManager::ShowSingInWithAppleErrorPopup() { return ShowErrorMessagePopup("Cannot sign in with Apple.  Please try again.", "Ok", "Error!"); }
Ref<MessagePopupController> PopupsManager::ShowStoreConnectionErrorPopup() { return ShowErrorMessagePopup("Cannot connect to Store. Please retry in 10 seconds.", "Ok", "Error!"); }
Ref<MessagePopupController> PopupsManager::ShowStorePurchaseErrorPopup() { return ShowErrorMessagePopup("Error processing your purchase. Please try again.", "Ok", "Error!"); }
Ref<MessagePopupController> PopupsManager::ShowNotEnoughMoneyPopup(const std::string& money) { return ShowErrorMessagePopup("Not enough " + money + " to buy this item.", "Ok", "Warning"); }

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
