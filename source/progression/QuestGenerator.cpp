#include "progression/QuestGenerator.h"
#include "core/MathUtility.h"
#include "core/TimeManager.h"

namespace bingo {

std::optional<QuestProgressData> QuestGenerator::GenerateQuest(const QuestsConfig& config, const QuestsUsage& usage)
{
    std::int64_t lastEnd = 0, now = TimeManager::UnixTime();
    for(auto& [name, quest] : usage.QuestUsageInfos) lastEnd = std::max(lastEnd, quest.LastCompleteDate);
    if(double(now - lastEnd) < TimeSpan::Days(config.QuestGenerationDelay).TotalSeconds()) return {};
    auto chosen = SelectConfig(config, usage);
    if(!chosen) return {};

    QuestProgressData quest{.Name = chosen->Name, .StartDate = now, .RoomData = {}};
    for(auto& section : chosen->QuestRooms) {
        auto& rooms = quest.RoomData.emplace_back();
        for(auto& room : section) {
            auto& tasks = rooms.emplace_back(RoomData{room.RoomName, {}}).QuestTaskInfos;
            for(auto& task : room.QuestTaskTemplates)
                tasks.push_back({.Name = task.Name, .Scene = room.RoomName, .NeededValue = task.NeededValue, .Description = task.Description});
        }
    }
    return quest;
}

const QuestTasksConfig* QuestGenerator::SelectConfig(const QuestsConfig& config, const QuestsUsage& usage)
{
    auto time = TimeManager::Instance();
    std::vector<const QuestTasksConfig*> events, standard;
    for(auto& quest : config.Quests) {
        if(quest.QuestRooms.empty()) continue;
        auto used = usage.QuestUsageInfos.find(quest.Name);
        auto days = float(time->GetLocalDaysCount(used == usage.QuestUsageInfos.end() ? 0 : used->second.LastUsageDate));
        if(days < config.SameQuestGenerationDelay) continue;
        if(quest.IsStandard) {
            if(days >= config.StandardQuestsDelay) standard.push_back(&quest);
        } else if(!quest.TimePeriods || std::ranges::any_of(*quest.TimePeriods, [&](auto& period) { return period.Contains(time->GetTimeMD()); }))
            events.push_back(&quest);
    }
    auto& candidates = events.empty() ? standard : events;
    return candidates.empty() ? nullptr : MathUtility::SelectRandomValue(candidates);
}

}
