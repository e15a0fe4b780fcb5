/*
 * Keeps a lobby button in step with the selected quest and decides where a tap leads. Quest
 * changes refresh the icon and the download guard; a tap shows the popup of a completed quest or
 * goes on to the download, whose Opened event loads the quest's lobby.
 */
#include "progression/QuestButtonController.h"
#include "analytics/Analytic.h"
#include "engine/Class.h"
#include "progression/QuestManager.h"

namespace bingo {

REGISTER(QuestButtonController);

void QuestButtonController::OnFirstFrame()
{
    QuestManager::Instance()->QuestStateChanged.Add(this, &QuestButtonController::UpdateQuestButtonView);
    download->Opened.Add(this, &QuestButtonController::Open);
    UpdateQuestButtonView();
}

void QuestButtonController::UpdateQuestButtonView()
{
    auto quests = QuestManager::Instance();
    auto quest = quests->GetSelectedQuestConfig();
    Owner().SetActive(quest);
    // A refresh during a download leaves the icon and the guard as they are.
    if(!quest || download->CurrentState() == PackDoor::State::Downloading) return;
    questIcon->ShowIcon(*quest);
    if(quests->HasActiveQuest()) download->Guard({}, quests->CollectQuestBundles(), "Loading Bingo Quest");
    else download->Hide();
}

void QuestButtonController::OnQuestClick()
{
    auto quests = QuestManager::Instance();
    Analytic::SendEvent("quest_button_click", {{"name", quests->QuestName()}});
    // The popup is tested first, so a completed quest doesn't lead to the map.
    if(quests->HasCompletedQuestForPopup()) quests->ShowQuestOverPopup().Forget();
    else if(download->CurrentState() == PackDoor::State::Ready) download->Enter();
}

void QuestButtonController::Open() { QuestManager::Instance()->LoadQuestLobby(); }

}
