#pragma once
#include "model/QuestData.h"
#include "progression/QuestsConfig.h"

namespace bingo {

// Decides whether a new quest may begin and which one, and creates its rooms and tasks.
class QuestGenerator {
public:
    static std::optional<QuestProgressData> GenerateQuest(const QuestsConfig& config, const QuestsUsage& usage);
    // None: it is too early for any quest.
    static const QuestTasksConfig* SelectConfig(const QuestsConfig& config, const QuestsUsage& usage);
    static QuestProgressData GenerateQuestFromConfig(const QuestTasksConfig& config, std::int64_t time);

    // Updates progress that an older version has stored. True: something has changed.
    static bool Mend(QuestProgressData& progress, const QuestTasksConfig& config, const GameFlow& flow);
};

}
