#pragma once
#include "core/Singleton.h"

namespace bingo {

class ApplicationManager;
class InputManager;
class OffersManager;
class Player;
class PopupsManager;
class ScenesManager;

// Leads a new player through what he meets for the first time. There are no tutorials yet: none ever runs.
class TutorialController : public Singleton<TutorialController> {
public:
    void Initialize(Ref<OffersManager> offersManager, Ref<InputManager> inputManager, Ref<PopupsManager> popupsManager,
        Ref<ApplicationManager> applicationManager, Ref<ScenesManager> scenesManager, Ref<Player> player);

    BOOST_DESCRIBE_CLASS(TutorialController, (Component), (), (), ())
};

}
