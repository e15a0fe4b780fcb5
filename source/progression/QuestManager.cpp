#include "progression/QuestManager.h"
#include "analytics/Analytic.h"
#include "content/ScenesManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/PersistenceManager.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "lobby/GameLoader.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "model/RewardUtility.h"
#include "monetization/GameLogicAdapter.h"
#include "progression/QuestGenerator.h"
#include "progression/QuestPopups.h"
#include "round_ui/GameController.h"
#include "ui/PopupExtensions.h"

namespace bingo {

REGISTER(QuestManager);
REGISTER_SECTION(QuestsConfig)

void QuestsConfig::Initialize(const ITagConfigProvider& tags)
{
    *this = tags.GetObjectByTag<QuestsConfig>("quests"); // there may be none
    auto server = tags.GetObjectByTag<std::string>("games_server");
    for(auto& quest : Quests) for(auto& game : quest.QuestGames) game->SetServer(server);
}

namespace { constexpr auto PromoKey = "QuestPromoLastShowTime"; }

void QuestManager::Initialize(Ref<GameFlow> newGameFlow, Ref<BingoConfig> newConfig)
{
    player = Player::Instance();
    gameFlow = newGameFlow;
    player->EntitiesChanged.Add(this, &QuestManager::OnPlayerChanged);
    TimeManager::Instance()->LocalDayChanged.Add(this, &QuestManager::Renew);
    ScenesManager::Instance()->LevelLoaded.Add(this, &QuestManager::OnLevelLoaded);
    counter->Counted.Add(this, &QuestManager::Count);
    counter->Start();
    SetConfig(newConfig);
}

void QuestManager::SetConfig(Ref<BingoConfig> newConfig)
{
    config = newConfig->Get<QuestsConfig>();
    Renew();
}

// ---- The quest

const std::optional<QuestProgressData>& QuestManager::Progress() const { return player->Quest().ActiveQuestProgress; }

void QuestManager::Renew()
{
    auto& quest = player->Quest();
    if(config.Quests.empty()) return;
    if(quest.ActiveQuestProgress && !config.GetConfigByName(QuestName())) {
        Analytic::ReportError("error_q_invalid_progress", QuestName() + " progress found, but there is no config for this quest", "QUEST");
        quest.QuestsUsage.QuestUsageInfos.erase(QuestName()); // it holds no other one back
        quest.ActiveQuestProgress.reset();
        playing.reset();
        quest.OnChanged();
    }
    if(!quest.ActiveQuestProgress) Generate();
    OpenRooms();
}

// A profile from another device: the way there may be another one.
void QuestManager::OnPlayerChanged(const PlayerFields& fields, bool isExternal)
{
    if(!isExternal || !fields.Contains(PlayerField::Quest)) return;
    playing.reset();
    Renew();
}

void QuestManager::Generate()
{
    auto& quest = player->Quest();
    quest.ActiveQuestProgress = QuestGenerator::GenerateQuest(config, quest.QuestsUsage);
    if(!quest.ActiveQuestProgress) return;
    quest.QuestsUsage.QuestUsageInfos[QuestName()].LastUsageDate = TimeManager::UnixTime();
    UpdatePromoLastShowTime({}); // it may be told of at once
    quest.OnChanged();
    std::vector<std::string> own;
    for(auto& game : config.GetConfigByName(QuestName())->QuestGames) own.push_back(game->Name);
    if(!own.empty()) player->ClearProgressForGames(own);
}

void QuestManager::OpenRooms()
{
    auto quest = config.GetConfigByName(QuestName());
    auto games = quest ? quest->QuestGames : GameFlow::ExoticGames_();
    if(games == gameFlow->QuestGames()) return;
    gameFlow->ChangeQuest(games);
    player->ReloadGames(*gameFlow);
}

void QuestManager::EndQuest(bool isCompleted)
{
    auto& quest = player->Quest();
    auto& usage = quest.QuestsUsage.QuestUsageInfos[QuestName()];
    usage.LastCompleteDate = TimeManager::UnixTime();
    usage.QuestCompletedRewardCollected = isCompleted;
    usage.QuestOverPopupShown = !isCompleted;
    quest.ActiveQuestProgress.reset();
    quest.OnChanged();
    Renew();
}

DateTime QuestManager::FinishDate() const
{
    auto quest = HasQuestData() ? config.GetConfigByName(QuestName()) : nullptr;
    return quest ? DateTime::FromUnixTime(Progress()->StartDate) + TimeSpan::Days(quest->Duration) : DateTime();
}

float QuestManager::DaysLeft() const { return float((FinishDate() - TimeManager::UtcTime()).TotalDays()); }
bool QuestManager::IsOver() const { return TimeManager::UtcTime() >= FinishDate(); }
QuestBoard QuestManager::Board() const { return HasQuestData() ? QuestBoard(*Progress(), QuestBoard::Stars::Earned) : QuestBoard(); }

Ref<ExoticGame> QuestManager::GetRoom(RoomCoordinates room) const { return As<ExoticGame>(gameFlow->GetGameByName(RoomAt(room).Name)); }

RewardDictionary QuestManager::Reward(int multiplier, int boosters) const
{
    auto& level = GameContext::BingoConfig->LevelsConfig.GetConfigForLevel(XPMode::Classic, player->Data().Experience.Level);
    return RewardUtility::GetReward(0, multiplier * level.LevelUpRewardCoins, boosters);
}

// ---- How the closed ones open

std::string QuestManager::GetRoomDescription(RoomCoordinates room) const
{
    auto board = Board();
    if(room.SectionIndex <= board.CurrentSectionIndex()) return config.RoomDescriptionInOpenedSection;
    return InClosedSection(board.MissingFor(room.SectionIndex) + room.RoomIndex);
}

std::string QuestManager::GetBoxDescription(int section) const { return InClosedSection(Board().MissingFor(section + 1)); }

std::string QuestManager::InClosedSection(int missing) const
{
    return Format(missing == 1 ? config.DescriptionInClosedSectionSingular : config.DescriptionInClosedSectionPlural, {missing});
}

// ---- The map

void QuestManager::LoadQuestLobby()
{
    auto& scenes = *ScenesManager::Instance();
    if(HasQuestData()) scenes.LoadQuest(gameFlow->GetScene(Scene::QuestLobby));
    else scenes.LoadLastLobby();
}

void QuestManager::QuestLobbyLoaded() const
{
    if(!HasActiveQuest()) return;
    auto board = Board();
    auto [section, room] = board.LastOpenedRoom();
    Analytic::SendEvent("quest_lobby_open", {{"name", QuestName()}, {"complete_missions_count", board.AllStars()},
        {"last_opened_section", section + 1}, {"last_opened_room", room + 1}, {"days_left", DaysLeft()},
        {"opened_chests_count", board.CurrentSectionIndex()}});
}

QuestNews QuestManager::ProcessTaskCompletion()
{
    auto progress = Progress();
    if(!progress) return {};
    UpdatePromoLastShowTime(TimeManager::UtcTime()); // he knows it
    QuestNews news{{*progress, QuestBoard::Stars::Seen}, {*progress, QuestBoard::Stars::Earned}, {}};
    if(news.now.AllStars() == news.before.AllStars()) return news;

    bool isCompleted = news.now.IsCompleted();
    if(isCompleted) news.reward = QuestCompleteReward();
    else if(news.now.CurrentSectionIndex() > news.before.CurrentSectionIndex()) news.reward = SectionReward();
    SendNews(news);
    for(auto& section : progress->RoomData)
        for(auto& room : section)
            for(auto& task : room.QuestTaskInfos) task.RewardWasCollected = TasksCounter::IsCompleted(task);
    player->Quest().Set(&QuestDataFields::ActiveQuestProgress, progress);
    if(!news.reward.empty()) GameLogicAdapter::AddReward(news.reward, isCompleted ? "quest_complete" : "quest_section", false, false);
    if(isCompleted) EndQuest(true);
    return news;
}

Task<> QuestManager::ShowQuestOverPopup()
{
    if(!HasCompletedQuestForPopup()) co_return;
    co_await Closed(bingo::ShowQuestOverPopup(), DestroyToken());
    if(HasCompletedQuestForPopup()) EndQuest(false);
}

// ---- The popup in the lobby

bool QuestManager::CanShowPromo() const
{
    if(!HasActiveQuest() || player->Statistic().RoundsPlayed == 0) return false; // first he finds his way about
    auto last = DateTime::Parse(PersistenceManager::GetString(PromoKey, ""), DateTime::General).value_or(DateTime());
    auto now = TimeManager::UtcTime();
    return last > now || now > last + TimeSpan::Days(config.QuestPromoShowDelay); // a time to come is a clock that was turned
}

void QuestManager::ShowPromo(CancelToken token)
{
    auto promo = ShowQuestPromoPopup();
    if(!promo) return;
    Closed(promo, token).Forget();
    UpdatePromoLastShowTime(TimeManager::UtcTime());
    Analytic::SendEvent("quest_promo_show", {{"name", QuestName()}});
}

void QuestManager::UpdatePromoLastShowTime(DateTime date) { PersistenceManager::SetString(PromoKey, date.ToString()); }

// ---- In a room

Task<> QuestManager::Play(RoomCoordinates room, bool showPopup)
{
    auto game = GetRoom(room);
    if(!game) co_return;
    selected = room;
    auto loader = GameLoader::Create(GamePreviewMode::QuestTask);
    loader->StartLoading.Add(this, &QuestManager::OnStartLoading);
    co_await loader->Load(game, XPMode::Classic, 0, showPopup);
}

void QuestManager::OnLevelLoaded()
{
    if(playing && (!HasQuestData() || ScenesManager::Instance()->GetCurrentGame() != Ref<Game>(GetRoom(*playing)))) playing.reset();
}

void QuestManager::Count(const TasksCounter::Amounts& amounts)
{
    auto& quest = player->Quest();
    if(!playing || !quest.ActiveQuestProgress) return;
    bool hasCounted = false, hasStar = false;
    for(auto& task : quest.ActiveQuestProgress->At(playing->SectionIndex, playing->RoomIndex).QuestTaskInfos) {
        if(!counter->Count(task, amounts)) continue;
        hasCounted = true;
        hasStar |= TasksCounter::IsCompleted(task);
    }
    if(hasCounted) quest.OnChanged();
    if(auto room = GameController::Instance(); hasStar && room && room->InPlay()) ShowQuestStarMessage();
}

bool QuestManager::ProcessEndOfRound()
{
    if(!playing || !HasQuestData()) return false;
    return IsOver() || std::ranges::any_of(CurrentRoomTasks(), TasksCounter::IsReady);
}

// ---- What is told of it. Places are counted from 1.

void QuestManager::SendNews(const QuestNews& news) const
{
    int tasksBefore = 0;
    for(int section = 0; section < news.now.SectionCount(); ++section)
        for(int room = 0; room < news.now.RoomCount(section); ++room) {
            SendNews(news, {section, room}, tasksBefore);
            tasksBefore += news.now.TasksOf({section, room});
        }
    if(news.now.IsCompleted()) Analytic::SendEvent("quest_completed", {{"name", QuestName()}, {"days_left", DaysLeft()}});
    else if(!news.reward.empty())
        Analytic::SendEvent("quest_section_completed", {{"section_index", news.now.CurrentSectionIndex()}, {"reward_coins", RewardUtility::GetCoins(news.reward)},
            {"reward_powerups", RewardUtility::GetPowerupsCount(news.reward)}, {"balance_coins", player->Coins()}, {"balance_bingo", player->Bingo()}});
}

void QuestManager::SendNews(const QuestNews& news, RoomCoordinates at, int tasksBefore) const
{
    auto& room = RoomAt(at);
    EventParameters place{{"quest_name", QuestName()}, {"name", room.Name}, {"section_index", at.SectionIndex + 1}, {"room_index", at.RoomIndex + 1}};
    for(int i = 0; i < int(room.QuestTaskInfos.size()); ++i) {
        auto& info = room.QuestTaskInfos[std::size_t(i)];
        if(!TasksCounter::IsReady(info)) continue;
        auto task = place;
        task["general_task_index"] = tasksBefore + i + 1;
        task["task_index"] = i + 1;
        task["task_description"] = info.Description;
        task["room_tasks_complete_count"] = news.now.StarsOf(at);
        task["all_tasks_complete_count"] = news.now.AllStars();
        Analytic::SendEvent("quest_task_completed", task);
    }
    if(news.now.IsRoomCompleted(at) && !news.before.IsRoomCompleted(at)) Analytic::SendEvent("quest_room_completed", place);
    if(news.now.IsRoomOpened(at) && !news.before.IsRoomOpened(at)) Analytic::SendEvent("quest_room_unlocked", place);
}

}
