#pragma once
#include "monetization/TimeOffer.h"
#include "ui/PopupController.h"
#include "ui/RealTimeAnimation.h"

namespace bingo {

// The window of an offer. The configuration says what it shows and does, and its actions are components of the window. An offer
// that runs for a time has its countdown here.
class OfferPopup : public AnimatedPopupController {
public:
    void Initialize(const OfferUIData& offerUI);
    void StartCountdown(const TimeOffer& offer);
    Event<> TimeIsUp;

    void Show() override;
    void Hide(bool animate) override;

protected:
    void Update() override;

private:
    Routine Leave();
    Ref<SceneObject> FindElement(const std::string& id) const { return id.empty() ? Ref<SceneObject>() : Owner().Find(id); }
    void ShowElement(const std::string& id, bool isShown) const;

    std::string soundKeyForShowing, soundKeyForHiding;
    OfferUIData offerUI;
    Ref<IgnoreTimeScaleAnimation> clips; // none: its animation controller moves it
    bool isLeaving = false;
    std::optional<TimeOffer> timeOffer;
    std::int64_t shownTime = -1;

    BOOST_DESCRIBE_CLASS(OfferPopup, (AnimatedPopupController), (), (), (soundKeyForShowing, soundKeyForHiding))
};

}
