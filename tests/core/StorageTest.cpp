#include "core/AtomicFileStorage.h"
#include "core/AtomicStorageAutoSaver.h"
#include "core/TypedRecord.h"
#include "tests/support/Stage.h"
#include <csignal>
#include <poll.h>
#include <sys/wait.h>

using namespace bingo;
using namespace engine;

namespace {

struct Record {
    int count = 0;
    std::string text;
};
BOOST_DESCRIBE_STRUCT(Record, (), (count, text))

struct StorageTest : Stage {
    using Storage = AtomicFileStorage<Record>;

    Held<Storage> Open()
    {
        auto storage = New<Storage>("record.dat");
        auto ready = storage->InitializeAsync();
        Frames(2);
        EXPECT_TRUE(ready.IsDone() && !ready.IsFailed());
        return storage;
    }
    static void Change(const Held<Storage>& storage, int count)
    {
        storage->Data().count = count;
        storage->MarkAsDirty();
    }
    int Stored() { return MessagePackDataSerializer::Deserialize<Record>(Files::Read(file))->count; }
    void BreakDisk() // a folder in the file's place
    {
        Files::Delete(file);
        std::filesystem::create_directories(file / "x");
    }

    const Files::Path file = folder / "record.dat", backup = folder / "record.dat.bak";
};

TEST_F(StorageTest, KeepsWhatWasMarked)
{
    auto storage = Open();
    EXPECT_FALSE(storage->IsDirty() || storage->FileExists());
    storage->SaveIfDirtyAsync().Forget();
    Frames(2);
    EXPECT_FALSE(storage->FileExists()) << "nothing has changed";

    Change(storage, 1);
    auto first = storage->SaveIfDirtyAsync();
    storage->Data().count = 2;
    auto second = storage->SaveIfDirtyAsync(); // waits for the first
    EXPECT_TRUE(second.IsDone());
    Frames(3);
    EXPECT_TRUE(first.IsDone() && !storage->IsDirty());
    EXPECT_EQ(Stored(), 2);

    Change(storage, 3);
    storage->SaveIfDirtyAsync().Forget();
    Change(storage, 4); // while the third version is written
    Frames(2);
    EXPECT_EQ(Stored(), 3);
    EXPECT_TRUE(storage->IsDirty()) << "the change isn't lost";
    storage->SaveIfDirtyAsync().Forget();
    Change(storage, 5);
    storage->SaveIfDirtySync(); // doesn't wait for the frame, and isn't undone by the write before
    EXPECT_EQ(Stored(), 5);
    Frames(2);
    EXPECT_FALSE(storage->IsDirty());
    EXPECT_EQ(Open()->Data().count, 5);
    EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder), {}), 1) << "nothing is left over";
}

TEST_F(StorageTest, BeginsEmptyAfterADamage)
{
    Files::Write(file, "no record");
    auto storage = Open();
    EXPECT_EQ(storage->Data().count, 0);
    EXPECT_EQ(TakeComplaints().size(), 2u) << "the coder's word and the storage's";
    EXPECT_TRUE(storage->FileExists()) << "until the next save";
    Change(storage, 1);
    storage->SaveIfDirtySync();
    EXPECT_EQ(Open()->Data().count, 1);
}

TEST_F(StorageTest, RecoversWhatAnEarlierVersionPutAside)
{
    auto storage = Open();
    Change(storage, 1);
    storage->SaveIfDirtySync();
    Files::Move(file, backup);
    EXPECT_EQ(Open()->Data().count, 1);
    EXPECT_FALSE(Files::Exists(backup));
    Files::Write(backup, "old");
    EXPECT_EQ(Open()->Data().count, 1);
    EXPECT_FALSE(Files::Exists(backup));
}

TEST_F(StorageTest, AFailedSaveIsTriedAgainAndHoldsNobodyUp)
{
    auto broken = Open(), other = New<Storage>("other.dat");
    other->InitializeAsync().Forget();
    Frames(2);
    AtomicStorageAutoSaver::Register(broken, 3);
    AtomicStorageAutoSaver::Register(broken, 1);
    AtomicStorageAutoSaver::Register(other, 3);
    BreakDisk();
    Change(broken, 1);
    Change(other, 1);
    Pass(2.9);
    EXPECT_FALSE(other->FileExists());
    Pass(0.3);
    EXPECT_FALSE(other->IsDirty());
    EXPECT_EQ(TakeComplaints().size(), 2u);
    Pass(1);
    EXPECT_EQ(TakeComplaints().size(), 2u) << "a second later";
    std::filesystem::remove_all(file);
    Pass(1);
    EXPECT_FALSE(broken->IsDirty());

    BreakDisk();
    Change(broken, 2);
    Change(other, 2);
    world.Close();
    EXPECT_FALSE(other->IsDirty()) << "the end saves all";
    EXPECT_FALSE(TakeComplaints().empty());
}

// ---- Records of several classes

struct Parameter {
    virtual ~Parameter() = default;
    std::string Name;
};
struct Number : Parameter { std::int64_t Value = 0; };
struct Word : Parameter { std::string Value; };
BOOST_DESCRIBE_STRUCT(Parameter, (), (Name))
BOOST_DESCRIBE_STRUCT(Number, (Parameter), (Value))
BOOST_DESCRIBE_STRUCT(Word, (Parameter), (Value))

TEST_F(StorageTest, OnlyKnownClassesAreMadeOfAText)
{
    using Any = TypedRecord<Parameter>;
    Any::Register<Number>("Number");
    Any::Register<Word>("Word");
    auto number = std::make_shared<Number>();
    number->Name = "level";
    number->Value = INT64_MAX;
    auto text = ToJson(std::vector<Any>{number, std::make_shared<Word>()});
    EXPECT_EQ(text, R"([{"$type":"Number","Name":"level","Value":9223372036854775807},{"$type":"Word","Name":"","Value":""}])");

    auto read = FromJson<std::vector<Any>>(text);
    EXPECT_EQ(dynamic_cast<Number&>(*read.at(0)).Value, INT64_MAX);
    EXPECT_TRUE(dynamic_cast<Word*>(read.at(1).get()));
    read = FromJson<std::vector<Any>>(
        R"([{"$type":"System.Process","Name":"sh"},{"Name":"x"},{"$type":"Number","Value":"much"},{"$type":"Word"},7])");
    ASSERT_EQ(read.size(), 5u);
    EXPECT_EQ(std::count(read.begin(), read.end(), nullptr), 4);
    EXPECT_EQ(TakeComplaints().size(), 4u);
}

// The game is killed at random moments while it saves. The next start finds a complete file, which
// isn't older than the last finished save.
TEST_F(StorageTest, AKilledGameLosesNothing)
{
    int ends[2];
    ASSERT_EQ(pipe(ends), 0);
    for(int round = 0, latest = 0; round < 100; ++round) {
        world.Close(); // ends all threads before the fork
        world.Open();
        clocks.Step(Start);
        auto child = fork();
        if(child == 0) {
            auto storage = Open();
            for(int count = latest + 1;; ++count) {
                std::string text(30000, char('a' + count % 26));
                storage->Data() = {count, text};
                storage->MarkAsDirty();
                storage->SaveIfDirtyAsync().Forget();
                preferences.SetInt("count", count);
                preferences.SetString("text", text);
                preferences.Save();
                Frames(2);
                if(write(ends[1], &count, sizeof count) != sizeof count) _exit(1);
            }
        }
        int saved = 0;
        ASSERT_EQ(read(ends[0], &saved, sizeof saved), ssize_t(sizeof saved));
        usleep(useconds_t(engine::random.Range(0, 3000)));
        kill(child, SIGKILL);
        waitpid(child, nullptr, 0);
        pollfd more{ends[0], POLLIN, 0};
        while(poll(&more, 1, 0) == 1) ASSERT_EQ(read(ends[0], &saved, sizeof saved), ssize_t(sizeof saved));

        preferences.Reload();
        auto record = Open()->Data();
        latest = record.count;
        for(auto& [count, text] : {record, Record{preferences.GetInt("count"), preferences.GetString("text")}}) {
            ASSERT_GE(count, saved);
            ASSERT_LE(count, saved + 1);
            ASSERT_EQ(text, std::string(30000, char('a' + count % 26)));
        }
    }
    close(ends[0]);
    close(ends[1]);
}

}
