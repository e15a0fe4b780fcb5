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
    // Either the old or the new content stands there afterwards, whatever happens: written beside it, flushed to
    // the disk, and put in its place. Only the owner may read it. A full disk loses the kept pictures for it.
    static void WriteAtomically(const Path& path, std::string_view content);
    static void Write(const Path& path, std::string_view content);
    static void Delete(const Path& path); // an absent one is no failure
    static void Move(const Path& from, const Path& to);
    static std::int64_t FreeMegabytes(const Path& path);

    // Where the game keeps what it writes. Set once, at the start.
    static const Path& DataFolder();
    static void SetDataFolder(Path path);
    static bool LockDataFolder(); // false while another game has it, which would undo all that this one saves

    // Drawn pictures, which can be drawn again. They never fill the disk, and are the first to go when something else finds
    // no room there: then none is kept any more in this run.
    static Path KeptPicture(const std::string& name);
    static void KeepPicture(const std::string& name, std::string_view content);
};

// The changes of one file by several threads: one at a time, and a later one is never undone by an earlier one that was
// held up.
class FileTurns {
public:
    std::uint64_t Next() { return ++latest; } // of the main thread
    void Take(std::uint64_t turn, const std::function<void()>& change);

private:
    std::mutex mutex;
    std::uint64_t latest = 0, latestTaken = 0;
};

}
