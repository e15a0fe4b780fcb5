#include "ui/CameraController.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(CameraController);

void CameraController::OnFirstFrame()
{
    if(!cameraComponent) cameraComponent = Get<Camera>();
    if(auto popups = PopupsManager::Instance()) popups->RegisterCamera(this);
}

void CameraController::OnDestroyed()
{
    if(auto popups = PopupsManager::Instance()) popups->UnRegisterCamera(this);
}

void CameraController::EnableCamera(bool isEnable)
{
    if(cameraComponent) cameraComponent->SetEnabled(isEnable);
}

}
