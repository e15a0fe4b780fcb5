/*
 * Begins quests and repairs stored ones. GenerateQuest checks the pause since the last quest, lets
 * SelectConfig draw a configuration and has GenerateQuestFromConfig turn it into rooms and tasks.
 * Mend instead changes existing progress in place, matching it with the configuration by position.
 * The usage data is only read here.
 */
#include "progression/QuestGenerator.h"
#include "core/MathUtility.h"
#include "core/TimeManager.h"
#include "progression/TasksCounter.h"

namespace bingo {

std::optional<QuestProgressData> QuestGenerator::GenerateQuest(const QuestsConfig& config, const QuestsUsage& usage)
{
    std::int64_t lastEnd = 0, now = TimeManager::UnixTime();
    // The latest completion of any quest counts. Without one, lastEnd stays 0, the start of Unix
    // time, so a delay of some days has long passed.
    for(auto& [name, quest] : usage.QuestUsageInfos) lastEnd = std::max(lastEnd, TimeManager::Instance()->Past(quest.LastCompleteDate));
    if(double(now - lastEnd) < TimeSpan::Days(config.QuestGenerationDelay).TotalSeconds()) return {};
    auto chosen = SelectConfig(config, usage);
    if(!chosen) return {};

    return GenerateQuestFromConfig(*chosen, now);
}

// The time becomes the start date: now for a new quest, the stored date when
// QuestDataCompressed::Expand rebuilds one.
QuestProgressData QuestGenerator::GenerateQuestFromConfig(const QuestTasksConfig& config, std::int64_t time)
{
    QuestProgressData quest{.Name = config.Name, .StartDate = time, .RoomData = {}};
    for(auto& section : config.QuestRooms) {
        auto& rooms = quest.RoomData.emplace_back();
        for(auto& room : section) {
            auto& tasks = rooms.emplace_back(RoomData{room.RoomName, {}}).QuestTaskInfos;
            for(auto& task : room.QuestTaskTemplates)
                tasks.push_back({.Name = task.Name, .Scene = room.Scene, .NeededValue = task.NeededValue, .Description = task.Description});
        }
    }
    return quest;
}

// Older versions stored rooms by their names, and had kinds of tasks that no longer exist. Such a task is replaced by the
// one that the configuration has in its place. A star that the player has won for it stays.
bool QuestGenerator::Mend(QuestProgressData& progress, const QuestTasksConfig& config, const GameFlow& flow)
{
    auto former = progress;
    // Sections and rooms beyond the configuration stay untouched.
    for(std::size_t i = 0; i < std::min(progress.RoomData.size(), config.QuestRooms.size()); ++i)
        for(std::size_t j = 0; j < std::min(progress.RoomData[i].size(), config.QuestRooms[i].size()); ++j) {
            auto& tasks = progress.RoomData[i][j].QuestTaskInfos;
            auto& templates = config.QuestRooms[i][j].QuestTaskTemplates;
            for(std::size_t k = 0; k < tasks.size(); ++k) {
                auto& task = tasks[k];
                // A scene that no game has may be a room's name; if that isn't found either, it
                // stays as it is.
                if(!flow.GetGameByScene(task.Scene))
                    if(auto room = flow.GetGameByName(task.Scene)) task.Scene = room->Scene.Name;
                if(TasksCounter::IsKnown(task.Name) || k >= templates.size()) continue;
                // Asked before the task is overwritten. With a new need of 5, a reached task then
                // stands at 5, and an unreached one starts again at 0.
                bool isReached = task.IsReached();
                task.Name = templates[k].Name;
                task.Description = templates[k].Description;
                task.NeededValue = templates[k].NeededValue;
                task.CurrentValue = isReached ? task.NeededValue : 0;
            }
        }
    return progress != former;
}

const QuestTasksConfig* QuestGenerator::SelectConfig(const QuestsConfig& config, const QuestsUsage& usage)
{
    auto time = TimeManager::Instance();
    std::vector<const QuestTasksConfig*> events, standard;
    for(auto& quest : config.Quests) {
        if(quest.QuestRooms.empty()) continue;
        auto used = usage.QuestUsageInfos.find(quest.Name);
        // A quest that was never used is measured from time 0.
        auto days = float(time->GetLocalDaysCount(used == usage.QuestUsageInfos.end() ? 0 : time->Past(used->second.LastUsageDate)));
        if(days < config.SameQuestGenerationDelay) continue;
        if(quest.IsStandard) {
            // Standard quests must pass both delays: with 30 and 60 days, one used 40 days ago
            // still waits, while an event could return.
            if(days >= config.StandardQuestsDelay) standard.push_back(&quest);
        } else if(!quest.TimePeriods || std::ranges::any_of(*quest.TimePeriods, [&](auto& period) { return period.Contains(time->GetTimeMD()); }))
            events.push_back(&quest);
    }
    // A standard quest is drawn only if no event qualifies.
    auto& candidates = events.empty() ? standard : events;
    return candidates.empty() ? nullptr : MathUtility::SelectRandomValue(candidates);
}

}
