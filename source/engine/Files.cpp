#include "engine/Files.h"
#include <atomic>
#include <fcntl.h>
#include <sys/file.h>
#include <sys/statvfs.h>
#include <unistd.h>

namespace engine {

namespace {

Files::Path dataFolder;
std::atomic<bool> keepsPictures = true;
constexpr std::uintmax_t MostForPictures = 300'000'000; // bytes; beyond that all are deleted, and drawn again as they are needed
constexpr std::int64_t LeastFree = 100;                 // megabytes that stay free for everything else

[[noreturn]] void Fail(const char* what, const Files::Path& path)
{
    throw std::runtime_error(fmt::format("can't {} {}: {}", what, path.string(), std::generic_category().message(errno)));
}

struct Handle {
    int number;
    ~Handle() { if(number >= 0) close(number); }
};

void WriteTo(const Files::Path& path, std::string_view content, bool flush)
{
    if(path.has_parent_path()) std::filesystem::create_directories(path.parent_path());
    Handle file{open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0600)};
    if(file.number < 0) Fail("write", path);
    while(!content.empty()) {
        auto written = write(file.number, content.data(), content.size());
        if(written < 0 && errno == EINTR) continue;
        if(written <= 0) Fail("write", path);
        content.remove_prefix(std::size_t(written));
    }
    if(flush && fsync(file.number)) Fail("flush", path);
}

void Replace(const Files::Path& path, std::string_view content)
{
    Files::Path beside = path;
    beside += ".tmp";
    try {
        WriteTo(beside, content, true);
        std::filesystem::rename(beside, path);
        Handle folder{open(path.has_parent_path() ? path.parent_path().c_str() : ".", O_RDONLY | O_DIRECTORY | O_CLOEXEC)};
        if(folder.number >= 0) fsync(folder.number); // flushes the new name, too
    }
    catch(...) {
        Files::Delete(beside);
        throw;
    }
}

void DeletePictures()
{
    std::error_code ignored;
    std::filesystem::remove_all(Files::KeptPicture(""), ignored);
}

}

bool Files::Exists(const Path& path)
{
    std::error_code ignored;
    return std::filesystem::exists(path, ignored);
}

std::string Files::Read(const Path& path)
{
    Handle file{open(path.c_str(), O_RDONLY | O_CLOEXEC)};
    if(file.number < 0) Fail("read", path);
    std::string content;
    char block[65536];
    for(;;) {
        auto size = read(file.number, block, sizeof block);
        if(size < 0 && errno == EINTR) continue;
        if(size < 0) Fail("read", path);
        if(size == 0) return content;
        content.append(block, std::size_t(size));
    }
}

std::optional<std::string> Files::TryRead(const Path& path)
{
    try { return Read(path); }
    catch(const std::runtime_error&) { return {}; }
}

void Files::Write(const Path& path, std::string_view content) { WriteTo(path, content, false); }

void Files::WriteAtomically(const Path& path, std::string_view content)
{
    try { return Replace(path, content); }
    catch(const std::runtime_error&) { keepsPictures = false; }
    DeletePictures();
    Replace(path, content);
}

void Files::Delete(const Path& path)
{
    std::error_code failure;
    std::filesystem::remove(path, failure);
}

void Files::Move(const Path& from, const Path& to) { std::filesystem::rename(from, to); }

std::int64_t Files::FreeMegabytes(const Path& path)
{
    struct statvfs space{};
    auto existing = path;
    while(!existing.empty() && !Exists(existing) && existing != existing.parent_path()) existing = existing.parent_path();
    if(statvfs(existing.empty() ? "." : existing.c_str(), &space)) return 0;
    return std::int64_t(space.f_bavail) * std::int64_t(space.f_frsize) / (1024 * 1024);
}

const Files::Path& Files::DataFolder()
{
    if(dataFolder.empty()) {
        auto base = std::getenv("XDG_DATA_HOME");
        auto home = std::getenv("HOME");
        dataFolder = base && *base ? Path(base) / "night-fair" : Path(home ? home : ".") / ".local/share/night-fair";
    }
    return dataFolder;
}

void Files::SetDataFolder(Path path)
{
    dataFolder = std::move(path);
    keepsPictures = true;
}

// The system gives the lock back however the game ends. Where nothing can be locked, the game plays without.
bool Files::LockDataFolder()
{
    static Handle lock{-1};
    if(lock.number >= 0) close(std::exchange(lock.number, -1));
    std::error_code ignored;
    std::filesystem::create_directories(DataFolder(), ignored);
    lock.number = open((DataFolder() / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    return lock.number < 0 || !flock(lock.number, LOCK_EX | LOCK_NB) || errno != EWOULDBLOCK;
}

// ---- Pictures

Files::Path Files::KeptPicture(const std::string& name) { return DataFolder() / "pictures" / name; }

void Files::KeepPicture(const std::string& name, std::string_view content)
{
    auto file = KeptPicture(name);
    if(!keepsPictures || FreeMegabytes(file) < LeastFree) return;
    static std::once_flag once;
    std::call_once(once, [] {
        std::error_code ignored;
        std::uintmax_t bytes = 0;
        for(auto& entry : std::filesystem::directory_iterator(KeptPicture(""), ignored)) bytes += entry.file_size(ignored);
        if(bytes > MostForPictures) DeletePictures();
    });
    try { Write(file, content); }
    catch(const std::runtime_error&) { Delete(file); }
    if(!keepsPictures) Delete(file); // another file has needed the room meanwhile
}

void FileTurns::Take(std::uint64_t turn, const std::function<void()>& change)
{
    std::scoped_lock lock(mutex);
    if(turn <= latestTaken) return;
    change();
    latestTaken = turn;
}

}
