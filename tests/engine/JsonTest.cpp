#include "engine/Json.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

enum class Colour { Red, Green = 5 };
BOOST_DESCRIBE_ENUM(Colour, Red, Green)
enum class Rank { Low, High };
BOOST_DESCRIBE_ENUM(Rank, Low, High)

}
template<> constexpr bool engine::JsonByName<Rank> = true;
namespace {

struct Named { std::string Name = "none"; };
BOOST_DESCRIBE_STRUCT(Named, (), (Name))

struct Room : Named {
    std::int64_t coins = 7;
    float pace = 0.1f;
    std::optional<int> lock;
    std::vector<Named> guests;
    std::map<Colour, int> lamps;
    std::map<int, std::string> levels;
    Rank rank = Rank::Low;
    Colour colour = Colour::Green;
};
BOOST_DESCRIBE_STRUCT(Room, (Named), (coins, pace, lock, guests, lamps, levels, rank, colour))

TEST(Json, ARecordSurvivesTheRoundTrip)
{
    Room room;
    room.Name = "pond \"1\"";
    room.coins = std::numeric_limits<std::int64_t>::max();
    room.guests = {{"owl"}, {}};
    room.lamps[Colour::Green] = 3;
    room.levels = {{10, "b"}, {2, "a"}};
    auto text = ToJson(room);
    EXPECT_EQ(text, R"({"Name":"pond \"1\"","coins":9223372036854775807,"pace":0.1,"guests":[{"Name":"owl"},{"Name":"none"}],)"
        R"("lamps":{"Green":3},"levels":{"2":"a","10":"b"},"rank":"Low","colour":5})");
    EXPECT_EQ(ToJson(FromJson<Room>(text)), text);
}

TEST(Json, ReadingIsPatientWithWhatComesFromOutside)
{
    auto room = FromJson<Room>(R"({"name": "x", "COINS": "12", "new": [1], "guests": null, "rank": 1, "colour": "red", "lock": 4.0})");
    EXPECT_EQ(room.Name, "x");
    EXPECT_EQ(room.coins, 12);
    EXPECT_EQ(room.rank, Rank::High);
    EXPECT_EQ(room.colour, Colour::Red);
    EXPECT_EQ(room.lock, 4);
}

TEST(Json, AFailureSaysWhere)
{
    auto message = [](auto read) -> std::string {
        try { read(); }
        catch(const std::exception& failure) { return failure.what(); }
        return "none";
    };
    EXPECT_EQ(message([] { FromJson<Room>(R"({"guests": [{}, {"Name": {}}, 5]})"); }), "guests: [2] is no object");
    EXPECT_EQ(message([] { FromJson<Room>(R"({"lock": 99999999999})"); }), "lock: 99999999999 is out of range");
    EXPECT_EQ(message([] { ParseJson("{\n\"a\": }"); }).substr(0, 7), "line 2:");
}

TEST(Json, DocumentsKeepTheirOrderAndKinds)
{
    auto text = R"({"b":1,"a":2.0,"c":[true,null,"x"],"d":1.5e-07})";
    EXPECT_EQ(WriteJson(ParseJson(text)), text);
}

}
