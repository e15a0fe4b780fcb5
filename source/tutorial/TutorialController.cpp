#include "tutorial/TutorialController.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(TutorialController);

void TutorialController::Initialize(Ref<OffersManager>, Ref<InputManager>, Ref<PopupsManager>, Ref<ApplicationManager>, Ref<ScenesManager>, Ref<Player>) {}

}
