/*
 * Opens the quest popups and animates the task rows and progress bars in them. All popups wait in
 * the PopupsManager queue, except the mission popup, whose caller picks the mode. Room, reward and
 * praise popups get their content in a setup callback, while the promo, quest-over and loading
 * popups read theirs from QuestManager. A task row hands its numbers to a bar, and the bar's
 * ProgressBarFilled event lights the row's star. The promo and loading popups move on to the
 * quest's map only when their download raises Opened, which calls Open.
 */
#include "progression/QuestPopups.h"
#include "analytics/Analytic.h"
#include "content/DownloadManager.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "engine/ProgressBar.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "progression/QuestManager.h"
#include "progression/QuestPicture.h"
#include "progression/TaskViews.h"
#include "ui/PopupsManager.h"
#include "ui/RewardPopup.h"

namespace bingo {

REGISTER(QuestProgressBarView);
REGISTER(QuestProgressBlockView);
REGISTER(QuestProgressInfoView);
REGISTER(QuestMissionPopupController);
REGISTER(QuestPromoController);
REGISTER(QuestRoomPopupController);
REGISTER(QuestOverController);
REGISTER(QuestLoadingController);

namespace { constexpr auto LoadingTitle = "Loading Bingo Quest"; }

// ---- A bar

void QuestProgressBarView::ProgressFill(int currentValue, int newMaxValue)
{
    // At least 1, so that a task with a needed value of 0 doesn't divide by zero below.
    maxValue = std::max(newMaxValue, 1);
    // Capped at full: 7 of 5 gives 5 / 5 = 1, and the label ends at 5/5.
    reached = float(std::min(currentValue, maxValue)) / float(maxValue);
    // An inactive bar only remembers the value; OnEnabled plays the animation once the bar is
    // switched on.
    if(IsActive()) OnEnabled();
}

void QuestProgressBarView::OnEnabled()
{
    // The old animation has to stop first, or two routines would write to the same bar and label
    // in turns.
    StopRoutine(filling);
    filling = StartRoutine(Fill(reached));
}

// Fills at a constant speed, so the time depends on the goal: a half full bar takes 0.45 seconds,
// and an empty one skips the loop.
Routine QuestProgressBarView::Fill(float to)
{
    constexpr float FullSeconds = 0.9f, TickSeconds = 0.035f;
    auto progress = Get<ProgressBar>();
    float lastTick = 0;
    for(float passed = 0; passed < to * FullSeconds; passed += float(clocks.Delta())) {
        progress->SetValue(passed / FullSeconds);
        count->SetText(ConvertToProgressString(passed / FullSeconds));
        // One tick at most every 0.035 seconds, however high the frame rate is.
        if(passed >= lastTick + TickSeconds) AudioManager::PlaySound("QuestProgressTick"), lastTick = passed;
        co_await NextFrame();
    }
    // The loop ends on a frame's time, not exactly at the goal, so the final value is set once
    // more.
    progress->SetValue(to);
    count->SetText(ConvertToProgressString(to));
    // Only a full bar sounds and raises the event. As each new showing replays the animation,
    // listeners may hear it more than once.
    if(to < 1) co_return;
    AudioManager::PlaySound("QuestProgressFull");
    ProgressBarFilled();
}

std::string QuestProgressBarView::ConvertToProgressString(float step) const
{
    // The animated fraction is turned back into a count: 0.6 of 5 shows 3/5.
    if(!isPercent) return fmt::format("{}/{}", std::nearbyint(step * float(maxValue)), maxValue);
    auto percent = int(std::nearbyint(step * 100));
    return fmt::format("{}%", percent == 100 && step < 1 ? 99 : percent); // 100% only when it is full
}

// ---- A task

void QuestProgressBlockView::OnCreated() { bar->ProgressBarFilled.Add(this, &QuestProgressBlockView::OnFilled); }

// A full task also starts with a dark star, which lights up only when the bar's animation arrives
// at the end.
void QuestProgressBlockView::Initialize(const TaskInfo& task)
{
    // Views are refreshed on player changes; an unchanged task is skipped so that its bar doesn't
    // start again from empty.
    if(shown == task) return;
    shown = task;
    star->SetPicture("quest_star_off");
    description->UpdateView(task.Description);
    bar->ProgressFill(task.CurrentValue, task.NeededValue);
}

static void ShowIn(const std::vector<Ref<QuestProgressBlockView>>& views, const std::vector<TaskInfo>& tasks)
{
    for(std::size_t i = 0; i < views.size(); ++i) {
        // Spare views are hidden, and tasks beyond the number of views aren't shown.
        views[i]->SetActive(i < tasks.size());
        if(i < tasks.size()) views[i]->Initialize(tasks[i]);
    }
}

void QuestProgressInfoView::OnFirstFrame()
{
    auto quests = QuestManager::Instance();
    // There may be no quest manager, which counts as not playing a quest.
    bool isPlaying = quests && quests->IsPlayingQuestGame();
    SetActive(isPlaying);
    if(instead) instead->SetActive(!isPlaying);
    // Outside a quest the view stays hidden and never subscribes to the player's changes.
    if(!isPlaying) return;
    icon->ShowProgressIcon(*quests->GetSelectedQuestConfig());
    Player::Instance()->EntitiesChanged.Add(this, &QuestProgressInfoView::OnPlayerChanged);
    ShowTasks();
}

void QuestProgressInfoView::ShowTasks()
{
    // Asked again on each call, because the player's data can also change after the quest's room
    // has been left.
    if(auto quests = QuestManager::Instance(); quests->IsPlayingQuestGame()) ShowIn(tasks, quests->CurrentRoomTasks());
}

// ---- Before a round

Ref<QuestMissionPopupController> ShowQuestMissionPopup(Ref<Game> game, const std::vector<TaskInfo>& tasks, PopupMode mode)
{
    return PopupsManager::Instance()->Open<QuestMissionPopupController>("QuestMission", mode, [&](auto& popup) { popup.Setup(game, tasks); });
}

void QuestMissionPopupController::Setup(Ref<Game> newGame, const std::vector<TaskInfo>& questTasks)
{
    Initialize(newGame, 0);
    ShowIn(tasks, questTasks);
    // This has to run between the ordinary setup and the hiding below. It drops the parts that are
    // inactive now, so that the info button never reveals them; after the hiding it would drop
    // them all.
    std::erase_if(collections, [](auto& part) { return !part->IsActiveSelf(); }); // a room may lack some
    for(auto& part : collections) part->SetActive(false);
}

void QuestMissionPopupController::OnMoreInfoClick()
{
    // The mission's own active flag is the only state of the toggle: while it shows, a click swaps
    // it for the ordinary parts, and the next click swaps back.
    bool expands = mission->IsActiveSelf();
    mission->SetActive(!expands);
    for(auto& part : collections) part->SetActive(expands);
}

// ---- What has been reached

static Ref<QuestRoomPopupController> ShowRoom(const char* name, Ref<Game> game, const char* text)
{
    // Without a room nothing is opened, and the caller gets an empty reference.
    if(!game) return {};
    return PopupsManager::Instance()->Open<QuestRoomPopupController>(name, PopupMode::WaitingInQueue, [&](auto& popup) { popup.Setup(*game, text); });
}

Ref<QuestRoomPopupController> ShowQuestRoomCompletedPopup(Ref<Game> game) { return ShowRoom("QuestRoomCompleted", game, "All stars!"); }
Ref<QuestRoomPopupController> ShowQuestRoomUnlockedPopup(Ref<Game> game) { return ShowRoom("QuestRoomUnlocked", game, "Next stop"); }

void QuestRoomPopupController::Setup(const Game& game, const std::string& text)
{
    constexpr float Seconds = 2.2f;
    CuePopupController::Initialize(text, "", Seconds);
    room->Initialize(game);
}

Ref<RewardPopupController> ShowQuestRewardPopup(const QuestNews& news)
{
    // A completed quest gets the popup and title of the golden chest; otherwise the news is about
    // a section's chest.
    bool isQuest = news.now.IsCompleted();
    return PopupsManager::Instance()->Open<RewardPopupController>(isQuest ? "QuestYourReward" : "QuestReward", PopupMode::WaitingInQueue,
        [&](auto& popup) { popup.Setup(news.reward, 1, isQuest ? "Golden chest" : "Well done!"); });
}

static Ref<CuePopupController> ShowPraise(const char* text, const char* voice)
{
    return PopupsManager::Instance()->Open<CuePopupController>("Cue", PopupMode::WaitingInQueue,
        [&](auto& popup) { popup.Initialize(text, voice, 2.5f); });
}

Ref<CuePopupController> ShowQuestAmazingCompletedPopup() { return ShowPraise("Amazing!", "QuestCompleted"); }
Ref<CuePopupController> ShowQuestAmazingPopup() { return ShowPraise("Amazing!", ""); }
Ref<CuePopupController> ShowQuestCompletedPopup() { return ShowPraise("Quest completed!", "QuestCompleted"); }

// ---- Its time begins

Ref<QuestPromoController> ShowQuestPromoPopup(const Mould& promo)
{
    // Needs no setup, since the controller takes its title and reward from QuestManager in
    // OnCreated.
    return PopupsManager::Instance()->Open<QuestPromoController>("Quest Promo", PopupMode::WaitingInQueue, [](auto&) {}, promo);
}

void QuestPromoController::OnCreated()
{
    auto quests = QuestManager::Instance();
    title->SetText(quests->QuestName());
    rewardView->Initialize(quests->QuestCompleteReward());
    download->Opened.Add(this, &QuestPromoController::Open);
}

// Reserves depths above the popup for the download's own UI. If the base returns 10, the download
// goes to 12 and the next free depth is 14.
int QuestPromoController::SetDepth(int depth)
{
    constexpr int ForTheDownload = 4;
    int next = AnimatedPopupController::SetDepth(depth);
    download->SetUIDepth(next + 2);
    return next + ForTheDownload;
}

void QuestPromoController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    auto quests = QuestManager::Instance();
    Analytic::SendEvent("quest_promo_show", {{"name", quests->QuestName()}});
    // The button leads on through the download, which is given all of the quest's bundles, not
    // just the map's.
    download->Guard(openButton, quests->CollectQuestBundles(), LoadingTitle);
}

// Runs on the download's Opened event, not directly on the click, so the analytics event is sent
// only for players who get through.
void QuestPromoController::Open()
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
    // The index of the current section serves as the number of finished ones.
    int done = board.CurrentSectionIndex(), all = board.SectionCount(), perSection = RewardUtility::GetPowerupsCount(quests.SectionReward());
    text->SetText(fmt::format("{} has closed its gates.\nLook how far you have come!", quests.QuestName()));
    if(auto quest = quests.GetSelectedQuestConfig()) icon->ShowProgressIcon(*quest);
    missions->ProgressFill(board.AllStars(), board.AllTasks());
    chests->ProgressFill(done, all);
    // With 2 of 4 sections done, 3 boosters per section and 5 for the whole quest, the bar shows 6
    // of 17.
    boosters->ProgressFill(done * perSection, all * perSection + RewardUtility::GetPowerupsCount(quests.QuestCompleteReward()));
}

// ---- On the way to the map

Ref<QuestLoadingController> ShowQuestLoading()
{
    return PopupsManager::Instance()->Open<QuestLoadingController>("QuestLoading", PopupMode::WaitingInQueue);
}

void QuestLoadingController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    auto lobby = QuestManager::Instance()->GetCurrentQuestLobby();
    // Subscribed before Enter can be called below, so that an immediate opening isn't missed.
    download->Opened.Add(this, &QuestLoadingController::Open);
    // There is no button to guard here, so the popup enters by itself when Guard returns true.
    if(download->Guard({}, {lobby}, LoadingTitle)) download->Enter();
    // A map without a URL has no bundle to move forward in the preload order.
    if(!lobby.Url.empty()) DownloadManager::Instance()->MoveBundleToPreloadTop(lobby.Url);
}

void QuestLoadingController::Open()
{
    QuestManager::Instance()->LoadQuestLobby();
    HideInternal(false);
}

}
