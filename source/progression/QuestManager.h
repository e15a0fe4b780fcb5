#pragma once
#include "core/RewardDictionary.h"
#include "core/Singleton.h"
#include "engine/DateTime.h"
#include "model/PlayerField.h"
#include "progression/DailyTask.h"
#include "progression/QuestBoard.h"
#include "progression/QuestsConfig.h"

namespace bingo {

class BingoConfig;
class Game;
class GameFlow;
class Player;

// What the player has reached since he saw the map last. It is his already.
struct QuestNews {
    QuestBoard before, now;
    RewardDictionary reward; // of a section, or of the whole quest
};

// The quest: for some days a way with stops, each a room with tasks. The tasks count while the player is in the room by way
// of the map. All else that there is to know follows from the player's quest data and the clock.
class QuestManager : public Singleton<QuestManager> {
public:
    Event<> QuestStateChanged; // there is another quest, or its time is over

    void Initialize(Ref<GameFlow> gameFlow, Ref<BingoConfig> config);
    void SetConfig(Ref<BingoConfig> config);

    // ---- The quest
    bool HasActiveQuest() const { return HasQuestData() && !IsOver(); }
    bool HasCompletedQuestForPopup() const { return GetSelectedQuestConfig() && IsOver(); } // its time ran out, and the player is to be told
    std::string QuestName() const { return HasQuestData() ? Progress()->Name : ""; }
    const QuestTasksConfig* GetSelectedQuestConfig() const { return config.GetConfigByName(QuestName()); } // none: there is no quest
    DateTime FinishDate() const; // UTC; never without a quest
    QuestBoard Board() const;    // with all stars that are earned
    const std::vector<TaskInfo>& GetRoomTasks(RoomCoordinates room) const { return RoomAt(room).QuestTaskInfos; }
    Ref<Game> GetRoom(RoomCoordinates room) const; // none: the catalogue has lost it
    RewardDictionary SectionReward() const;
    RewardDictionary QuestCompleteReward() const;
    std::string GetRoomDescription(RoomCoordinates room) const; // how it opens
    std::string GetBoxDescription(int section) const;           // the same of its chest; nothing on an open one

    // ---- The map
    Scene GetCurrentQuestLobby() const;
    std::vector<AssetBundleObject> CollectQuestBundles() const; // for which the player is asked before he goes there
    void LoadQuestLobby(); // without a quest, the lobby that he came from
    void QuestLobbyLoaded() const;
    QuestNews ProcessTaskCompletion(); // pays, and notes that the player has seen his stars
    void PlayRoom(RoomCoordinates room, bool showPopup = true) { Play(room, showPopup).Forget(); }
    RoomCoordinates GetSelectedRoomCoordinates() const { return selected; } // whose door he has opened last
    Task<> ShowQuestOverPopup(); // and makes way for the next quest

    // ---- The popup in the lobby that tells of it
    bool CanShowPromo() const;
    void ShowPromo(CancelToken token) { Promote(token).Forget(); } // of the lobby: it goes with it

    // ---- A round
    bool IsPlayingQuestGame() const { return playing.has_value(); }
    const std::vector<TaskInfo>& CurrentRoomTasks() const { return GetRoomTasks(*playing); }
    bool ProcessEndOfRound(); // true: the player goes back to the map

private:
    const std::optional<QuestProgressData>& Progress() const;
    bool HasQuestData() const { return Progress().has_value(); }
    const RoomData& RoomAt(RoomCoordinates room) const { return Progress().value().At(room.SectionIndex, room.RoomIndex); }
    QuestUsageInfo& Usage() const;
    bool IsOver() const;
    bool WasClosed() const; // he has been told of its end, or paid for it, on another device
    float DaysLeft() const;
    Routine WatchTime();

    void Renew();
    void UpdateQuest(); // to the one that there is, or a new one when it is time
    void DropUnknownQuest();
    void Generate();
    void Select(bool isNew);
    bool OpenRooms(); // that are there for the quest only; true: they are other ones
    void BringPuzzlesBack() const;
    void RegisterBundles(bool hasOtherRooms);
    void EndQuest(bool isCompleted);
    static void UpdatePromoLastShowTime(DateTime date);
    Task<> Promote(CancelToken token);
    std::string InClosedSection(int missing) const;

    Task<> Play(RoomCoordinates room, bool showPopup);
    void OnStartLoading() { if(HasQuestData()) StartTasks(selected); }
    void StartTasks(RoomCoordinates room);
    void StopTasks();
    void OnTaskChanged();
    void OnLevelLoaded();
    void OnPlayerChanged(const PlayerFields& fields, bool isExternal);
    void OnTimeUpdated();
    void SendNews(const QuestNews& news) const;
    void SendNews(const QuestNews& news, RoomCoordinates room, int tasksBefore) const;

    Ref<Player> player;
    Ref<GameFlow> gameFlow;
    QuestsConfig config;
    RoomCoordinates selected{};
    std::optional<RoomCoordinates> playing;
    std::vector<Held<DailyTask>> tasks; // of the room that is played, each in its place; none: it can't be won any more
    std::vector<AssetBundleObject> bundles; // of the quest, as the download manager knows them

    BOOST_DESCRIBE_CLASS(QuestManager, (Component), (), (), ())
};

}
