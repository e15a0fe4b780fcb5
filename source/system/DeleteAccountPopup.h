#pragma once
#include "engine/Button.h"
#include "engine/TextInput.h"
#include "ui/PopupController.h"

namespace bingo {

// Deletes the player's account for good. He has to type a word first, to confirm it.
class DeleteAccountPopupController : public AnimatedPopupController {
public:
    void OnDeleteClick();
    void OnOverlayClick(); // a tap on the disabled button

protected:
    void OnCreated() override;

private:
    void OnInputChanged();
    Task<> Delete();

    Ref<TextInput> confirmationInput;
    Ref<Button> deleteButton;
    Ref<SceneObject> deleteButtonOverlay;
    BOOST_DESCRIBE_CLASS(DeleteAccountPopupController, (AnimatedPopupController), (OnDeleteClick, OnOverlayClick), (),
        (confirmationInput, deleteButton, deleteButtonOverlay))
};
Ref<DeleteAccountPopupController> ShowDeleteAccountPopup();

}
