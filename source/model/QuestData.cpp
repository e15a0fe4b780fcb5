/*
 * Guards the quest record: progress with an empty name or empty room data is reported and dropped,
 * while the usage is kept.
 */
#include "model/QuestData.h"
#include "analytics/Analytic.h"

namespace bingo {

void QuestData::SetValues(const QuestDataFields& other)
{
    auto& progress = other.ActiveQuestProgress;
    if(!progress || (!progress->Name.empty() && !progress->RoomData.empty())) return ProfileRecord::SetValues(other);

    Analytic::ReportError("error_q_invalid_progress", "Invalid questProgressData. Data isn't null but one of the field inside is null", "QUEST");
    ProfileRecord::SetValues({{}, other.QuestsUsage});
}

QuestsUsage ConvertToNewFormat(const QuestsUsageOld& old)
{
    QuestsUsage usage;
    // Entries are stored by quest name, so a later duplicate replaces an earlier one.
    for(auto& info : old.QuestUsageInfos) usage.QuestUsageInfos[info.QuestName] = {info.LastUsageDate, info.LastCompleteDate};
    return usage;
}

}
