#pragma once
#include "content/AssetBundleData.h"
#include "core/AtomicFileStorage.h"

namespace bingo {

// What the disk cache knows of its files: a file is cached when it stands here, whatever lies on the disk. Files that
// needn't stay are let go in the order in which they were last used.
class AssetBundlesStatistic : public engine::Object {
public:
    struct FileInformation {
        std::string FileName;
        bool Required = false;
        float SizeInMegabytes = 0;
    };
    struct Data { // as it is stored
        std::map<std::string, FileInformation> FilesDictionary;
        std::vector<std::string> OrderToRemove; // first to go in front; never a required one
    };

    AssetBundlesStatistic();
    engine::Task<> InitializeAsync();

    float StatisticalSize() const { return statisticalSize; } // of all files, in megabytes
    bool Exists(const std::string& fileName) const;
    std::optional<std::string> TryGetFileToRemove(const std::set<std::string>& except = {}) const;

    void AddFile(const std::string& fileName, float sizeInMegabytes, bool required);
    bool MarkFileAsUsed(const std::string& fileName); // false: nothing has changed by it
    void RemoveFile(const std::string& fileName);
    std::vector<std::string> UpdateBundlesRequirement(const std::map<std::string, AssetBundleData>& allBundlesByName); // the files that no pack names any more

    static bool IsPlainName(const std::string& fileName); // no way into another folder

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
