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

// The device is short of memory: better to end the game than to have it ended.
class LowMemoryPopupController : public MessagePopupController {
public:
    void OnOkClick() override;

private:
    BOOST_DESCRIBE_CLASS(LowMemoryPopupController, (MessagePopupController), (), (), ())
};

}
