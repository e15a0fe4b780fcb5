#pragma once
#include "ui/MessagePopup.h"

namespace bingo {

// The device has no room for another content pack. The game can't go on, unless room is made meanwhile.
class NotEnoughDiskSpacePopupController : public MessagePopupController {
public:
    void OnOkClick() override;

protected:
    void OnFirstFrame() override;
    void OnCloseClicked() override { OnOkClick(); }

private:
    void OnCacheUnblocked() { HideInternal(true); }

    BOOST_DESCRIBE_CLASS(NotEnoughDiskSpacePopupController, (MessagePopupController), (), (), ())
};
Ref<NotEnoughDiskSpacePopupController> ShowNotEnoughDiskSpacePopup();
Ref<MessagePopupController> ShowLowDiskSpacePopup(bool immediately);

}
