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

// What the player has reached since he last saw the map. He has the reward already.
struct QuestNews {
    QuestBoard before, now;
    RewardDictionary reward; // of a section, or of the whole quest
};

// The quest: a map that is open for some days, with rooms and their tasks. The tasks count only while the player is in a
// room that he has entered from the map. All other state follows from the player's quest data and the clock.
class QuestManager : public Singleton<QuestManager> {
public:
    Event<> QuestStateChanged; // there is another quest, or its time is over

    void Initialize(Ref<GameFlow> gameFlow, Ref<BingoConfig> config);
    void SetConfig(Ref<BingoConfig> config);

    // ---- The quest
    bool HasActiveQuest() const { return HasQuestData() && !IsOver(); }
    // The time has run out, and the player doesn't know yet.
    bool HasCompletedQuestForPopup() const { return GetSelectedQuestConfig() && IsOver(); }
    std::string QuestName() const { return HasQuestData() ? Progress()->Name : ""; }
    // None: there is no quest.
    const QuestTasksConfig* GetSelectedQuestConfig() const { return config.GetConfigByName(QuestName()); }
    DateTime FinishDate() const; // UTC; the zero date without a quest
    QuestBoard Board() const;    // with all earned stars
    const std::vector<TaskInfo>& GetRoomTasks(RoomCoordinates room) const { return RoomAt(room).QuestTaskInfos; }
    Ref<Game> GetRoom(RoomCoordinates room) const; // none: it is no longer in the catalogue
    RewardDictionary SectionReward() const;
    RewardDictionary QuestCompleteReward() const;
    std::string GetRoomDescription(RoomCoordinates room) const; // how it opens
    std::string GetBoxDescription(int section) const;           // how a section's chest opens; empty for an open one

    // ---- The map
    Scene GetCurrentQuestLobby() const;
    std::vector<AssetBundleObject> CollectQuestBundles() const; // the packs that the map needs
    void LoadQuestLobby(); // without a quest, the lobby that he came from
    void QuestLobbyLoaded() const;
    QuestNews ProcessTaskCompletion(); // gives the reward, and marks the new stars as seen
    void PlayRoom(RoomCoordinates room, bool showPopup = true) { Play(room, showPopup).Forget(); }
    RoomCoordinates GetSelectedRoomCoordinates() const { return selected; } // the room that the player chose last
    Task<> ShowQuestOverPopup(); // then the next quest may begin

    // ---- The popup in the lobby that tells of it
    bool CanShowPromo() const;
    void ShowPromo(CancelToken token) { Promote(token).Forget(); } // the lobby's token: the popup closes with the lobby

    // ---- A round
    bool IsPlayingQuestGame() const { return playing.has_value(); }
    const std::vector<TaskInfo>& CurrentRoomTasks() const { return GetRoomTasks(*playing); }
    bool ProcessEndOfRound(); // true: the player goes back to the map

private:
    const std::optional<QuestProgressData>& Progress() const;
    bool HasQuestData() const { return Progress().has_value(); }
    const RoomData& RoomAt(RoomCoordinates room) const { return Progress().value().At(room.SectionIndex, room.RoomIndex); }
    QuestUsageInfo& Usage() const;
    std::int64_t StartDate() const;
    bool IsOver() const;
    bool WasClosed() const; // it has already ended on another device
    float DaysLeft() const;
    Routine WatchTime();

    void Renew();
    void UpdateQuest(); // drops an unknown one, and begins a new one when it is time
    void DropUnknownQuest();
    void Generate();
    void Select(bool isNew);
    bool OpenRooms(); // the quest's own ones; true: they have changed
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
    std::vector<Held<DailyTask>> tasks; // of the current room, in its order; none: can't be won any more
    std::vector<AssetBundleObject> bundles; // the quest's packs that the download manager knows

    BOOST_DESCRIBE_CLASS(QuestManager, (Component), (), (), ())
};

}
