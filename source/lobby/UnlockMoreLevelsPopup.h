#pragma once
#include "core/PresentationConfig.h"
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

// The booth of another game of the house that isn't installed here.
class ApplicationPortal : public Component {
public:
    void Setup(const ApplicationGame& application, std::int64_t coinsReward);
    void OnPortalClick();

private:
    Ref<SceneObject> splashAnchor, splash; // a sign stands there until its art has come
    ApplicationGame item;
    std::int64_t coinsReward = 0;

    BOOST_DESCRIBE_CLASS(ApplicationPortal, (Component), (OnPortalClick), (), (splashAnchor, splash))
};

// An invitation into that game. Whoever follows it takes along what he has here, and finds some coins on top.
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
