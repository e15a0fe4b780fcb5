/*
 * Reduces a quest's progress to two numbers per room, the stars and the tasks that count, and
 * derives from them what is completed and open. The constructor does the counting and the other
 * methods only read its result, so a board is a snapshot that later progress doesn't change.
 */
#include "progression/QuestBoard.h"

namespace bingo {

QuestBoard::QuestBoard(const QuestProgressData& progress, Stars which, Test canBeWon)
{
    for(auto& section : progress.RoomData) {
        auto& rooms = sections.emplace_back();
        for(auto& room : section) {
            auto hasStar = [which](const TaskInfo& task) {
                // Boards made with Earned and with Seen from the same progress differ by the stars
                // that are new to the player.
                return task.IsReached() && (which == Stars::Earned || task.RewardWasCollected);
            };
            // A reached task counts even if canBeWon rejects it, so a room can't have more stars
            // than tasks.
            auto counts = [canBeWon](const TaskInfo& task) { return task.IsReached() || canBeWon(task); };
            rooms.push_back({int(std::ranges::count_if(room.QuestTaskInfos, hasStar)), int(std::ranges::count_if(room.QuestTaskInfos, counts))});
        }
    }
}

int QuestBoard::CurrentSectionIndex() const
{
    auto isOpen = [](auto& rooms) { return !std::ranges::all_of(rooms, &Room::IsCompleted); };
    return int(std::ranges::find_if(sections, isOpen) - sections.begin());
}

bool QuestBoard::IsRoomOpened(RoomCoordinates room) const
{
    int current = CurrentSectionIndex();
    if(room.SectionIndex != current) return room.SectionIndex < current;
    // A room without tasks is completed with no star, so the second test is needed for the way to
    // go on.
    return room.RoomIndex == 0 || StarsOf({room.SectionIndex, room.RoomIndex - 1}) > 0 || IsRoomCompleted({room.SectionIndex, room.RoomIndex - 1});
}

RoomCoordinates QuestBoard::LastOpenedRoom() const
{
    // In a completed quest the current index lies past the end, and min leads back to the last
    // section. At least one section is needed, or RoomCount throws.
    RoomCoordinates last{std::min(CurrentSectionIndex(), SectionCount() - 1), 0};
    while(last.RoomIndex + 1 < RoomCount(last.SectionIndex) && IsRoomOpened({last.SectionIndex, last.RoomIndex + 1})) ++last.RoomIndex;
    return last;
}

int QuestBoard::AllStars() const
{
    int count = 0;
    for(auto& section : sections) for(auto& room : section) count += room.stars;
    return count;
}

int QuestBoard::AllTasks() const
{
    int count = 0;
    for(auto& section : sections) for(auto& room : section) count += room.tasks;
    return count;
}

int QuestBoard::MissingFor(int section) const
{
    int count = 0;
    // Surplus stars don't help another room: with 5 tasks, 4 stars in one room and 1 in the next
    // still leave 2 missing.
    for(int i = 0; i < section; ++i) for(auto& room : sections[std::size_t(i)]) count += room.Missing();
    return count;
}

}
