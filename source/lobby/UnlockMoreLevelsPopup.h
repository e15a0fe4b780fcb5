#pragma once
#include "core/PresentationConfig.h"
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

// The booth of another game of this company that isn't installed on the device.
class ApplicationPortal : public Component {
public:
    void Setup(const ApplicationGame& application, std::int64_t coinsReward);
    void OnPortalClick();

private:
    Ref<SceneObject> splashAnchor, splash; // splash: shown until the game's picture is loaded
    ApplicationGame item;
    std::int64_t coinsReward = 0;

    BOOST_DESCRIBE_CLASS(ApplicationPortal, (Component), (OnPortalClick), (), (splashAnchor, splash))
};

// Invites the player to install that game. He takes his balances along, and gets some extra coins there.
class UnlockMoreLevelsPopupController : public AnimatedPopupController {
public:
    void Setup(const ApplicationGame& game, std::int64_t coinsReward);
    void OnDownloadClick();

private:
    Ref<SceneObject> splashParent;
    Ref<Label> rewardLabel;
    std::string packageId;
    std::int64_t coinsReward = 0;

    BOOST_DESCRIBE_CLASS(UnlockMoreLevelsPopupController, (AnimatedPopupController), (OnDownloadClick), (), (splashParent, rewardLabel))
};
Ref<UnlockMoreLevelsPopupController> ShowUnlockMoreLevelsPopup(const ApplicationGame& game, std::int64_t coinsReward);

}
