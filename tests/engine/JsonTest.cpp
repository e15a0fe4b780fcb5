#include "engine/Json.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

enum class Lamp { Red, Green = 5 };
BOOST_DESCRIBE_ENUM(Lamp, Red, Green)
enum class Rank { Low, High };
BOOST_DESCRIBE_ENUM(Rank, Low, High)

}
template<> constexpr bool engine::JsonByName<Rank> = true;
namespace {

struct Named { std::string Name = "none"; };
BOOST_DESCRIBE_STRUCT(Named, (), (Name))

struct Room : Named {
    std::int64_t coins = 7;
    std::uint64_t serial = 0;
    float pace = 0.1f;
    double price = 2;
    std::optional<int> lock;
    std::vector<Named> guests;
    std::map<Lamp, int> lamps;
    std::map<int, std::string> levels;
    OrderedMap<std::string, Rank> ranks;
    std::array<int, 2> size{4, 5};
    Rank rank = Rank::Low;
    Lamp lamp = Lamp::Green;
    Value context;
    bool IsFull() const { return guests.size() > 1; }
};
BOOST_DESCRIBE_STRUCT(Room, (Named), (coins, serial, pace, price, lock, guests, lamps, levels, ranks, size, rank, lamp, context, IsFull))

std::string Failure(const std::function<void()>& read)
{
    try { read(); }
    catch(const std::exception& failure) { return failure.what(); }
    return "none";
}

TEST(Json, ARecordSurvivesTheRoundTrip)
{
    Room room;
    room.Name = "pond \"1\"";
    room.coins = std::numeric_limits<std::int64_t>::min();
    room.serial = std::numeric_limits<std::uint64_t>::max();
    room.guests = {{"owl"}, {}};
    room.lamps[Lamp::Green] = 3;
    room.levels = {{10, "b"}, {2, "a"}};
    room.ranks["z"] = Rank::High;
    room.ranks["a"] = Rank::Low;
    room.context = {{"Coins", 5}, {"Rate", 1.0}, {"List", {true, nullptr}}};
    auto text = ToJson(room);
    EXPECT_EQ(text, R"({"Name":"pond \"1\"","coins":-9223372036854775808,"serial":18446744073709551615,"pace":0.1,"price":2.0,)"
        R"("guests":[{"Name":"owl"},{"Name":"none"}],"lamps":{"Green":3},"levels":{"2":"a","10":"b"},"ranks":{"z":"High","a":"Low"},)"
        R"("size":[4,5],"rank":"Low","lamp":5,"context":{"Coins":5,"Rate":1.0,"List":[true,null]},"IsFull":true})");
    EXPECT_EQ(ToJson(FromJson<Room>(text)), text);
    EXPECT_EQ(ToJson(Named{"x"}, true), "{\n  \"Name\": \"x\"\n}");
}

TEST(Json, ReadingIsPatientWithWhatComesFromOutside)
{
    auto room = FromJson<Room>(R"({"name": "x", "COINS": "12", "new": [1], "guests": null, "rank": 1, "lamp": "red", "lock": 4.0,
        "levels": {"7": "seven", "8": null}, "size": [1], "IsFull": true})");
    EXPECT_EQ(room.Name, "x");
    EXPECT_EQ(room.coins, 12);
    EXPECT_EQ(room.rank, Rank::High);
    EXPECT_EQ(room.lamp, Lamp::Red);
    EXPECT_EQ(room.lock, 4);
    EXPECT_EQ(room.levels, (std::map<int, std::string>{{7, "seven"}}));
    EXPECT_EQ(room.size, (std::array{1, 5}));
    EXPECT_FALSE(room.IsFull());
}

TEST(Json, AFailureSaysWhere)
{
    std::pair<const char*, const char*> cases[] = {
        {R"({"guests": [{}, {"Name": "a"}, 5]})", "guests[2]: is no object"},
        {R"({"lock": 99999999999})", "lock: 99999999999 is out of range"},
        {R"({"serial": -1})", "serial: -1 is out of range"},
        {R"({"ranks": {"a": "Middle"}})", "ranks.a: \"Middle\" is no number"},
        {R"({"levels": {"first": "a"}})", "levels.first: \"first\" is no number"},
        {R"({"guests": 5})", "guests: is no list"},
        {R"([])", "is no object"},
    };
    for(auto& [text, message] : cases) EXPECT_EQ(Failure([text = text] { FromJson<Room>(text); }), message);
    EXPECT_EQ(Failure([] { ParseJson("{\n\"a\": }"); }).substr(0, 7), "line 2:");
    EXPECT_NE(Failure([] { ParseJson(std::string(100'000, '[')); }), "none"); // nested too deeply
}

TEST(Json, DocumentsKeepTheirOrderAndKinds)
{
    auto text = R"({"b":1,"a":2.0,"c":[true,null,"x"],"d":1.5e-07})";
    EXPECT_EQ(WriteJson(ParseJson(text)), text);
}

}
