#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

// A day without a visit breaks the row of gifts. For a look at a poster the player goes on with it, else he begins a new
// one.
class MissedYesterdayPopupController : public AnimatedPopupController {
public:
    void OnAdClick() { WatchAd().Forget(); }

protected:
    void OnCreated() override;
    void OnFirstFrame() override;
    void OnCloseClicked() override;

private:
    Task<> WatchAd();
    Routine WatchOffers(); // a poster may come or go meanwhile
    Ref<Label> missedDayLabel;
    Ref<Button> adButton;
    int missedDay = 0;
    bool isAnswered = false, isWatching = false;

    BOOST_DESCRIBE_CLASS(MissedYesterdayPopupController, (AnimatedPopupController), (OnAdClick), (), (missedDayLabel, adButton))
};
Ref<MissedYesterdayPopupController> ShowMissedYesterdayPopup(const Mould& loaded = {});

}
