/*
 * Records consents to content packs once their storage has been read, leaving the writing to the
 * auto-saver and telling listeners of each new one.
 */
#include "system/FileConsents.h"
#include "analytics/Analytic.h"
#include "core/AtomicStorageAutoSaver.h"

namespace bingo {

namespace { constexpr float SaveInterval = 10; }

engine::Task<> FileConsents::InitializeAsync()
{
    co_await storage->InitializeAsync();
    AtomicStorageAutoSaver::Register(storage, SaveInterval);
}

void FileConsents::SetFileConsent(const std::string& fileName)
{
    // A repeated consent makes insert return false, so it causes neither a save nor an event.
    if(!storage->IsInitialized() || !storage->Data().ConsentedFiles.insert(fileName).second) return;
    storage->MarkAsDirty();
    Analytic::SendEvent("bundle_consent_granted", {{"file", fileName}});
    FileConsentGiven(fileName);
}

}
