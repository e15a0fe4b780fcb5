#pragma once
#include "engine/Button.h"
#include "engine/TextInput.h"
#include "ui/PopupController.h"

namespace bingo {

// All that the player has done goes for good. He has to write the word before he can.
class DeleteAccountPopupController : public AnimatedPopupController {
public:
    void OnDeleteClick();
    void OnOverlayClick(); // on the button while it is off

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
