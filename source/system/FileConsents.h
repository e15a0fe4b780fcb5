#pragma once
#include "core/AtomicFileStorage.h"
#include "engine/Event.h"

namespace bingo {

// The content packs that the player has allowed to be downloaded.
struct FileConsentsData {
    std::set<std::string> ConsentedFiles;
};
BOOST_DESCRIBE_STRUCT(FileConsentsData, (), (ConsentedFiles))

// The consents, stored in their own file. Until it has been read, there are none and new ones are ignored.
class FileConsents : public engine::Object {
public:
    engine::Event<std::string> FileConsentGiven;

    engine::Task<> InitializeAsync();
    bool HasFileConsent(const std::string& fileName) const
    {
        return storage->IsInitialized() && storage->Data().ConsentedFiles.contains(fileName);
    }
    void SetFileConsent(const std::string& fileName);

private:
    const engine::Held<AtomicFileStorage<FileConsentsData>> storage = engine::New<AtomicFileStorage<FileConsentsData>>("file_consents.dat");
};

}
