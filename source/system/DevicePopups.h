#pragma once
#include "ui/MessagePopup.h"

namespace bingo {

// Where the player makes room on his device. Not each has a page for it that the game can open.
class FreeUpSpaceDialog {
public:
    static bool CanShow();
    static void Show();
};

// There is little room left: the game says so, and goes on.
class LowDiskSpacePopupController : public MessagePopupController {
public:
    void OnFreeUpSpaceClick();

protected:
    void OnFirstFrame() override;

private:
    Ref<SceneObject> freeUpSpaceButton;
    BOOST_DESCRIBE_CLASS(LowDiskSpacePopupController, (MessagePopupController), (OnFreeUpSpaceClick), (), (freeUpSpaceButton))
};

// The device has no memory left, and the game has to go.
class LowMemoryPopupController : public MessagePopupController {
public:
    void OnOkClick() override;
    BOOST_DESCRIBE_CLASS(LowMemoryPopupController, (MessagePopupController), (), (), ())
};
Ref<LowMemoryPopupController> ShowLowMemoryPopup();

// The device has no room for another content pack. The game can't go on, unless room is made meanwhile.
class NotEnoughDiskSpacePopupController : public MessagePopupController {
public:
    void OnOkClick() override;
    void OnFreeUpSpaceClick() { FreeUpSpaceDialog::Show(); } // it stays: he comes back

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
