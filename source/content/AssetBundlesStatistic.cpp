/*
 * Records which files the disk cache holds and in what order they may go; the caller deletes the
 * files themselves. The dictionary and the order live in one stored object, and the total size is
 * summed from the dictionary. InitializeAsync has to finish first: it reads the record or converts
 * the older text, and while the storage isn't initialized Exists answers false. Changes mark the
 * storage as dirty, and the auto saver is registered to write them.
 */
#include "content/AssetBundlesStatistic.h"
#include "analytics/Analytic.h"
#include "core/AtomicStorageAutoSaver.h"
#include "engine/Json.h"

namespace bingo {

using namespace engine;

namespace { constexpr float SaveInterval = 20; }

AssetBundlesStatistic::AssetBundlesStatistic() : storage(New<AtomicFileStorage<Data>>("cache_statistic.dat")) {}

// ---- The file

Task<> AssetBundlesStatistic::InitializeAsync()
{
    co_await storage->InitializeAsync();
    if(storage->FileExists()) LoadFromStorage();
    else co_await TryMigrateLegacyJsonAsync();
    AtomicStorageAutoSaver::Register(storage, SaveInterval);
}

// Names become paths, so entries without a plain name are dropped.
void AssetBundlesStatistic::LoadFromStorage()
{
    auto& data = storage->Data();
    std::erase_if(data.FilesDictionary, [](auto& entry) { return !IsPlainName(entry.first); });
    // Comes after the line above, so a name dropped there leaves the order too and isn't offered
    // for deletion.
    std::erase_if(data.OrderToRemove, [&](auto& name) { return !data.FilesDictionary.contains(name); });
    CountSize();
}

// Earlier versions kept the same record as text.
Task<> AssetBundlesStatistic::TryMigrateLegacyJsonAsync()
{
    const auto file = Files::DataFolder() / "info.data";
    if(!Files::Exists(file)) co_return;
    try {
        auto former = FromJson<Data>(co_await OnWorker([file] { return Files::Read(file); }));
        if(former.FilesDictionary.empty()) co_return;
        storage->Data() = std::move(former);
        LoadFromStorage();
        storage->MarkAsDirty();
        // The old file is removed only after this save. If saving throws, it stays for another
        // try.
        co_await storage->SaveIfDirtyAsync();
        std::error_code failure;
        if(!std::filesystem::remove(file, failure)) Logger::LogError("Failed to delete legacy JSON file: " + failure.message(), "CACHE");
    }
    catch(const Cancelled&) { throw; }
    catch(...) { Analytic::ReportError("error_cache_migration", "Failed to migrate legacy cache statistics:", "CACHE"); }
}

// ---- Files

bool AssetBundlesStatistic::IsPlainName(const std::string& name)
{
    // The length 3 is given because the literal contains a zero character, which would otherwise
    // end it.
    return !name.empty() && name != "." && name != ".." && name.find_first_of(std::string_view("/\\\0", 3)) == std::string::npos;
}

bool AssetBundlesStatistic::Exists(const std::string& fileName) const
{
    return storage->IsInitialized() && storage->Data().FilesDictionary.contains(fileName);
}

std::optional<std::string> AssetBundlesStatistic::TryGetFileToRemove(const std::set<std::string>& except) const
{
    for(auto& name : storage->Data().OrderToRemove) if(!except.contains(name)) return name;
    return {};
}

void AssetBundlesStatistic::CountSize()
{
    // Summing anew counts a replaced file once: if 3 MB become 5, the total grows by 2.
    statisticalSize = 0;
    for(auto& [name, file] : storage->Data().FilesDictionary) statisticalSize += file.SizeInMegabytes;
}

void AssetBundlesStatistic::AddFile(const std::string& fileName, float sizeInMegabytes, bool required)
{
    auto& [files, order] = storage->Data();
    files[fileName] = {fileName, required, sizeInMegabytes};
    // Taking the name out first prevents duplicates when a file is added again, and a file that
    // has become required leaves the order.
    std::erase(order, fileName);
    if(!required) order.push_back(fileName);
    CountSize();
    storage->MarkAsDirty();
    storage->SaveIfDirtyAsync().Forget(); // at once, or a game that ends now would download the file again
}

bool AssetBundlesStatistic::MarkFileAsUsed(const std::string& fileName)
{
    auto& order = storage->Data().OrderToRemove;
    auto found = std::find(order.begin(), order.end(), fileName);
    if(found == order.end() || found + 1 == order.end()) return false;
    // Moves the name to the back and keeps the others in sequence: when b is used, a, b, c, d
    // becomes a, c, d, b.
    std::rotate(found, found + 1, order.end());
    storage->MarkAsDirty();
    return true;
}

void AssetBundlesStatistic::RemoveFile(const std::string& fileName)
{
    storage->Data().FilesDictionary.erase(fileName);
    std::erase(storage->Data().OrderToRemove, fileName);
    CountSize();
    storage->MarkAsDirty();
}

std::vector<std::string> AssetBundlesStatistic::UpdateBundlesRequirement(const std::map<std::string, AssetBundleData>& allBundlesByName)
{
    std::vector<std::string> unknown;
    auto& [files, order] = storage->Data();
    for(auto& [name, file] : files) {
        auto bundle = allBundlesByName.find(name);
        bool isKnown = bundle != allBundlesByName.end(), required = isKnown && bundle->second.Required;
        // An unknown file isn't skipped even if nothing has changed, so each call reports it until
        // RemoveFile drops it.
        if(isKnown && required == file.Required) continue;
        file.Required = required;
        std::erase(order, name);
        if(!isKnown) {
            // Unknown files go to the front, to be deleted first; known ones that are no longer
            // required go to the back. The dictionary entry stays, since erasing it here would
            // break the loop.
            order.insert(order.begin(), name);
            unknown.push_back(name);
        }
        else if(!required) order.push_back(name);
        storage->MarkAsDirty();
    }
    return unknown;
}

}
