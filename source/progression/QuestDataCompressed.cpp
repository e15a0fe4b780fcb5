/*
 * Converts a quest between its full form and a compact one with two numbers per task. Compress
 * copies the numbers out; Expand builds the quest anew from its configuration and lays them over
 * it. Only the position links a number to its task, so the order of sections, rooms and tasks has
 * to match.
 */
#include "progression/QuestDataCompressed.h"
#include "analytics/Analytic.h"
#include "progression/QuestGenerator.h"

namespace bingo {

QuestDataCompressed QuestDataCompressed::Compress(const QuestDataFields& quest)
{
    QuestDataCompressed compressed{{}, quest.QuestsUsage};
    if(!quest.ActiveQuestProgress) return compressed;
    auto& progress = compressed.ActiveQuestProgress.emplace(quest.ActiveQuestProgress->Name, quest.ActiveQuestProgress->StartDate);
    for(auto& section : quest.ActiveQuestProgress->RoomData) {
        auto& rooms = progress.RoomData.emplace_back();
        for(auto& room : section) {
            auto& tasks = rooms.emplace_back();
            // Expand reads these by index, so their order is fixed: a task at 7 whose star was
            // seen becomes {7, 1}.
            for(auto& task : room.QuestTaskInfos) tasks.push_back({task.CurrentValue, int(task.RewardWasCollected)});
        }
    }
    return compressed;
}

QuestDataFields QuestDataCompressed::Expand(const QuestsConfig& config) const
{
    QuestDataFields quest{{}, QuestsUsage};
    if(!ActiveQuestProgress) return quest;
    auto known = config.GetConfigByName(ActiveQuestProgress->Name);
    if(!known) {
        Analytic::ReportError("error_q_invalid_progress",
            ActiveQuestProgress->Name + " progress found, but there is no config for this quest", "QUEST");
        // The usage was copied at the start, so it survives when the progress is dropped.
        return quest;
    }
    auto& progress = quest.ActiveQuestProgress.emplace(QuestGenerator::GenerateQuestFromConfig(*known, ActiveQuestProgress->StartDate));
    for(std::size_t i = 0; i < progress.RoomData.size(); ++i)
        for(std::size_t j = 0; j < progress.RoomData[i].size(); ++j) {
            auto& tasks = progress.RoomData[i][j].QuestTaskInfos;
            for(std::size_t k = 0; k < tasks.size(); ++k) {
                // The loops follow the configuration's sizes, so surplus stored entries are
                // ignored.
                auto& stored = ActiveQuestProgress->RoomData.at(i).at(j).at(k);
                tasks[k].CurrentValue = stored.at(0);
                tasks[k].RewardWasCollected = stored.at(1) != 0;
            }
        }
    return quest;
}

}
