/*
 * Lets the player delete his account after typing a confirmation. Each change of the input decides
 * whether the button works or an overlay takes its place. A click on the button starts a coroutine
 * that waits for the server behind a loading screen. On success it hides this popup, shows a
 * farewell and quits once that is closed; on failure the popup stays open.
 */
#include "system/DeleteAccountPopup.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "core/Application.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Figure.h"
#include "engine/Format.h"
#include "engine/Tween.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(DeleteAccountPopupController);

Ref<DeleteAccountPopupController> ShowDeleteAccountPopup()
{
    return PopupsManager::Instance()->Open<DeleteAccountPopupController>("DeleteAccount", PopupMode::Unique);
}

void DeleteAccountPopupController::OnCreated()
{
    confirmationInput->changed.Add(this, &DeleteAccountPopupController::OnInputChanged);
    // Called once by hand, so that the button starts out disabled while the field is empty.
    OnInputChanged();
}

void DeleteAccountPopupController::OnInputChanged()
{
    // "Delete" and "DELETE" count too, but a blank before or after the word doesn't.
    bool isConfirmed = LowerCase(confirmationInput->Text()) == "delete";
    deleteButton->SetInteractable(isConfirmed);
    deleteButtonOverlay->SetActive(!isConfirmed);
}

void DeleteAccountPopupController::OnOverlayClick()
{
    AudioManager::PlaySound("Locked");
    auto& field = confirmationInput->Owner();
    // Tilted at once, then brought back to 0 in half a second with a bounce: the shake shows where
    // something has to be typed.
    field.SetTurn(3);
    TurnTween::Begin(field, 0.5f, 0)->SetEase(Ease::Bounce);
}

void DeleteAccountPopupController::OnDeleteClick() { Delete().Forget(); }

Task<> DeleteAccountPopupController::Delete()
{
    LoadingScreen::Show("DELETE_ACCOUNT");
    bool isGone = co_await PlayFabManager::Instance()->DeleteAccount();
    LoadingScreen::Hide("DELETE_ACCOUNT");
    Analytic::SendEvent(isGone ? "delete_account_success" : "delete_account_failed");
    if(!isGone) co_return; // he can try again
    HideInternal(true);
    auto farewell = ShowConfirmationPopupBig("Your data has been deleted.\nRestart the app to create a new account.", "Quit",
        "Deletion Successful", "");
    if(farewell) farewell->GetBelow<Figure>()->Play("Concern"); // the owl is sorry
    co_await Closed(farewell);
    Application::Instance()->QuitWithDelay();
}

}
