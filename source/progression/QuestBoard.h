#pragma once
#include "model/QuestData.h"

namespace bingo {

struct RoomCoordinates {
    int SectionIndex = 0, RoomIndex = 0;
    bool operator==(const RoomCoordinates&) const = default;
};

// The progress of a quest. Each task is worth a star. A room is completed with three stars, or with all that can still be
// won there. One star opens the next room of the section. When all its rooms are completed, the next section opens.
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
    int CurrentSectionIndex() const; // the first that isn't completed
    bool IsCompleted() const { return CurrentSectionIndex() == SectionCount(); }
    RoomCoordinates LastOpenedRoom() const;
    int AllStars() const;
    int AllTasks() const;
    int MissingFor(int section) const; // the stars until it opens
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
