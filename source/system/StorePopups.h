#pragma once
#include "ui/MessagePopup.h"

namespace bingo {

// A newer game waits in the store. The popup stays until it is closed: the store opens beside it.
class UpdatePopupController : public MessagePopupController {
public:
    void Setup(std::int64_t coinsReward);
    void OnOkClick() override;

    static Task<> ShowIfRequired(CancelToken token);

private:
    BOOST_DESCRIBE_CLASS(UpdatePopupController, (MessagePopupController), (), (), ())
};
Ref<UpdatePopupController> ShowUpdatePopup(std::int64_t coinsReward);

// Does he like the fair? Then others may hear of it; else we do.
class RateUsPopupController : public MessagePopupController {
public:
    void Setup();
    void OnOkClick() override;
    void OnNoClick();
    bool MissionCompleted() const { return missionCompleted; } // he has rated it, or written

    static Task<bool> ShowIfDue(CancelToken token); // true: he was asked

private:
    enum class Stage { Question, ConnectWithUs, Rate, Thanks };
    void Say(Stage next);

    Stage stage = Stage::Question;
    bool missionCompleted = false;
    BOOST_DESCRIBE_CLASS(RateUsPopupController, (MessagePopupController), (OnNoClick), (), ())
};
Ref<RateUsPopupController> ShowRateUsPopup();

// The way to those who help.
class SupportPopupController : public MessagePopupController {
public:
    void OnOkClick() override;

private:
    BOOST_DESCRIBE_CLASS(SupportPopupController, (MessagePopupController), (), (), ())
};
Ref<SupportPopupController> ShowSupportPopup();

}
