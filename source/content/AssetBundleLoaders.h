#pragma once
#include "content/AssetBundleData.h"
#include "content/ILoader.h"
#include "engine/Routine.h"
#include "engine/Web.h"

namespace bingo {

using namespace engine;

class Cache;

// The base of all loaders of content packs. Their work is queued: one transfer and one reading at a time in the whole game.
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

    // Returns null for a damaged pack, and logs the reason.
    static Task<Held<Pack>> TryOpen(Task<Held<Pack>> opening, std::string fileName);

protected:
    struct Ending { // however the work ends, nobody may wait for it for ever
        AssetBundleLoaderBase& loader;
        ~Ending() { loader.isDone = true; }
    };
    Task<> Download(); // to a file, or into memory if there is no folder for it
    Task<> Store();    // in the cache; if that is full, it tries again after the player has made room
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
    AssetBundleLoader(Ref<Cache> cache, const AssetBundleData& bundle)
        : AssetBundleLoaderBase(cache, bundle.Url, bundle.FileName, bundle.Required), crc(bundle.Crc) {}
    void Load() override;

private:
    Routine LoadFromCache();
    Routine LoadFromInternet();
    Task<> OpenFile(const char* from);
    const std::uint32_t crc;
};

// Downloads a pack into the cache without opening it. Damage is noticed when the pack is opened.
class PreloadAssetBundleLoader : public AssetBundleLoaderBase {
public:
    PreloadAssetBundleLoader(Ref<Cache> cache, const AssetBundleData& bundle)
        : AssetBundleLoaderBase(cache, bundle.Url, bundle.FileName, bundle.Required) {}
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
