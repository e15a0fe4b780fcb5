#include "monetization/PracticeAdvert.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(PracticeAdvertPopupController);

Ref<PracticeAdvertPopupController> PopupsManager::ShowPracticeAdvert()
{
    return Open<PracticeAdvertPopupController>("PracticeAdvert", PopupMode::Unique, [](auto&) {});
}

void PracticeAdvertPopupController::OnCreated()
{
    auto& room = *MathUtility::SelectRandomValue(GameContext::GameFlow->ExoticGames());
    picture->SetPicture("room_" + room.Name);
    roomName->SetText(room.Title);
    doneButton->SetActive(false);
    StartRoutine(CountDown());
}

Routine PracticeAdvertPopupController::CountDown()
{
    for(int left = Seconds; left > 0; --left) {
        countdown->SetText(std::to_string(left));
        co_await RealSeconds(1);
    }
    wasSeen = true;
    countdown->SetActive(false);
    doneButton->SetActive(true);
}

}
