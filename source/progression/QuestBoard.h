#pragma once
#include "model/QuestData.h"

namespace bingo {

struct RoomCoordinates {
    int SectionIndex = 0, RoomIndex = 0;
    bool operator==(const RoomCoordinates&) const = default;
};

// How far a quest has come. A task is worth a star; three finish a room, and so does the last one that can still be won there. A
// section is done with all of its rooms, and opens the next one; within it, a star opens the next room.
class QuestBoard {
public:
    enum class Stars { Earned, Seen }; // the player sees a new star when he comes to the map

    QuestBoard() = default;
    using Test = bool (*)(const TaskInfo&);
    QuestBoard(const QuestProgressData& progress, Stars which, Test canBeWon = [](auto&) { return true; });

    int SectionCount() const { return int(sections.size()); }
    int RoomCount(int section) const { return int(sections.at(std::size_t(section)).size()); }
    int StarsOf(RoomCoordinates room) const { return At(room).stars; }
    int TasksOf(RoomCoordinates room) const { return At(room).tasks; }
    bool IsRoomCompleted(RoomCoordinates room) const { return At(room).IsCompleted(); }
    bool IsRoomOpened(RoomCoordinates room) const;
    int CurrentSectionIndex() const; // finished ones from the first on
    bool IsCompleted() const { return CurrentSectionIndex() == SectionCount(); }
    RoomCoordinates LastOpenedRoom() const;
    int AllStars() const;
    int AllTasks() const;
    int MissingFor(int section) const; // stars until it is open
    bool operator==(const QuestBoard&) const = default;

private:
    struct Room {
        int stars = 0, tasks = 0;
        int Missing() const { return std::max(std::min(tasks, 3) - stars, 0); }
        bool IsCompleted() const { return Missing() == 0; }
        bool operator==(const Room&) const = default;
    };
    const Room& At(RoomCoordinates room) const { return sections.at(std::size_t(room.SectionIndex)).at(std::size_t(room.RoomIndex)); }

    std::vector<std::vector<Room>> sections;
};

}
