#include "companion/CompanionChoicePopup.h"
#include "engine/Class.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(CompanionChoicePopupController);

Ref<CompanionChoicePopupController> ShowCompanionChoicePopup(const CompanionChoiceWords& plan)
{
    return PopupsManager::Instance()->Open<CompanionChoicePopupController>("CompanionChoice", PopupMode::WaitingInQueue, [&](auto& popup) { popup.Initialize(plan); });
}

void CompanionChoicePopupController::Initialize(const CompanionChoiceWords& plan)
{
    MessagePopupController::Initialize("", plan.text, plan.yes, "No, thanks");
    picture->SetPicture(plan.picture);
    notice->SetText(plan.notice);
}

void CompanionChoicePopupController::OnCloseClicked()
{
    outcome = CompanionChoiceOutcome::Declined;
    MessagePopupController::OnCloseClicked();
}

}
