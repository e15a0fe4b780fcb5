/*
 * Checks how the cache makes room on a small disk budget, which files it keeps over a restart, and
 * how it stores its list. The fixture starts a cache with a limit of five megabytes on the stage's
 * folder; tests write files of whole megabytes and read back which names are left. Some change the
 * folder behind the cache's back and start it again.
 */
#include "content/Cache.h"
#include "tests/support/Stage.h"

namespace bingo {

class DiskCache : public Stage {
protected:
    DiskCache() { Start({5, 0, 0, 0}); }

    // The folder isn't emptied, so a second Start finds what the first one left, as after a
    // restart.
    void Start(CacheSettings settings)
    {
        cache = world.Create("cache")->Add<Cache>();
        cache->Initialize({"shipped.pack"}, settings, {}).Forget();
        Frames(3);
    }
    bool Write(const std::string& name, bool required = false, int megabytes = 1)
    {
        auto written = cache->WriteAsync(name, std::string(std::size_t(megabytes) << 20, 'x'), required);
        Frames(3);
        return written.Result();
    }
    std::string Cached() const
    {
        std::string names;
        for(auto name : {"a", "b", "c", "d", "e"}) if(cache->Exists(name)) names += name;
        return names;
    }

    Ref<Cache> cache;
};

TEST_F(DiskCache, WhatIsUnusedForLongestMakesRoom)
{
    for(auto name : {"a", "b", "c"}) EXPECT_TRUE(Write(name, name == std::string("a")));
    cache->LoadFromFile("b", 0).Forget();
    // Three megabytes are held and three come, one more than fits, so one file has to go. The
    // failed load of b still counted as a use, which leaves c as the oldest.
    EXPECT_TRUE(Write("d", false, 3));
    EXPECT_EQ(Cached(), "abd") << "a is required, and b was needed just now";
    EXPECT_FALSE(Files::Exists(folder / "data/c"));
    EXPECT_EQ(cache->OccupiedSize(), 5);
    TakeComplaints(); // b isn't a valid pack

    // Beside the required a there are four megabytes at most. The attempt fails, but b and d have
    // already gone for it.
    EXPECT_FALSE(Write("e", false, 5));
    EXPECT_EQ(Cached(), "a") << "there is no room beside what must stay";
    EXPECT_TRUE(cache->IsCacheBlocked());
    EXPECT_TRUE(Write("e"));
}

TEST_F(DiskCache, AFileThatCannotBeDeletedHoldsNothingUp)
{
    EXPECT_TRUE(Write("a") && Write("b"));
    std::filesystem::remove(folder / "data/a");
    // A folder with something in it can't be removed like a file. So a stays and counts, and b
    // goes in its place: 1 + 4 megabytes fit exactly.
    Files::Write(folder / "data/a/inside", "x");
    EXPECT_TRUE(Write("c", false, 4));
    EXPECT_EQ(Cached(), "ac");
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(DiskCache, FilesThatNoPackNamesAnyMoreGo)
{
    EXPECT_TRUE(Write("a") && Write("b", true) && Write("c"));
    AssetBundleData known;
    cache->UpdateBundlesRequirement({{"b", known}, {"c", known}});
    EXPECT_EQ(Cached(), "bc");
    // A required file has no place in the order of removal. b enters it with the update above,
    // behind c, although it was written first.
    EXPECT_TRUE(Write("d", false, 4));
    EXPECT_EQ(Cached(), "bd") << "b needn't stay any more, but c is older";
}

TEST_F(DiskCache, AKillLosesNoDownloadAndLeavesNoHalves)
{
    EXPECT_TRUE(Write("a"));
    Files::Write(folder / "data/b.part", "half");
    Files::Write(folder / "data/c", "nobody knows it");
    Start({5, 0, 0, 0});
    EXPECT_EQ(Cached(), "a");
    EXPECT_TRUE(Files::Exists(folder / "data/a"));
    EXPECT_FALSE(Files::Exists(folder / "data/b.part") || Files::Exists(folder / "data/c"));
}

TEST_F(DiskCache, NamesLeadNowhereElse)
{
    Files::Write(folder / "precious", "x");
    for(std::string name : {"../precious", "..", "", "a/b", "a\\b"}) {
        EXPECT_THROW(cache->RemoveFile(name), std::runtime_error) << name;
        EXPECT_FALSE(Write(name)) << name;
    }
    EXPECT_TRUE(Files::Exists(folder / "precious"));
    TakeComplaints();
}

// ---- Its list

TEST_F(DiskCache, TheListIsStoredAsItAlwaysWas)
{
    // The length is given because the text contains zero bytes, which would otherwise end it
    // early.
    const std::string stored("\x92\x81\xA1\x61\x93\xA1\x61\xC2\xCA\x3F\xC0\x00\x00\x91\xA1\x61", 16);
    AssetBundlesStatistic::Data data{{{"a", {"a", false, 1.5f}}}, {"a"}};
    EXPECT_EQ(ToMessagePack(data), stored);

    data.FilesDictionary["../precious"] = {"../precious", false, 1};
    data.OrderToRemove.insert(data.OrderToRemove.begin(), "../precious");
    Files::Write(folder / "cache_statistic.dat", ToMessagePack(data));
    Start({5, 0, 0, 0});
    // The sum would be 2.5 with the bad entry. No file a was written here, so Exists goes by the
    // list.
    EXPECT_EQ(cache->OccupiedSize(), 1.5f) << "what leads elsewhere is dropped";
    EXPECT_TRUE(cache->Exists("a"));
    EXPECT_TRUE(cache->IsFileCachedOrLocal("shipped.pack"));
}

TEST_F(DiskCache, AnOlderListIsTakenOver)
{
    // The newer list has to be out of the way for the older one to be read.
    std::filesystem::remove(folder / "cache_statistic.dat");
    Files::Write(folder / "info.data", R"({"FilesDictionary": {"a": {"FileName": "a", "Required": true, "SizeInMegabytes": 2.5}}, "OrderToRemove": []})");
    Start({5, 0, 0, 0});
    EXPECT_EQ(cache->OccupiedSize(), 2.5f);
    EXPECT_TRUE(Files::Exists(folder / "cache_statistic.dat"));
    EXPECT_FALSE(Files::Exists(folder / "info.data"));
}

}
