#include "ui/InputManager.h"
#include "content/ScenesManager.h"
#include "engine/Class.h"
#include "engine/Screen.h"
#include "ui/InputHelper.h"

namespace bingo {

REGISTER(InputManager);

void InputManager::UniqueAwake() { scenesManager = ScenesManager::Instance(); }

void InputManager::Update()
{
    if(scenesManager->IsLoading() || !EscapeButtonEnabled || InputHelper::State() == InputHelper::StateOfInput::OFF) return;
    if(screen.IsBackKeyReleased()) OnEscapeButtonClicked();
}

}
