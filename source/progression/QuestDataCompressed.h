#pragma once
#include "model/QuestData.h"

namespace bingo {

struct QuestsConfig;

struct QuestProgressDataCompressed {
    std::string Name;
    std::int64_t StartDate = 0;
    // By section, room and task: its value, and 1 if the player has seen its star.
    std::vector<std::vector<std::vector<std::vector<int>>>> RoomData;
};
BOOST_DESCRIBE_STRUCT(QuestProgressDataCompressed, (), (Name, StartDate, RoomData))

// The quest as the server stores it, without what the quest's configuration says anyway.
struct QuestDataCompressed {
    std::optional<QuestProgressDataCompressed> ActiveQuestProgress;
    bingo::QuestsUsage QuestsUsage;

    static QuestDataCompressed Compress(const QuestDataFields& quest);
    // Throws if RoomData is too small. An unknown quest is reported and dropped.
    QuestDataFields Expand(const QuestsConfig& config) const;
};
BOOST_DESCRIBE_STRUCT(QuestDataCompressed, (), (ActiveQuestProgress, QuestsUsage))

}
