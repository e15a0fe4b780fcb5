#pragma once
#include "engine/Common.h"
#include <filesystem>
#include <mutex>

namespace engine {

// Whole files. A path is UTF-8. Failures are exceptions that name the file; callable from any thread.
class Files {
public:
    using Path = std::filesystem::path;

    static bool Exists(const Path& path);
    static std::string Read(const Path& path);
    static std::optional<std::string> TryRead(const Path& path); // nothing when it isn't there or can't be read
    // Afterwards the file has either the old or the new content, whatever happens: the new one is written beside it, flushed
    // to the disk, and then renamed. Only the owner may read it. On a full disk the kept pictures are deleted to make room.
    static void WriteAtomically(const Path& path, std::string_view content);
    static void Write(const Path& path, std::string_view content);
    static void Delete(const Path& path); // an absent one is no failure
    static void Move(const Path& from, const Path& to);
    static std::int64_t FreeMegabytes(const Path& path);

    // Where the game keeps what it writes. Set once, at the start.
    static const Path& DataFolder();
    static void SetDataFolder(Path path);
    static bool LockDataFolder(); // false while another running game uses it: each would overwrite what the other saves

    // A cache of drawn pictures. It never fills the disk. When another file finds no room there, the cache is
    // deleted, and nothing more is kept in this run.
    static Path KeptPicture(const std::string& name);
    static void KeepPicture(const std::string& name, std::string_view content);
};

// Lets several threads change one file, one at a time. A change that was held up never undoes a later one.
class FileTurns {
public:
    std::uint64_t Next() { return ++latest; } // on the main thread
    void Take(std::uint64_t turn, const std::function<void()>& change);

private:
    std::mutex mutex;
    std::uint64_t latest = 0, latestTaken = 0;
};

}
