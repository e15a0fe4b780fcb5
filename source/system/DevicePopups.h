#pragma once
#include "ui/MessagePopup.h"

namespace bingo {

// The device's page for freeing space. Not every device has one that the game can open.
class FreeUpSpaceDialog {
public:
    static bool CanShow();
    static void Show();
};

// Warns the player that there is little space left. The game goes on.
class LowDiskSpacePopupController : public MessagePopupController {
public:
    void OnFreeUpSpaceClick();

protected:
    void OnFirstFrame() override;

private:
    Ref<SceneObject> freeUpSpaceButton;
    BOOST_DESCRIBE_CLASS(LowDiskSpacePopupController, (MessagePopupController), (OnFreeUpSpaceClick), (), (freeUpSpaceButton))
};

// The device has no memory left, and the game has to quit.
class LowMemoryPopupController : public MessagePopupController {
public:
    void OnOkClick() override;
    BOOST_DESCRIBE_CLASS(LowMemoryPopupController, (MessagePopupController), (), (), ())
};
Ref<LowMemoryPopupController> ShowLowMemoryPopup();

// The device has no space for another content pack. The game can't go on until the player frees some.
class NotEnoughDiskSpacePopupController : public MessagePopupController {
public:
    void OnOkClick() override;
    void OnFreeUpSpaceClick() { FreeUpSpaceDialog::Show(); } // the popup stays until he comes back

protected:
    void OnFirstFrame() override;
    void OnCloseClicked() override { OnOkClick(); }

private:
    void OnCacheUnblocked() { HideInternal(true); }

    Ref<SceneObject> freeUpSpaceButton;
    BOOST_DESCRIBE_CLASS(NotEnoughDiskSpacePopupController, (MessagePopupController), (OnFreeUpSpaceClick), (), (freeUpSpaceButton))
};
Ref<NotEnoughDiskSpacePopupController> ShowNotEnoughDiskSpacePopup();
Ref<MessagePopupController> ShowLowDiskSpacePopup(bool immediately);

}
