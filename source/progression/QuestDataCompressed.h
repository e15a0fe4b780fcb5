#pragma once
#include "model/QuestData.h"

namespace bingo {

struct QuestsConfig;

struct QuestProgressDataCompressed {
    std::string Name;
    std::int64_t StartDate = 0;
    std::vector<std::vector<std::vector<std::vector<int>>>> RoomData; // by section, room and task: how far it is, and 1 when its star was seen
};
BOOST_DESCRIBE_STRUCT(QuestProgressDataCompressed, (), (Name, StartDate, RoomData))

// The quest as a server keeps it. All that the quest's configuration says of the tasks is taken from there again.
struct QuestDataCompressed {
    std::optional<QuestProgressDataCompressed> ActiveQuestProgress;
    bingo::QuestsUsage QuestsUsage;

    static QuestDataCompressed Compress(const QuestDataFields& quest);
    QuestDataFields Expand(const QuestsConfig& config) const; // a board that is too small fails; a quest that isn't known is dropped, with a report
};
BOOST_DESCRIBE_STRUCT(QuestDataCompressed, (), (ActiveQuestProgress, QuestsUsage))

}
