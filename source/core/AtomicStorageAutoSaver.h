#pragma once
#include "engine/Component.h"

namespace bingo {

class IAtomicStorage;

// Saves the storages that have changed, each after its interval, and all of them when the game ends.
class AtomicStorageAutoSaver : public engine::Component {
public:
    static constexpr float DEFAULT_SAVE_INTERVAL_SECONDS = 5;

    // To be called once for each storage.
    static void Register(engine::Ref<IAtomicStorage> storage, float saveIntervalSeconds = DEFAULT_SAVE_INTERVAL_SECONDS);

protected:
    void OnApplicationQuit() override { SaveAll(); }
    void OnDestroyed() override { SaveAll(); } // the quit hooks of others may have changed something

private:
    struct StorageEntry {
        engine::Ref<IAtomicStorage> storage;
        float saveIntervalSeconds = 0, timeSinceLastSave = 0;
    };
    engine::Routine KeepSaving();
    engine::Task<> SaveDue(float elapsed);
    void SaveAll();

    std::vector<std::shared_ptr<StorageEntry>> entries; // shared, since a pass may outlast its entry
};

}
