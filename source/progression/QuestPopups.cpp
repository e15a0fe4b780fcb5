#include "progression/QuestPopups.h"
#include "analytics/Analytic.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/ProgressBar.h"
#include "model/GameFlow.h"
#include "model/RewardUtility.h"
#include "progression/QuestManager.h"
#include "ui/PopupsManager.h"
#include "ui/RewardPopup.h"

namespace bingo {

REGISTER(QuestProgressBarView);
REGISTER(QuestTaskView);
REGISTER(QuestProgressInfoView);
REGISTER(QuestMissionPopupController);
REGISTER(QuestPromoController);
REGISTER(QuestRoomPopupController);
REGISTER(QuestOverController);

// ---- A bar

void QuestProgressBarView::Show(int value, int newMaxValue)
{
    maxValue = std::max(newMaxValue, 1);
    StopRoutine(filling);
    filling = StartRoutine(Fill(float(std::min(value, maxValue)) / float(maxValue)));
}

Routine QuestProgressBarView::Fill(float to)
{
    constexpr float FullSeconds = 0.9f, TickSeconds = 0.1f;
    auto progress = Get<ProgressBar>();
    float from = progress->Value(), seconds = std::abs(to - from) * FullSeconds, lastTick = 0;
    auto show = [this, progress](float value) {
        progress->SetValue(value);
        count->SetText(fmt::format("{} / {}", std::lround(value * float(maxValue)), maxValue));
    };
    for(float passed = 0; passed < seconds; passed += float(clocks.Delta())) {
        show(Mix(from, to, passed / seconds));
        if(passed >= lastTick + TickSeconds) AudioManager::PlaySound("QuestProgressTick"), lastTick = passed;
        co_await NextFrame();
    }
    show(to);
    if(to >= 1 && from < 1) AudioManager::PlaySound("QuestProgressFull");
}

void QuestTaskView::Show(const TaskInfo& task)
{
    star->SetPicture(TasksCounter::IsCompleted(task) ? "quest_star" : "quest_star_off");
    description->SetText(task.Description);
    bar->Show(task.CurrentValue, task.NeededValue);
}

static void ShowTasks(const std::vector<Ref<QuestTaskView>>& views, const std::vector<TaskInfo>& tasks)
{
    for(std::size_t i = 0; i < views.size(); ++i) {
        views[i]->SetActive(i < tasks.size());
        if(i < tasks.size()) views[i]->Show(tasks[i]);
    }
}

void QuestProgressInfoView::OnFirstFrame()
{
    auto quests = QuestManager::Instance();
    bool isPlaying = quests && quests->IsPlayingQuestGame();
    SetActive(isPlaying);
    if(instead) instead->SetActive(!isPlaying);
    if(isPlaying) ShowTasks(tasks, quests->CurrentRoomTasks());
}

// ---- Before a round

Ref<QuestMissionPopupController> ShowQuestMissionPopup(Ref<ExoticGame> game, const std::vector<TaskInfo>& tasks, PopupMode mode)
{
    return PopupsManager::Instance()->Open<QuestMissionPopupController>("QuestMission", mode, [&](auto& popup) { popup.Setup(game, tasks); });
}

void QuestMissionPopupController::Setup(Ref<ExoticGame> newGame, const std::vector<TaskInfo>& questTasks)
{
    Initialize(newGame);
    room->Initialize(newGame);
    ShowTasks(tasks, questTasks);
    LetIn();
}

// ---- What has been reached

Ref<QuestRoomPopupController> ShowQuestRoomCompletedPopup(Ref<ExoticGame> game)
{
    return PopupsManager::Instance()->Open<QuestRoomPopupController>("QuestRoomCompleted", PopupMode::WaitingInQueue, [&](auto& popup) { popup.Setup(game, "All stars!", ""); });
}

Ref<QuestRoomPopupController> ShowQuestRoomUnlockedPopup(Ref<ExoticGame> game)
{
    return PopupsManager::Instance()->Open<QuestRoomPopupController>("QuestRoomUnlocked", PopupMode::WaitingInQueue, [&](auto& popup) { popup.Setup(game, "Next stop", ""); });
}

void QuestRoomPopupController::Setup(Ref<ExoticGame> game, const std::string& text, const std::string& newVoice)
{
    constexpr float Seconds = 2.2f;
    Initialize(text, newVoice, Seconds);
    room->Initialize(game);
}

Ref<RewardPopupController> ShowQuestRewardPopup(const RewardDictionary& reward, const std::string& title)
{
    return PopupsManager::Instance()->Open<RewardPopupController>("Reward", PopupMode::WaitingInQueue, [&](auto& popup) { popup.Setup(reward, 1, title); });
}

Ref<CuePopupController> ShowQuestAmazingCompletedPopup()
{
    return PopupsManager::Instance()->Open<CuePopupController>("Cue", PopupMode::WaitingInQueue, [&](auto& popup) { popup.Initialize("Amazing!", "QuestCompleted", 2.5f); });
}

Ref<CuePopupController> ShowQuestStarMessage()
{
    AudioManager::PlaySound("StarCollected");
    return PopupsManager::Instance()->Open<CuePopupController>("SmallCue", PopupMode::Default, [&](auto& popup) { popup.Initialize("A star!", "", 1.6f); });
}

// ---- Its time begins

Ref<QuestPromoController> ShowQuestPromoPopup() { return PopupsManager::Instance()->Open<QuestPromoController>("Quest Promo", PopupMode::WaitingInQueue); }

void QuestPromoController::OnCreated()
{
    auto quests = QuestManager::Instance();
    title->SetText(quests->QuestName());
    rewardView->Initialize(quests->QuestCompleteReward());
}

void QuestPromoController::OnOpenClick()
{
    auto quests = QuestManager::Instance();
    Analytic::SendEvent("quest_promo_button_click", {{"name", quests->QuestName()}});
    HideInternal(false);
    quests->LoadQuestLobby();
}

// ---- Its time is over

Ref<QuestOverController> ShowQuestOverPopup() { return PopupsManager::Instance()->Open<QuestOverController>("QuestOver", PopupMode::WaitingInQueue); }

void QuestOverController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    auto& quests = *QuestManager::Instance();
    auto board = quests.Board();
    int sections = board.CurrentSectionIndex(), perSection = RewardUtility::GetPowerupsCount(quests.SectionReward());
    text->SetText(fmt::format("{} has closed its gates.\nLook how far you have come!", quests.QuestName()));
    missions->Show(board.AllStars(), board.AllTasks());
    chests->Show(sections, board.SectionCount());
    boosters->Show(sections * perSection, (board.SectionCount() - 1) * perSection + RewardUtility::GetPowerupsCount(quests.QuestCompleteReward()));
}

}
