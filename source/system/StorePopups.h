#pragma once
#include "ui/MessagePopup.h"

namespace bingo {

// Tells the player of a newer version in the store. The popup stays open while he visits the store.
class UpdatePopupController : public MessagePopupController {
public:
    void Setup(std::int64_t coinsReward);
    void OnOkClick() override;

    static Task<> ShowIfRequired(CancelToken token);

private:
    BOOST_DESCRIBE_CLASS(UpdatePopupController, (MessagePopupController), (), (), ())
};
Ref<UpdatePopupController> ShowUpdatePopup(std::int64_t coinsReward);

// Asks the player if he likes the game. If he does, he can rate it in the store; if not, he can write to us.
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

// Leads to the support.
class SupportPopupController : public MessagePopupController {
public:
    void OnOkClick() override;

private:
    BOOST_DESCRIBE_CLASS(SupportPopupController, (MessagePopupController), (), (), ())
};
Ref<SupportPopupController> ShowSupportPopup();

}
