/*
 * Checks that described structs survive the trip through ToMessagePack and FromMessagePack, that
 * shorter and longer records still load, and that cut or mistyped bytes throw. Cache is OldCache
 * with one more field at its end, so the bytes of each can be read as the other.
 */
#include "engine/MessagePack.h"
#include <gtest/gtest.h>

using namespace engine;

namespace {

struct File {
    std::optional<std::string> name;
    bool isRequired = false;
    float size = 0;
    bool operator==(const File&) const = default;
};
BOOST_DESCRIBE_STRUCT(File, (), (name, isRequired, size))

struct Cache {
    std::map<std::string, File> files;
    std::vector<std::string> order;
    std::int64_t number = 7;
    bool operator==(const Cache&) const = default;
};
BOOST_DESCRIBE_STRUCT(Cache, (), (files, order, number))

struct OldCache {
    std::map<std::string, File> files;
    std::vector<std::string> order;
};
BOOST_DESCRIBE_STRUCT(OldCache, (), (files, order))

std::string Bytes(std::initializer_list<int> all)
{
    std::string bytes;
    for(int one : all) bytes += char(one);
    return bytes;
}

TEST(MessagePack, ARecordIsAnArrayInTheShortestForm)
{
    OldCache cache{{{"a", {"a", false, 1.5f}}}, {"a"}};
    // No field name is in the bytes, so the order in BOOST_DESCRIBE_STRUCT is the format: moving a
    // field would change what stored bytes mean.
    EXPECT_EQ(ToMessagePack(cache), Bytes({0x92, 0x81, 0xA1, 0x61, 0x93, 0xA1, 0x61, 0xC2, 0xCA, 0x3F, 0xC0, 0, 0, 0x91, 0xA1, 0x61}));
}

TEST(MessagePack, ShorterAndLongerRecordsAreRead)
{
    Cache cache{{{"a", {"a", true, 1.5f}}, {"b", {}}}, {"b", std::string(300, 'x')}, std::numeric_limits<std::int64_t>::min()};
    EXPECT_EQ(FromMessagePack<Cache>(ToMessagePack(cache)), cache);
    EXPECT_EQ(FromMessagePack<OldCache>(ToMessagePack(cache))->order, cache.order);
    // The two stored fields leave number at its default.
    EXPECT_EQ(FromMessagePack<Cache>(ToMessagePack(OldCache{cache.files, {}}))->number, 7);
    // Nil leaves a field at its default, while a nil in place of the whole record gives an empty
    // result and no exception.
    EXPECT_EQ(FromMessagePack<Cache>(Bytes({0x93, 0xC0, 0xC0, 0x05})), (Cache{{}, {}, 5}));
    EXPECT_FALSE(FromMessagePack<Cache>(Bytes({0xC0})));
}

TEST(MessagePack, WhatIsNoRecordIsAFailure)
{
    auto whole = ToMessagePack(Cache{{{"a", {"a", true, 1.5f}}}, {"a"}, 1});
    // Every proper prefix must throw, the empty one included.
    for(std::size_t length = 0; length < whole.size(); ++length) EXPECT_ANY_THROW(FromMessagePack<Cache>(whole.substr(0, length))) << length;
    for(auto wrong : {Bytes({0x05}), Bytes({0x91, 0x05}), Bytes({0x93, 0x80, 0x91, 0x05, 0x01}), Bytes({0x93, 0x80, 0x90, 0xA1, 0x61}),
        Bytes({0x92, 0xDF, 0x61, 0, 0, 0, 0xA0, 0x93, 0xDB, 0x7F, 0xFF, 0xFF, 0}), // counts and lengths beyond the end
        Bytes({0x92, 0xDF, 0x80, 0, 0, 0, 0x80}), Bytes({0x92, 0x80, 0xDD, 0xFF, 0xFF, 0xFF, 0xFF, 0xDD, 0, 0, 0, 1})})
        EXPECT_ANY_THROW(FromMessagePack<Cache>(wrong));
}

}
