#include "core/AtomicFileStorage.h"
#include "analytics/Analytic.h"
#include "engine/Raised.h"

namespace bingo {

using engine::Files;
using engine::Task;

void AtomicFile::Report(const char* errorKey, const char* text) const
{
    Analytic::ReportError(errorKey, fmt::format("{} {}:", text, path.string()), "ATOMIC_STORAGE");
}

// ---- Reading

Task<> AtomicFile::InitializeAsync()
{
    try {
        TryRecoverFromBackup();
        if(FileExists()) co_await Load();
    }
    catch(const engine::Cancelled&) { throw; } // the game has ended
    catch(...) { Report("error_afs_init", "Failed to initialize storage"); }
    if(!IsInitialized()) Clear();
}

Task<> AtomicFile::Load()
{
    Decode(co_await engine::OnWorker([path = path] { return Files::Read(path); }));
}

// Earlier versions of the game moved the old file aside before they wrote the new one.
void AtomicFile::TryRecoverFromBackup()
{
    auto backup = path;
    backup += BACKUP_FILE_SUFFIX;
    if(!Files::Exists(backup)) return;
    if(FileExists()) return Files::Delete(backup); // the new file is complete
    try {
        Files::Move(backup, path);
        Analytic::SendError("error_af_recovered", std::make_exception_ptr(std::runtime_error("Recovered: " + path.string())));
    }
    catch(...) { Report("error_af_recovery", "Failed to recover from backup"); }
}

// ---- Writing

Task<> AtomicFile::Write(std::string bytes)
{
    try {
        co_await engine::OnWorker([turns = turns, turn = turns->Next(), path = path, bytes = std::move(bytes)] {
            turns->Take(turn, [&] { Files::WriteAtomically(path, bytes); });
        });
    }
    catch(const engine::Cancelled&) { throw; }
    catch(...) {
        Report("error_af_write", "Atomic write failed for");
        throw;
    }
}

Task<> AtomicFile::SaveIfDirtyAsync()
{
    if(!IsDirty() || !IsInitialized()) co_return;
    if(isWriting) {
        needsAnotherSave = true;
        co_return;
    }
    engine::Raised writing(isWriting);
    try {
        do {
            needsAnotherSave = false;
            auto written = revision; // what is changed from here on belongs to a later write
            co_await Write(Encode());
            if(!needsAnotherSave) savedRevision = std::max(savedRevision, written);
        } while(needsAnotherSave);
    }
    catch(const engine::Cancelled&) { throw; }
    catch(...) {
        Report("error_afs_save", "Failed to save storage");
        throw;
    }
}

void AtomicFile::SaveIfDirtySync()
{
    if(!IsDirty() || !IsInitialized()) return;
    try {
        turns->Take(turns->Next(), [&] { Files::WriteAtomically(path, Encode()); });
        savedRevision = revision;
    }
    catch(...) {
        Report("error_afs_save_sync", "Failed to save storage (sync)");
        throw;
    }
}

}
