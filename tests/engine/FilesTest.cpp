#include "engine/Codecs.h"
#include "engine/Platform.h"
#include "engine/Resources.h"
#include "engine/Zip.h"
#include "tests/support/Stage.h"
#include <boost/algorithm/string/replace.hpp>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>

using namespace engine;

namespace {

struct FilesTest : Stage {
    void Restart() // simulates the next start of the game
    {
        world.Close();
        world.Open();
        clocks.Step(Start);
        preferences.Reload();
    }
    const Files::Path file = folder / "deep" / "down.txt";
};

TEST_F(FilesTest, AreReplacedWholeOrNotAtAll)
{
    Files::WriteAtomically(file, "old");
    Files::WriteAtomically(file, "new");
    EXPECT_EQ(Files::Read(file), "new");
    struct stat about{};
    stat(file.c_str(), &about);
    EXPECT_EQ(about.st_mode & 0777, 0600u) << "its owner's alone";

    std::filesystem::create_directory(folder / "taken");
    std::filesystem::create_directory(folder / "taken" / "x");
    EXPECT_THROW(Files::WriteAtomically(folder / "taken", "text"), std::runtime_error);
    EXPECT_FALSE(Files::Exists(folder / "taken.tmp"));
    EXPECT_THROW(Files::Read(folder / "none"), std::runtime_error);
    EXPECT_FALSE(Files::TryRead(folder / "none"));
    EXPECT_GT(Files::FreeMegabytes(folder / "none" / "yet"), 0);
}

TEST_F(FilesTest, PreferencesKeepTheirKinds)
{
    preferences.SetFloat("two", 2);
    preferences.SetFloat("nothing", std::nanf(""));
    preferences.SetInt("count", 2);
    preferences.SetString("name", "half a ch\xC3");
    preferences.SetInt("changed", 1);
    preferences.SetString("changed", "text");
    Restart(); // closing the game saves
    EXPECT_EQ(preferences.GetFloat("two"), 2);
    EXPECT_EQ(preferences.GetInt("two", 7), 7);
    EXPECT_EQ(preferences.GetFloat("nothing", 1), 0);
    EXPECT_EQ(preferences.GetInt("count"), 2);
    EXPECT_EQ(preferences.GetString("name"), "half a ch\xC3");
    EXPECT_EQ(preferences.GetInt("changed", 7), 7);
    EXPECT_EQ(preferences.GetString("changed"), "text");

    preferences.DeleteKey("count");
    world.NotifyPause(true); // saves, because the system may end a paused game
    preferences.Reload();
    EXPECT_FALSE(preferences.HasKey("count"));
}

TEST_F(FilesTest, SavesOfAFrameAreOneWrite)
{
    auto stored = folder / "preferences.json";
    for(int i = 0; i < 20; ++i) {
        preferences.SetInt("count", i);
        preferences.Save();
    }
    EXPECT_FALSE(Files::Exists(stored)) << "not while the game plays";
    Frames(1);
    loop.FinishWork();
    auto written = Files::Read(stored);
    EXPECT_NE(written.find("19"), std::string::npos);
    preferences.SetInt("count", 20);
    preferences.Save();
    preferences.Flush();
    Frames(3);
    preferences.Reload();
    EXPECT_EQ(preferences.GetInt("count"), 20) << "an earlier state never comes later";
}

TEST_F(FilesTest, DamageTakesNoMorePreferencesThanItMust)
{
    Preferences::NeverComesBack("orders");
    auto file = folder / "preferences.json";
    preferences.SetInt("level", 6);
    preferences.SetInt("rhymes", 3);
    preferences.SetFloat("speed", 2);
    preferences.SetString("orders", "[1]");
    preferences.SetString("record", "{6}");
    Restart();
    preferences.SetInt("level", 7);
    preferences.SetString("orders", "[1, 2]");
    preferences.SetString("record", "{7}");
    preferences.Flush();
    auto good = Files::Read(file), former = Files::Read(folder / "preferences.json.earlier");

    struct Case { std::string from, to; int level, rhymes; std::string orders, record; };
    for(auto& [from, to, level, rhymes, orders, record] : std::initializer_list<Case>{
        {"", "", 7, 3, "[1, 2]", "{7}"},
        {"\"level\": 7", "\"level\": 99999999999", 6, 3, "[1, 2]", "{7}"}, // no such number
        {"\"level\": 7", "\"level\": -,7", 6, 3, "[1, 2]", "{7}"},        // no JSON any more
        {"\"level\"", "\"lefel\"", 6, 3, "[1, 2]", "{7}"},               // only the checksum shows it
        {"\"orders", "orders", 7, 3, "", "{7}"},                         // the list of delivered orders is kept
        {"\"texts\": {", "", 7, 3, "[1, 2]", "{7}"},
        {"{7}", "{x}", 7, 3, "[1, 2]", "{6}"},                            // only the owner of this text can tell that it is wrong
        {good, "", 6, 3, "[1]", "{6}"},
        {good, std::string(300, '\0'), 6, 3, "[1]", "{6}"}}) {
        std::filesystem::remove_all(folder);
        Files::Write(folder / "preferences.json.earlier", former);
        Files::Write(file, from.empty() ? good : boost::algorithm::replace_first_copy(good, from, to));
        preferences.Reload();
        std::string read;
        preferences.Read("record",
            [&](const std::string& text) { read = std::isdigit(text.at(1)) ? text : throw std::runtime_error("it makes no sense"); });
        EXPECT_EQ(std::tuple(preferences.GetInt("level"), preferences.GetInt("rhymes"), preferences.GetString("orders"), read),
            std::tuple(level, rhymes, orders, record)) << from << " -> " << to;
    }
    EXPECT_EQ(TakeComplaints().size(), 7u);
}

TEST_F(FilesTest, NothingIsLeftOfADeletedProfile)
{
    preferences.SetString("name", "Anna");
    Restart();
    preferences.SetString("name", "Anne");
    preferences.Save();
    Frames(1);
    preferences.DeleteAll();
    loop.FinishWork();
    EXPECT_FALSE(preferences.HasKey("name"));
    Restart();
    EXPECT_FALSE(preferences.HasKey("name"));
}

// The disk is full for one file: its new version's name is a link to a full device.
TEST_F(FilesTest, AFullDiskLosesThePicturesButNoPreferences)
{
    Counter told(preferences.NotSaved);
    auto save = [&] {
        preferences.Save();
        Frames(2);
        return Files::TryRead(folder / "preferences.json").value_or("").find("\"coins\"") != std::string::npos;
    };
    Files::KeepPicture("owl", "drawn");
    std::filesystem::create_symlink("/dev/full", folder / "preferences.json.tmp");
    preferences.SetInt("coins", 700);
    EXPECT_TRUE(save()) << "at the second try, without the pictures";
    Files::KeepPicture("owl", "drawn");
    EXPECT_FALSE(Files::Exists(Files::KeptPicture("owl")));
    EXPECT_EQ(told.count, 0);

    Files::Write(folder / "preferences.json.tmp" / "in the way", "");
    preferences.DeleteKey("coins");
    EXPECT_TRUE(save()) << "still the former";
    EXPECT_EQ(told.count, 1);
    std::filesystem::remove_all(folder / "preferences.json.tmp");
    EXPECT_FALSE(save());
    EXPECT_EQ(TakeComplaints().size(), 1u);
}

TEST_F(FilesTest, ADataFolderBelongsToOneGame)
{
    EXPECT_TRUE(Files::LockDataFolder());
    EXPECT_TRUE(Files::LockDataFolder()) << "the same one again";
    int other = open((folder / "lock").c_str(), O_RDWR);
    EXPECT_NE(flock(other, LOCK_EX | LOCK_NB), 0);
    Files::SetDataFolder(folder / "another");
    EXPECT_TRUE(Files::LockDataFolder());
    EXPECT_EQ(flock(other, LOCK_EX | LOCK_NB), 0);
    Files::SetDataFolder(folder);
    EXPECT_FALSE(Files::LockDataFolder());
    close(other);
    EXPECT_TRUE(Files::LockDataFolder());
}

TEST_F(FilesTest, ArchivesAreReadAsData)
{
    Zip::Write(folder / "a.zip", {{"config.json", "{}"}, {"pictures/owl.svg", std::string(50000, 'o')}});
    auto bytes = Files::Read(folder / "a.zip");
    EXPECT_LT(bytes.size(), 1000u);
    Zip zip(bytes);
    EXPECT_EQ(zip.Names(), (std::vector<std::string>{"config.json", "pictures/owl.svg"}));
    EXPECT_EQ(zip.ReadFirst(), "{}");
    EXPECT_EQ(zip.Read("pictures/owl.svg")->size(), 50000u);
    EXPECT_FALSE(zip.Read("../config.json"));
    EXPECT_EQ(Zip(folder / "a.zip").ReadFirst(), "{}");

    EXPECT_THROW(Zip(std::string("no archive at all")), std::runtime_error);
    EXPECT_THROW(Zip(bytes.substr(0, bytes.size() / 2)), std::runtime_error);
    auto damaged = bytes;
    damaged[damaged.find("{}")] = '[';
    EXPECT_THROW(Zip(damaged).ReadFirst(), std::runtime_error) << "its sum is wrong";
}

TEST_F(FilesTest, ALayerLiesOverWhatShips)
{
    auto shipped = Resources::Text("palette");
    Files::Write(folder / "palette.xml", "mine");
    Resources::SetLayers({folder});
    EXPECT_EQ(Resources::Text("palette"), "mine");
    EXPECT_TRUE(Resources::Text("CountryCodes"));
    EXPECT_FALSE(Resources::Text("nothing"));
    Resources::SetLayers({});
    EXPECT_EQ(Resources::Text("palette"), shipped);
}

TEST_F(FilesTest, AnAddressReachesTheOpenerAsItIs)
{
    std::filesystem::create_directories(folder);
    auto told = folder / "told";
    mkfifo(told.c_str(), 0600);
    Files::Write(folder / "xdg-open", fmt::format("#!/bin/sh\nprintf '%s %s' $# \"$1\" >'{}'\n", told.string()));
    chmod((folder / "xdg-open").c_str(), 0700);
    std::string path = std::getenv("PATH"), url = "https://fair.example/?a=1&b=$(id);`id`|'x'";
    setenv("PATH", folder.c_str(), 1);
    EXPECT_TRUE(Platform::OpenUrl(url));
    EXPECT_EQ(Files::Read(told), "1 " + url);
    setenv("PATH", path.c_str(), 1);
    for(auto refused : {"file:///etc/passwd", "--help", "", "javascript:x", "https://a\nb"})
        EXPECT_FALSE(Platform::OpenUrl(refused)) << refused;
}

TEST(Codecs, MatchKnownAnswers)
{
    EXPECT_EQ(Md5("abc"), "900150983CD24FB0D6963F7D28E17F72");
    EXPECT_EQ(Sha256("").substr(0, 8), "e3b0c442");
    EXPECT_EQ(Crc32("123456789"), 0xCBF43926u);
    EXPECT_EQ(EscapeUrl("a b+c/=ü"), "a%20b%2Bc%2F%3D%C3%BC");
    for(std::string text : {"", "a", "ab", "abc", "\xFF\0x"}) EXPECT_EQ(FromBase64(ToBase64(text)), text);
    for(auto text : {"abc", "ab=c", "====", "a===", "ab*="}) EXPECT_FALSE(FromBase64(text)) << text;
}

}
