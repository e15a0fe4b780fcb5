/*
 * Keeps one timed quest in the player's data and brings the rest in line with it: the rooms in the
 * catalogue, the packs to download, the counting tasks and the promo. A new configuration, a new
 * local day, a profile from outside and the end of a quest all lead to Renew, which drops a quest
 * that can't go on, generates one if none is stored, and selects it. In a room, tasks run from the
 * loader's StartLoading event until StopTasks, and each change is copied into the stored progress.
 * ProcessTaskCompletion later compares seen with earned stars, pays the reward and may end the
 * quest, which leads back to Renew.
 */
#include "progression/QuestManager.h"
#include "analytics/Analytic.h"
#include "content/DownloadManager.h"
#include "content/PopupFromPack.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "lobby/GameLoader.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/GameLogicAdapter.h"
#include "progression/LevelReward.h"
#include "progression/QuestGenerator.h"
#include "progression/QuestPopups.h"
#include "ui/PopupExtensions.h"
#include "ui/RewardPopup.h"

namespace bingo {

REGISTER(QuestManager);

namespace {

// Renaming this key would lose the stored date, and the promo would count as never shown.
constexpr auto PromoKey = "QuestPromoLastShowTime";
// Compared with the task names in the stored progress, so it must stay equal to them.
constexpr auto PuzzleTask = "CollectXPuzzlePieces";

// A task that DailyTask can't create counts as one that can't be won. The boards get this test,
// and StartTasks leaves an empty place for such a task.
bool CanBeWon(const TaskInfo& task) { return bool(DailyTask::TryCreateTask(task)); }

}

void QuestManager::Initialize(Ref<GameFlow> newGameFlow, Ref<BingoConfig> newConfig)
{
    player = Player::Instance();
    gameFlow = newGameFlow;
    player->EntitiesChanged.Add(this, &QuestManager::OnPlayerChanged);
    TimeManager::Instance()->LocalDayChanged.Add(this, &QuestManager::Renew);
    TimeManager::Updated.Add(this, &QuestManager::OnTimeUpdated);
    ScenesManager::Instance()->LevelLoaded.Add(this, &QuestManager::OnLevelLoaded);
    // This already runs a whole Renew, so player and gameFlow must be set before it.
    SetConfig(newConfig);
    // Comes after SetConfig because the first check needs the configuration to work out the finish
    // date.
    StartRoutine(WatchTime());
}

void QuestManager::SetConfig(Ref<BingoConfig> newConfig)
{
    config = newConfig->Get<QuestsConfig>();
    Renew();
}

// ---- The quest

const std::optional<QuestProgressData>& QuestManager::Progress() const { return player->Quest().ActiveQuestProgress; }
// The quest's name is the key, so this is meant for the time while quest data exists. The
// reference leads into the player's data: what is written through it stays there after the quest
// is gone.
QuestUsageInfo& QuestManager::Usage() const { return player->Quest().QuestsUsage.QuestUsageInfos[QuestName()]; }

// If this fails, the player keeps the quest that he has.
void QuestManager::Renew()
{
    try { UpdateQuest(); }
    catch(...) { Analytic::ReportError("error_q_initialize", "The quest can't be brought up to date:", "QUEST"); }
}

// Dropping comes first, because the absence of quest data is what calls for a new quest. Select
// runs even if Generate found none, so that the rooms and packs of the old quest go away.
void QuestManager::UpdateQuest()
{
    if(config.Quests.empty()) { // without a configuration, the player's quest waits
        StopTasks();
        return QuestStateChanged();
    }
    DropUnknownQuest();
    bool isNew = !HasQuestData();
    if(isNew) Generate();
    Select(isNew);
}

void QuestManager::DropUnknownQuest()
{
    if(!HasQuestData()) return;
    bool isUnknown = !GetSelectedQuestConfig();
    if(!isUnknown && !WasClosed()) return;
    if(isUnknown) {
        Analytic::ReportError("error_q_invalid_progress", QuestName() + " progress found, but there is no config for this quest", "QUEST");
        Usage().LastUsageDate = Usage().LastCompleteDate = 0; // the next quest needn't wait
    }
    // The usage above is found by the quest's name, so the progress can be reset only after it.
    StopTasks();
    player->Quest().ActiveQuestProgress.reset();
    player->Quest().OnChanged();
}

// A profile from another device may have another quest.
void QuestManager::OnPlayerChanged(const PlayerFields& fields, bool isExternal)
{
    // Changes made on this device are dealt with where they are made.
    if(!isExternal || !fields.Contains(PlayerField::Quest)) return;
    // The running tasks were created from the old progress and would write their values over the
    // new one.
    StopTasks();
    UpdatePromoLastShowTime({});
    Renew();
}

// A quest that began while the clock was ahead begins now, or it would hold back the next one for as long.
void QuestManager::OnTimeUpdated()
{
    auto now = TimeManager::UnixTime();
    // After the correction the start equals the present time, so the next update leaves it alone.
    if(!HasQuestData() || Progress()->StartDate <= now) return;
    player->Quest().ActiveQuestProgress->StartDate = now;
    player->Quest().OnChanged();
}

void QuestManager::Generate()
{
    auto& quest = player->Quest();
    quest.ActiveQuestProgress = QuestGenerator::GenerateQuest(config, quest.QuestsUsage);
    // Without a new quest there is no name to look up a usage by, and nothing else changes.
    if(!quest.ActiveQuestProgress) return;
    Usage().LastUsageDate = TimeManager::UnixTime();
    Usage().LastCompleteDate = TimeManager::Instance()->Past(Usage().LastCompleteDate); // or this one would end at that time
    UpdatePromoLastShowTime({}); // the promo may show at once
    quest.OnChanged();
}

// The order matters: the catalogue gets its rooms first, as clearing, mending and collecting packs
// look games up in it. Listeners are told last, when rooms, progress and packs fit together.
void QuestManager::Select(bool isNew)
{
    bool hasOtherRooms = OpenRooms();
    if(auto selected = GetSelectedQuestConfig()) {
        std::vector<std::string> own;
        for(auto& game : selected->QuestGames) own.push_back(game->Name);
        // Rooms may still hold progress from an earlier run of the same quest. A quest that is
        // merely selected again must keep its own.
        if(isNew && !own.empty()) player->ClearProgressForGames(own); // possible only now that they are in the catalogue
        if(QuestGenerator::Mend(*player->Quest().ActiveQuestProgress, *selected, *gameFlow)) player->Quest().OnChanged();
        // Comes after the clearing, which would otherwise wipe the restored pieces, and after
        // mending, so that it reads the final progress.
        BringPuzzlesBack();
    }
    RegisterBundles(hasOtherRooms);
    QuestStateChanged();
}

bool QuestManager::OpenRooms()
{
    auto quest = GetSelectedQuestConfig();
    auto games = quest ? quest->QuestGames : GameFlow::ExoticGames_();
    // Renew also runs when nothing has changed, for example on a new day. Then the games needn't
    // be loaded again.
    if(games == gameFlow->QuestGames()) return false;
    gameFlow->ChangeQuest(games);
    // Reads the games from gameFlow, so the quest must have been changed there before.
    player->ReloadGames(*gameFlow);
    TasksCounter::Instance()->RememberBalances(); // puzzle pieces of these rooms are old ones, and don't count
    return true;
}

// The puzzle pieces of the quest's own rooms are stored only on the device, but the quest's progress is on the server, too.
// Pieces that a task has counted and that are missing here are restored.
void QuestManager::BringPuzzlesBack() const
{
    for(auto& game : GetSelectedQuestConfig()->QuestGames)
        for(auto& section : Progress()->RoomData)
            for(auto& room : section) {
                auto task = std::ranges::find(room.QuestTaskInfos, PuzzleTask, &TaskInfo::Name);
                // Counts are only raised: with 7 in the task and 4 on the device the player gets
                // 7, but with 9 on the device he keeps 9.
                if(room.Name == game->Name && task != room.QuestTaskInfos.end() && task->CurrentValue > player->GetPuzzlesCount(game->Name))
                    player->SetPuzzlesForGame(game->Name, task->CurrentValue);
            }
}

void QuestManager::RegisterBundles(bool hasOtherRooms)
{
    auto downloads = DownloadManager::Instance();
    // The list of bundles stays as it was, so a later call still sees the difference and registers
    // them.
    if(!downloads) return;
    std::vector<AssetBundleObject> wanted;
    if(auto quest = GetSelectedQuestConfig()) {
        wanted = {quest->Icon, quest->ProgressIcon, quest->Promo, quest->Lobby};
        for(auto& bundle : CollectQuestBundles()) wanted.push_back(bundle);
    }
    std::erase_if(wanted, [](auto& bundle) { return bundle.Url.empty(); });
    // Other rooms need an update of the download manager even when the packs are the same.
    if(wanted == bundles && !hasOtherRooms) return;
    for(auto& bundle : bundles) downloads->RemoveAdditionalBundle(bundle);
    for(auto& bundle : wanted) {
        downloads->AddAdditionalBundle(bundle, true);
        // Only packs that weren't known before are preloaded. If A and B were registered and B and
        // C are wanted, A and B are removed, B and C are added, and only C is preloaded. The old
        // list must therefore last until the loop is done.
        if(std::ranges::find(bundles, bundle) == bundles.end()) downloads->AddAdditionalBundleToPreload(bundle);
    }
    bundles = wanted;
    downloads->UpdateBundles();
}

// Closes the quest for good: the end date and one of the two flags together make WasClosed true if
// the same progress comes back from another device. Renew follows at once, so a new quest may
// already be active on return.
void QuestManager::EndQuest(bool isCompleted)
{
    StopTasks();
    auto& quest = player->Quest();
    auto& usage = Usage();
    usage.LastCompleteDate = TimeManager::UnixTime();
    if(usage.LastUsageDate == 0) usage.LastUsageDate = usage.LastCompleteDate; // missing in older profiles
    (isCompleted ? usage.QuestCompletedRewardCollected : usage.QuestOverPopupShown) = true;
    // The name is gone from here on, so Usage() must not be called again for this quest; the
    // reference taken above was fetched in time.
    quest.ActiveQuestProgress.reset();
    quest.OnChanged();
    Renew();
}

// If the clock was behind for a while, the quest has got too early a date. Its usage still has the real one.
std::int64_t QuestManager::StartDate() const
{
    // With a stored start of 100 and a usage date of 500 that Past lets through, the quest began
    // at 500.
    return std::max(Progress()->StartDate, TimeManager::Instance()->Past(Usage().LastUsageDate));
}

bool QuestManager::WasClosed() const
{
    auto& usage = Usage();
    // The flags alone prove nothing, as they may stem from an earlier run of the same quest. With
    // a start at 500, an end at 300 belongs to that earlier run, while an end at 700 closes this
    // one.
    bool hasEnded = TimeManager::Instance()->Past(usage.LastCompleteDate) > StartDate();
    return hasEnded && (usage.QuestOverPopupShown || usage.QuestCompletedRewardCollected);
}

// A stored quest without a configuration gets the zero date and so counts as over, unless its
// board is completed.
DateTime QuestManager::FinishDate() const
{
    auto quest = GetSelectedQuestConfig();
    return quest ? DateTime::FromUnixTime(StartDate()) + TimeSpan::Days(quest->Duration) : DateTime();
}

// Counts local days, while FinishDate is exact to the second, so the two needn't agree. It can be
// negative when a completed quest is fetched late: a duration of 7 and a count of 9 give -2.
float QuestManager::DaysLeft() const
{
    auto quest = GetSelectedQuestConfig();
    return quest ? quest->Duration - float(TimeManager::Instance()->GetLocalDaysCount(StartDate())) : 0;
}

// A completed quest doesn't run out: the player can fetch his chest at any time.
bool QuestManager::IsOver() const { return TimeManager::UtcTime() >= FinishDate() && !Board().IsCompleted(); }

Routine QuestManager::WatchTime()
{
    for(;;) {
        // The state is taken before the wait and compared after it, so only the step from active
        // to inactive is reported. A new quest is announced by Select. If a quest is ended within
        // that second, listeners may hear of it twice.
        bool wasActive = HasActiveQuest();
        co_await RealSeconds(1);
        if(wasActive && !HasActiveQuest()) QuestStateChanged();
    }
}

// Built anew from the progress on each call, so callers that ask several questions keep their own
// copy.
QuestBoard QuestManager::Board() const { return HasQuestData() ? QuestBoard(*Progress(), QuestBoard::Stars::Earned, &CanBeWon) : QuestBoard(); }

Ref<Game> QuestManager::GetRoom(RoomCoordinates room) const
{
    // Needs quest data, as RoomAt throws without it. The scene of the first task decides, and the
    // room's stored name is used only if that finds no game.
    auto& tasks = GetRoomTasks(room);
    auto game = tasks.empty() ? nullptr : gameFlow->GetGameByScene(tasks.front().Scene);
    return game ? game : gameFlow->GetGameByName(RoomAt(room).Name);
}

RewardDictionary QuestManager::SectionReward() const { return LevelReward(config.RewardSectionMultiplier, config.RewardSectionBoosters); }
RewardDictionary QuestManager::QuestCompleteReward() const { return LevelReward(config.RewardCompleteMultiplier, config.RewardCompleteBoosters); }

// ---- How the closed ones open

std::string QuestManager::GetRoomDescription(RoomCoordinates room) const
{
    auto board = Board();
    if(room.SectionIndex <= board.CurrentSectionIndex()) return config.RoomDescriptionInOpenedSection;
    // Adds one star for each room before this one in its section: if 4 are missing for the
    // section, the room with index 2 is described with 6.
    return InClosedSection(board.MissingFor(room.SectionIndex) + room.RoomIndex);
}

std::string QuestManager::GetBoxDescription(int section) const
{
    auto board = Board();
    // A chest opens when the next section does. The chest of section 0 is open once the current
    // index is 1, and until then the stars missing for section 1 are named.
    return section < board.CurrentSectionIndex() ? "" : InClosedSection(board.MissingFor(section + 1));
}

std::string QuestManager::InClosedSection(int missing) const
{
    return Format(missing == 1 ? config.DescriptionInClosedSectionSingular : config.DescriptionInClosedSectionPlural, {missing});
}

// ---- The map

Scene QuestManager::GetCurrentQuestLobby() const
{
    auto quest = GetSelectedQuestConfig();
    return quest && !quest->Lobby.Name.empty() ? quest->Lobby : gameFlow->GetScene(Scene::QuestLobby);
}

// Each pack is listed once, in the order in which it is found, with the map's own first. Rooms are
// looked up in the catalogue, so OpenRooms must have run for this quest; rooms without a game are
// skipped.
std::vector<AssetBundleObject> QuestManager::CollectQuestBundles() const
{
    auto quest = GetSelectedQuestConfig();
    if(!quest) return {};
    std::vector<AssetBundleObject> all;
    auto add = [&](const AssetBundleObject& bundle) {
        if(!bundle.Url.empty() && std::ranges::find(all, bundle) == all.end()) all.push_back(bundle);
    };
    add(quest->Lobby);
    for(auto& game : quest->QuestGames) add(game->PortalQuest);
    for(auto& section : quest->QuestRooms)
        for(auto& room : section) if(auto game = gameFlow->GetGameByScene(room.Scene)) add(game->PortalQuest);
    return all;
}

void QuestManager::LoadQuestLobby()
{
    auto& scenes = *ScenesManager::Instance();
    // Asks for the configuration, not for an active quest, so the map can also be opened when the
    // time is over.
    if(GetSelectedQuestConfig()) scenes.LoadQuest(GetCurrentQuestLobby());
    else scenes.LoadLastLobby();
}

void QuestManager::QuestLobbyLoaded() const
{
    UpdatePromoLastShowTime(TimeManager::UtcTime()); // he has seen the quest: no promo for now
    if(!HasActiveQuest()) return;
    auto board = Board();
    auto [section, room] = board.LastOpenedRoom();
    Analytic::SendEvent("quest_lobby_open", {{"name", QuestName()}, {"complete_missions_count", board.AllStars()},
        {"last_opened_section", section + 1}, {"last_opened_room", room + 1}, {"days_left", DaysLeft()},
        {"opened_chests_count", board.CurrentSectionIndex()}});
}

QuestNews QuestManager::ProcessTaskCompletion()
{
    // A copy: the new stars are marked in it and stored in one step below.
    auto progress = Progress();
    if(!progress) return {};
    StopTasks(); // the reward doesn't count for them
    QuestBoard seen(*progress, QuestBoard::Stars::Seen, &CanBeWon);
    if(!GetSelectedQuestConfig()) return {seen, seen, {}}; // rewards are unknown now: the new stars wait
    QuestNews news{seen, Board(), {}};
    // A quest may be completed without a new star, when a room was removed.
    if(news.now.AllStars() == news.before.AllStars() && !news.now.IsCompleted()) return news;

    // Kept for later, because the board can't be asked again once the quest has ended. Completion
    // takes precedence, so the last section brings the reward of the whole quest and not that of a
    // section as well.
    bool isCompleted = news.now.IsCompleted();
    if(isCompleted) news.reward = QuestCompleteReward();
    else if(news.now.CurrentSectionIndex() > news.before.CurrentSectionIndex()) news.reward = SectionReward();
    // Must come before the marking, as only tasks that are still ready are reported, and before
    // the reward, so that the balances sent are those without it.
    SendNews(news);
    for(auto& section : progress->RoomData)
        for(auto& room : section)
            for(auto& task : room.QuestTaskInfos) task.RewardWasCollected = task.IsReached();
    // Stored before the reward is added: another call then finds no new stars and doesn't pay for
    // them again.
    player->Quest().Set(&QuestDataFields::ActiveQuestProgress, progress);
    if(!news.reward.empty()) GameLogicAdapter::AddReward(news.reward, isCompleted ? "quest_complete" : "quest_section", false, false);
    // Last, because the events and the reward belong to this quest, and its name and data are gone
    // afterwards. The news has its own copies and stays valid.
    if(isCompleted) EndQuest(true);
    return news;
}

// If the player has won a chest and not fetched it yet, he gets it first.
Task<> QuestManager::ShowQuestOverPopup()
{
    if(!HasCompletedQuestForPopup()) co_return;
    // A completed quest is never over, so the reward here can only be that of a section.
    if(auto news = ProcessTaskCompletion(); !news.reward.empty()) co_await Closed(ShowQuestRewardPopup(news), DestroyToken());
    co_await Closed(bingo::ShowQuestOverPopup(), DestroyToken());
    // Asked again, since the quest may have been replaced while the popups were open, and the new
    // one must not be ended.
    if(HasCompletedQuestForPopup()) EndQuest(false);
}

// ---- The popup in the lobby

bool QuestManager::CanShowPromo() const
{
    auto quest = GetSelectedQuestConfig();
    if(!quest || !HasActiveQuest() || TimeManager::UtcTime() >= FinishDate()) return false; // also when only the last chest waits
    // The popup is offered only when its pack is on the device, so the player needn't wait for a
    // download.
    if(!quest->Promo.Url.empty() && !DownloadManager::Instance()->IsFileCachedOrLocal(quest->Promo.Url)) return false;
    // A missing or unreadable date becomes the zero date, which makes the promo due.
    auto last = DateTime::Parse(PersistenceManager::GetString(PromoKey, ""), DateTime::General).value_or(DateTime());
    auto now = TimeManager::UtcTime();
    if(last > now) UpdatePromoLastShowTime(last = {}); // the clock was set back
    // With a delay of 2 days and a popup closed on the 10th at noon, the next may show after noon
    // on the 12th.
    return now > last + TimeSpan::Days(config.QuestPromoShowDelay);
}

Task<> QuestManager::Promote(CancelToken token)
{
    // A copy, as the configuration may be replaced while the pack loads. A quest must be selected,
    // which CanShowPromo checks.
    auto promo = GetSelectedQuestConfig()->Promo;
    Ref<QuestPromoController> popup;
    if(promo.Url.empty()) popup = ShowQuestPromoPopup(Mould(promo.Name));
    else popup = co_await FromPack(promo.Name, promo.Url, &ShowQuestPromoPopup, token);
    // Unless Closed gives true, no date is stored and the promo stays due.
    if(co_await Closed(popup, token)) UpdatePromoLastShowTime(TimeManager::UtcTime());
}

// CanShowPromo reads this text back, so both must keep to the same format.
void QuestManager::UpdatePromoLastShowTime(DateTime date) { PersistenceManager::SetString(PromoKey, date.ToString()); }

// ---- In a room

Task<> QuestManager::Play(RoomCoordinates room, bool showPopup)
{
    auto game = GetRoom(room);
    if(!game || !HasActiveQuest()) co_return;
    // OnStartLoading takes the room from here, so it must be set before the loader runs. The tasks
    // begin with that event and not yet here: a load that never starts counts nothing.
    selected = room;
    auto loader = GameLoader::Create(GamePreviewMode::QuestTask);
    loader->StartLoading.Add(this, &QuestManager::OnStartLoading);
    co_await loader->Load(game, XPMode::Classic, 0, showPopup);
}

void QuestManager::StartTasks(RoomCoordinates room)
{
    StopTasks();
    playing = room;
    // Tasks that can't be created are kept as empty places, so that each index still matches the
    // stored task in OnTaskChanged.
    for(auto& stored : GetRoomTasks(room)) tasks.push_back(DailyTask::TryCreateTask(stored));
    for(auto& task : tasks) {
        if(!task || task->IsCompleted()) continue;
        // Added before Start, or a change during the start would be missed.
        task->Changed.Add(this, &QuestManager::OnTaskChanged);
        task->Start();
    }
}

void QuestManager::StopTasks()
{
    playing.reset();
    // The list is emptied before the tasks stop. If stopping one raises Changed, OnTaskChanged
    // finds no room and writes nothing.
    for(auto& task : std::exchange(tasks, {})) if(task) task->Stop();
}

void QuestManager::OnTaskChanged()
{
    if(!playing || !HasQuestData()) return;
    auto& stored = player->Quest().ActiveQuestProgress->At(playing->SectionIndex, playing->RoomIndex).QuestTaskInfos;
    // The event doesn't say which task has changed, so all are copied. The smaller size is the
    // limit in case the stored list has another length.
    for(std::size_t i = 0; i < std::min(tasks.size(), stored.size()); ++i) {
        if(!tasks[i]) continue;
        stored[i] = tasks[i]->ToTaskInfo();
        // Stopped only after its final value has been copied.
        if(tasks[i]->IsCompleted()) tasks[i]->Stop();
    }
    player->Quest().OnChanged();
}

void QuestManager::OnLevelLoaded()
{
    // Loading any scene other than that of the played room ends the counting. Quest data is
    // checked before GetRoom, which needs it.
    if(playing && (!HasQuestData() || ScenesManager::Instance()->GetCurrentGame() != GetRoom(*playing))) StopTasks();
}

bool QuestManager::ProcessEndOfRound()
{
    // One ready task is enough. The room is checked first, because CurrentRoomTasks reads it
    // without a check.
    if(!playing || !HasQuestData() || std::ranges::none_of(CurrentRoomTasks(), &TaskInfo::IsReady)) return false;
    TimeManager::Instance()->UpdateTime(); // the map needs to know whether the quest is over
    return true;
}

// ---- Analytics, where sections, rooms and tasks are counted from 1

void QuestManager::SendNews(const QuestNews& news) const
{
    int tasksBefore = 0;
    for(int section = 0; section < news.now.SectionCount(); ++section)
        for(int room = 0; room < news.now.RoomCount(section); ++room) {
            // The sum of the earlier tasks numbers them through the whole quest: after a first
            // room with 3 tasks, the second task of the next room is 3 + 1 + 1 = 5.
            SendNews(news, {section, room}, tasksBefore);
            tasksBefore += int(GetRoomTasks({section, room}).size());
        }
    if(news.now.IsCompleted()) Analytic::SendEvent("quest_completed", {{"name", QuestName()}, {"days_left", DaysLeft()}});
    else if(!news.reward.empty())
        Analytic::SendEvent("quest_section_completed",
            {{"section_index", news.now.CurrentSectionIndex()}, {"reward_coins", RewardUtility::GetCoins(news.reward)},
            {"reward_bingo", RewardUtility::GetBingoChips(news.reward)}, {"reward_powerups", RewardUtility::GetPowerupsCount(news.reward)},
            {"balance_coins", player->Coins()}, {"balance_bingo", player->Bingo()}, {"balance_powerups", player->PowerupsCount()}});
}

void QuestManager::SendNews(const QuestNews& news, RoomCoordinates at, int tasksBefore) const
{
    auto& room = RoomAt(at);
    EventParameters place{{"quest_name", QuestName()}, {"name", room.Name}, {"section_index", at.SectionIndex + 1}, {"room_index", at.RoomIndex + 1}};
    for(int i = 0; i < int(room.QuestTaskInfos.size()); ++i) {
        auto& info = room.QuestTaskInfos[std::size_t(i)];
        if(!info.IsReady()) continue;
        // A copy for each task, so that the room's events below carry only the place.
        auto task = place;
        task["general_task_index"] = tasksBefore + i + 1;
        task["task_index"] = i + 1;
        task["task_description"] = info.Description;
        task["room_tasks_complete_count"] = news.now.StarsOf(at);
        task["all_tasks_complete_count"] = news.now.AllStars();
        Analytic::SendEvent("quest_task_completed", task);
    }
    if(news.now.IsRoomCompleted(at) && !news.before.IsRoomCompleted(at)) Analytic::SendEvent("quest_room_completed", place);
    // A section's first room has no room before it to name, so its opening isn't reported here.
    if(at.RoomIndex == 0 || !news.now.IsRoomOpened(at) || news.before.IsRoomOpened(at)) return;
    Analytic::SendEvent("quest_room_unlocked",
        {{"name", RoomAt({at.SectionIndex, at.RoomIndex - 1}).Name}, {"section_index", at.SectionIndex + 1}, {"room_index", at.RoomIndex + 1}});
}

}
