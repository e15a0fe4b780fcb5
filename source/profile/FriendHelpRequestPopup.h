#pragma once
#include "backend/FriendData.h"
#include "engine/Label.h"
#include "model/Gifts.h"
#include "ui/PopupController.h"
#include "ui/TimerController.h"

namespace bingo {

class AvatarView;
class RewardView;

// Offers the player to send a friend a gift. Each friend can get one of each kind a day.
class FriendHelpRequestPopupController : public AnimatedPopupController {
public:
    void Setup(const FriendData& one, GiftMode mode);
    void OnSendClick() { Send().Forget(); }

protected:
    void OnFirstFrame() override;

private:
    Task<> Send();

    FriendData friendData;
    GiftMode giftMode = GiftMode::Bingos;
    bool isSending = false;
    Ref<AvatarView> avatar;
    Ref<Label> userNameLabel, textLabel, timerLabel;
    Ref<RewardView> rewardView;
    Ref<SceneObject> buttonEnabledState, buttonDisabledState;
    Held<TimerController> timerController;
    BOOST_DESCRIBE_CLASS(FriendHelpRequestPopupController, (AnimatedPopupController), (OnSendClick), (),
        (avatar, userNameLabel, textLabel, timerLabel, rewardView, buttonEnabledState, buttonDisabledState))
};
Ref<FriendHelpRequestPopupController> ShowFriendHelpRequestPopup(const FriendData& one, GiftMode mode);

}
