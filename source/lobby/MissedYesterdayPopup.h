#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

// The player has missed a day, which ends his series of daily gifts. If he watches an
// advertisement, the series goes on; else it starts again.
class MissedYesterdayPopupController : public AnimatedPopupController {
public:
    void OnAdClick() { WatchAd().Forget(); }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnCloseClicked() override;

private:
    Task<> WatchAd();
    Routine WatchOffers(); // an advertisement can become available or unavailable
    Ref<Label> missedDayLabel;
    Ref<Button> adButton;
    int missedDay = 0;
    bool isAnswered = false, isWatching = false;

    BOOST_DESCRIBE_CLASS(MissedYesterdayPopupController, (AnimatedPopupController), (OnAdClick), (), (missedDayLabel, adButton))
};
Ref<MissedYesterdayPopupController> ShowMissedYesterdayPopup(const Mould& loaded = {});

}
