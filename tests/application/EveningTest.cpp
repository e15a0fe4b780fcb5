#include "tests/support/Evening.h"
#include "tests/support/Stage.h"

namespace bingo {

// A player who taps whatever appears gets from round to round without getting stuck, and without an error.
TEST_F(Stage, AnEveningLeadsFromRoomToRoom)
{
    auto evening = New<Evening>(Habits{.name = "anybody", .cards = 2, .rounds = 6})->Play(1);
    EXPECT_EQ(evening.rounds, 6);
    EXPECT_LT(evening.withoutBingo, 6);
    EXPECT_GT(evening.rooms, 1);
    EXPECT_GT(evening.stickers, 0);
}

}
