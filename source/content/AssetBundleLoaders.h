#pragma once
#include "content/AssetBundleData.h"
#include "content/ILoader.h"
#include "engine/Routine.h"
#include "engine/Web.h"

namespace bingo {

using namespace engine;

class Cache;

// What all loaders of content packs share. Their work is queued: one transfer and one reading at a time in the whole game.
class AssetBundleLoaderBase : public ILoader {
public:
    AssetBundleLoaderBase(Ref<Cache> cache, std::string url, std::string fileName, bool required = false)
        : cache(cache), url(std::move(url)), fileName(std::move(fileName)), required(required) {}

    Held<Pack> AssetBundle() const override { return assetBundle; }
    const std::string& Error() const override { return error; }
    const std::string& Url() const override { return url; }
    bool IsDone() const override { return isDone; }
    float Progress() const override { return webRequest ? webRequest->Progress() : 0; }
    Held<Texture> Texture2D() const override { return {}; }
    void Dispose() override;

    static Task<Held<Pack>> TryOpen(Task<Held<Pack>> opening, std::string fileName); // nothing when it is damaged: the log says why

protected:
    struct Ending { // whatever becomes of the work, nobody waits for it for ever
        AssetBundleLoaderBase& loader;
        ~Ending() { loader.isDone = true; }
    };
    Task<> Download(); // to a file; into memory when there is no place for one
    Task<> Store();    // in the cache. When it is full, once more after the player has made room
    bool IsInMemory() const { return isInMemory; }
    const std::string& Body() const { return webRequest->Body(); }
    void FailToOpen(const char* from);
    void Report(const std::string& event) const;

    const Ref<Cache> cache;
    const std::string url, fileName;
    Held<Pack> assetBundle;
    std::string error;

private:
    Task<bool> TryStore();

    Held<WebRequest> webRequest;
    const bool required;
    bool isInMemory = false, isDone = false;
};

// Opens a pack from the cache. What isn't there is downloaded first.
class AssetBundleLoader : public AssetBundleLoaderBase {
public:
    AssetBundleLoader(Ref<Cache> cache, const AssetBundleData& bundle) : AssetBundleLoaderBase(cache, bundle.Url, bundle.FileName, bundle.Required), crc(bundle.Crc) {}
    void Load() override;

private:
    Routine LoadFromCache();
    Routine LoadFromInternet();
    Task<> OpenFile(const char* from);
    const std::uint32_t crc;
};

// Downloads a pack into the cache and leaves it closed. Whether it is sound shows when it is opened.
class PreloadAssetBundleLoader : public AssetBundleLoaderBase {
public:
    PreloadAssetBundleLoader(Ref<Cache> cache, const AssetBundleData& bundle) : AssetBundleLoaderBase(cache, bundle.Url, bundle.FileName, bundle.Required) {}
    void Load() override;

private:
    Routine Preload();
};

// Opens a pack that ships with the game.
class LocalAssetBundleLoader : public AssetBundleLoaderBase {
public:
    using AssetBundleLoaderBase::AssetBundleLoaderBase;
    void Load() override;

private:
    Routine Open();
};

}
