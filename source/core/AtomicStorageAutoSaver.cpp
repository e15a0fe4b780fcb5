#include "core/AtomicStorageAutoSaver.h"
#include "core/AtomicFileStorage.h"
#include "engine/World.h"

namespace bingo {

using namespace engine;

namespace { Ref<AtomicStorageAutoSaver> instance; }

void AtomicStorageAutoSaver::Register(Ref<IAtomicStorage> storage, float saveIntervalSeconds)
{
    if(!instance) {
        auto object = world.Create("[AtomicStorageAutoSaver]");
        object->KeepAcrossScenes();
        instance = object->Add<AtomicStorageAutoSaver>();
        instance->StartRoutine(instance->KeepSaving());
    }
    for(auto& entry : instance->entries) if(entry->storage == storage) return;
    instance->entries.push_back(std::make_shared<StorageEntry>(storage, saveIntervalSeconds));
}

Routine AtomicStorageAutoSaver::KeepSaving()
{
    for(;;) {
        co_await Seconds(1);
        SaveDue(1).Forget(); // a slow disk doesn't hold up the next pass
    }
}

Task<> AtomicStorageAutoSaver::SaveDue(float elapsed)
{
    for(std::size_t i = 0; i < entries.size(); ++i) {
        auto entry = entries[i];
        entry->timeSinceLastSave += elapsed;
        if(!entry->storage || entry->saveIntervalSeconds > entry->timeSinceLastSave || !entry->storage->IsDirty()) continue;
        try {
            co_await entry->storage->SaveIfDirtyAsync();
            entry->timeSinceLastSave = 0;
        }
        catch(const Cancelled&) { throw; }
        catch(...) {} // reported where it failed; it is tried again, and the others get their turn
    }
}

void AtomicStorageAutoSaver::SaveAll()
{
    for(auto& entry : entries) {
        try { if(entry->storage) entry->storage->SaveIfDirtySync(); }
        catch(...) {} // reported where it failed
    }
}

}
