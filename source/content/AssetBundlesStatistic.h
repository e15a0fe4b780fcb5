#pragma once
#include "content/AssetBundleData.h"
#include "core/AtomicFileStorage.h"

namespace bingo {

// The disk cache's list of its files. Only files in this list count as cached, whatever lies on the disk. Files that aren't
// required are deleted in the order in which they were last used.
class AssetBundlesStatistic : public engine::Object {
public:
    struct FileInformation {
        std::string FileName;
        bool Required = false;
        float SizeInMegabytes = 0;
    };
    struct Data { // as it is stored
        std::map<std::string, FileInformation> FilesDictionary;
        std::vector<std::string> OrderToRemove; // the next one to delete is in front; required files aren't in it
    };

    AssetBundlesStatistic();
    engine::Task<> InitializeAsync();

    float StatisticalSize() const { return statisticalSize; } // of all files, in megabytes
    bool Exists(const std::string& fileName) const;
    std::optional<std::string> TryGetFileToRemove(const std::set<std::string>& except = {}) const;

    void AddFile(const std::string& fileName, float sizeInMegabytes, bool required);
    bool MarkFileAsUsed(const std::string& fileName); // false if that changes nothing
    void RemoveFile(const std::string& fileName);
    // Returns the files that no pack names any more.
    std::vector<std::string> UpdateBundlesRequirement(const std::map<std::string, AssetBundleData>& allBundlesByName);

    static bool IsPlainName(const std::string& fileName); // it can't lead into another folder

private:
    engine::Task<> TryMigrateLegacyJsonAsync();
    void LoadFromStorage();
    void CountSize();

    const engine::Held<AtomicFileStorage<Data>> storage;
    float statisticalSize = 0;
};
BOOST_DESCRIBE_STRUCT(AssetBundlesStatistic::FileInformation, (), (FileName, Required, SizeInMegabytes))
BOOST_DESCRIBE_STRUCT(AssetBundlesStatistic::Data, (), (FilesDictionary, OrderToRemove))

}
