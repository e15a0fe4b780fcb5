#pragma once
#include "model/DailyTasksData.h"
#include "model/ProfileRecord.h"

namespace bingo {

struct RoomData {
    std::string Name;
    std::vector<TaskInfo> QuestTaskInfos;
    bool operator==(const RoomData&) const = default;
};
BOOST_DESCRIBE_STRUCT(RoomData, (), (Name, QuestTaskInfos))

struct QuestProgressData {
    std::string Name; // of the quest
    std::int64_t StartDate = 0;
    std::vector<std::vector<bingo::RoomData>> RoomData; // by section
    bingo::RoomData& At(int section, int room) { return RoomData.at(std::size_t(section)).at(std::size_t(room)); }
    const bingo::RoomData& At(int section, int room) const { return RoomData.at(std::size_t(section)).at(std::size_t(room)); }
    bool operator==(const QuestProgressData&) const = default;
};
BOOST_DESCRIBE_STRUCT(QuestProgressData, (), (Name, StartDate, RoomData))

struct QuestUsageInfo {
    std::int64_t LastUsageDate = 0, LastCompleteDate = 0; // 0: never
    bool QuestOverPopupShown = false, QuestCompletedRewardCollected = false;
    bool operator==(const QuestUsageInfo&) const = default;
};
BOOST_DESCRIBE_STRUCT(QuestUsageInfo, (), (LastUsageDate, LastCompleteDate, QuestOverPopupShown, QuestCompletedRewardCollected))

struct QuestsUsage {
    std::map<std::string, QuestUsageInfo> QuestUsageInfos; // by quest
    bool operator==(const QuestsUsage&) const = default;
};
BOOST_DESCRIBE_STRUCT(QuestsUsage, (), (QuestUsageInfos))

struct QuestDataFields {
    std::optional<QuestProgressData> ActiveQuestProgress; // the quest that runs, or has just ended
    bingo::QuestsUsage QuestsUsage;
    bool operator==(const QuestDataFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(QuestDataFields, (), (ActiveQuestProgress, QuestsUsage))

// The timed quest that the player is in, and what he did in earlier ones.
class QuestData : public ProfileRecord<QuestDataFields> {
public:
    QuestData() = default;
    QuestData(const QuestData&) = default;
    QuestData& operator=(const QuestData& other) { SetValues(other); return *this; }

    // A progress without its quest's name or board is damaged. It is dropped and reported.
    void SetValues(const QuestDataFields& other);
};

// The format of former versions.
struct QuestUsageInfoOld {
    std::string QuestName;
    std::int64_t LastUsageDate = 0, LastCompleteDate = 0;
};
BOOST_DESCRIBE_STRUCT(QuestUsageInfoOld, (), (QuestName, LastUsageDate, LastCompleteDate))

struct QuestsUsageOld {
    std::vector<QuestUsageInfoOld> QuestUsageInfos;
};
BOOST_DESCRIBE_STRUCT(QuestsUsageOld, (), (QuestUsageInfos))

QuestsUsage ConvertToNewFormat(const QuestsUsageOld& old);

}
