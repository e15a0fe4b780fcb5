#pragma once
#include "model/QuestData.h"
#include "progression/QuestsConfig.h"

namespace bingo {

// Decides whether a new quest may begin, which one it is, and lays out its board.
class QuestGenerator {
public:
    static std::optional<QuestProgressData> GenerateQuest(const QuestsConfig& config, const QuestsUsage& usage);
    static const QuestTasksConfig* SelectConfig(const QuestsConfig& config, const QuestsUsage& usage); // none: it is too early for any
    static QuestProgressData GenerateQuestFromConfig(const QuestTasksConfig& config, std::int64_t time);

    // Brings a board that was stored by a former version to what is known today; true: something has changed.
    static bool Mend(QuestProgressData& progress, const QuestTasksConfig& config, const GameFlow& flow);
};

}
