#pragma once
#include "core/RewardDictionary.h"
#include "core/Singleton.h"
#include "engine/DateTime.h"
#include "model/PlayerField.h"
#include "progression/QuestBoard.h"
#include "progression/QuestsConfig.h"
#include "progression/TasksCounter.h"

namespace bingo {

class BingoConfig;
class ExoticGame;
class GameFlow;
class Player;

// What the player has reached since he saw the map last. It is his already.
struct QuestNews {
    QuestBoard before, now;
    RewardDictionary reward; // of a section, or of the whole quest
};

// The quest: for some days a way with stops, each a room with tasks. The tasks count while the player is in the room by way
// of the map. All that there is to know follows from the player's quest data and the clock.
class QuestManager : public Singleton<QuestManager> {
public:
    void Initialize(Ref<GameFlow> gameFlow, Ref<BingoConfig> config);
    void SetConfig(Ref<BingoConfig> config);

    // ---- The quest
    bool HasActiveQuest() const { return HasQuestData() && !IsOver(); }
    bool HasCompletedQuestForPopup() const { return HasQuestData() && IsOver(); } // its time ran out, and the player is to be told
    std::string QuestName() const { return HasQuestData() ? Progress()->Name : ""; }
    DateTime FinishDate() const; // UTC; never without a quest
    QuestBoard Board() const;    // with all stars that are earned
    const std::vector<TaskInfo>& GetRoomTasks(RoomCoordinates room) const { return RoomAt(room).QuestTaskInfos; }
    Ref<ExoticGame> GetRoom(RoomCoordinates room) const; // none: the catalogue has lost it
    RewardDictionary SectionReward() const { return Reward(config.RewardSectionMultiplier, config.RewardSectionBoosters); }
    RewardDictionary QuestCompleteReward() const { return Reward(config.RewardCompleteMultiplier, config.RewardCompleteBoosters); }
    std::string GetRoomDescription(RoomCoordinates room) const; // how it opens
    std::string GetBoxDescription(int section) const;           // the same of its chest

    // ---- The map
    void LoadQuestLobby();
    void QuestLobbyLoaded() const;
    QuestNews ProcessTaskCompletion(); // pays, and notes that the player has seen his stars
    void PlayRoom(RoomCoordinates room, bool showPopup = true) { Play(room, showPopup).Forget(); }
    RoomCoordinates GetSelectedRoomCoordinates() const { return selected; } // whose door he has opened last
    Task<> ShowQuestOverPopup(); // and makes way for the next quest

    // ---- The popup in the lobby that tells of it
    bool CanShowPromo() const;
    void ShowPromo(CancelToken token); // of the lobby: it goes with it

    // ---- A round
    bool IsPlayingQuestGame() const { return playing.has_value(); }
    const std::vector<TaskInfo>& CurrentRoomTasks() const { return GetRoomTasks(*playing); }
    bool ProcessEndOfRound(); // true: the player goes back to the map

private:
    const std::optional<QuestProgressData>& Progress() const;
    bool HasQuestData() const { return Progress().has_value(); }
    const RoomData& RoomAt(RoomCoordinates room) const { return Progress().value().At(room.SectionIndex, room.RoomIndex); }
    bool IsOver() const;
    float DaysLeft() const;
    void Renew(); // the quest that there is, or a new one when it is time
    void Generate();
    void OpenRooms(); // that are there for the quest only
    void EndQuest(bool isCompleted);
    static void UpdatePromoLastShowTime(DateTime date);
    RewardDictionary Reward(int multiplier, int boosters) const;
    std::string InClosedSection(int missing) const;
    Task<> Play(RoomCoordinates room, bool showPopup);
    void OnStartLoading() { playing = selected; }
    void SendNews(const QuestNews& news) const;
    void SendNews(const QuestNews& news, RoomCoordinates room, int tasksBefore) const;

    void Count(const TasksCounter::Amounts& amounts);
    void OnLevelLoaded();
    void OnPlayerChanged(const PlayerFields& fields, bool isExternal);

    Ref<Player> player;
    Ref<GameFlow> gameFlow;
    QuestsConfig config;
    Held<TasksCounter> counter = New<TasksCounter>();
    RoomCoordinates selected{};
    std::optional<RoomCoordinates> playing;

    BOOST_DESCRIBE_CLASS(QuestManager, (Component), (), (), ())
};

}
