#pragma once
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

// A day without a visit breaks the row of gifts. Who looks at a poster goes on with it; the others begin a new one.
class MissedYesterdayPopupController : public AnimatedPopupController {
public:
    void OnAdClick() { WatchAd().Forget(); }

protected:
    void OnCreated() override;
    void OnCloseClicked() override;

private:
    Task<> WatchAd();
    Ref<Label> missedDayLabel;
    int missedDay = 0;

    BOOST_DESCRIBE_CLASS(MissedYesterdayPopupController, (AnimatedPopupController), (OnAdClick), (), (missedDayLabel))
};
Ref<MissedYesterdayPopupController> ShowMissedYesterdayPopup(const Mould& loaded = {});

}
