#pragma once
#include "core/MessagePackDataSerializer.h"
#include "engine/Files.h"
#include "engine/Task.h"

namespace bingo {

class IAtomicStorage {
public:
    virtual ~IAtomicStorage() = default;
    virtual bool IsDirty() const = 0;
    virtual engine::Task<> SaveIfDirtyAsync() = 0;
    virtual void SaveIfDirtySync() = 0;
};

// The part of AtomicFileStorage that is the same for all types of records.
class AtomicFile : public engine::Object, public IAtomicStorage {
public:
    static constexpr auto BACKUP_FILE_SUFFIX = ".bak";

    engine::Task<> InitializeAsync(); // never fails: without a readable file the record begins empty
    virtual bool IsInitialized() const = 0;

    void MarkAsDirty() { ++revision; } // after each change of the record
    bool IsDirty() const override { return revision != savedRevision; }
    engine::Task<> SaveIfDirtyAsync() override; // on another thread. A call during a write saves once more after it
    void SaveIfDirtySync() override;            // before it returns, also while the game ends

    bool FileExists() const { return engine::Files::Exists(path); }

protected:
    explicit AtomicFile(const std::string& fileName) : path(engine::Files::DataFolder() / fileName) {}
    virtual std::string Encode() const = 0;
    virtual void Decode(std::string_view bytes) = 0;
    virtual void Clear() = 0;

private:
    void TryRecoverFromBackup();
    engine::Task<> Load();
    engine::Task<> Write(std::string bytes);
    void Report(const char* errorKey, const char* text) const;

    const engine::Files::Path path;
    const std::shared_ptr<engine::FileTurns> turns = std::make_shared<engine::FileTurns>();
    std::uint64_t revision = 0, savedRevision = 0;
    bool isWriting = false, needsAnotherSave = false;
};

// One record in one file of the data folder. Change it in place, then call MarkAsDirty. If the game is interrupted, the file
// holds the old or the new version. AtomicStorageAutoSaver saves it from time to time.
template<class TData> class AtomicFileStorage : public AtomicFile {
public:
    explicit AtomicFileStorage(const std::string& fileName) : AtomicFile(fileName) {}
    TData& Data() { return data.value(); } // once initialised
    bool IsInitialized() const override { return data.has_value(); }

private:
    std::string Encode() const override { return MessagePackDataSerializer::Serialize(*data); }
    void Decode(std::string_view bytes) override { data = MessagePackDataSerializer::Deserialize<TData>(bytes).value_or(TData()); }
    void Clear() override { data.emplace(); }

    std::optional<TData> data;
};

}
