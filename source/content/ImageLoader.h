#pragma once
#include "content/ILoader.h"
#include "engine/Routine.h"
#include "engine/Web.h"
#include "model/IImageSource.h"

namespace bingo {

using namespace engine;

class Cache;

// Fetches one picture, from the device if it was kept there, else from the web. Players choose such pictures for others to see,
// so only small ones are accepted, over a safe connection. The address can't choose the name of the file on the device.
class ImageLoader : public ILoader {
public:
    ImageLoader(Ref<Cache> cache, std::string url, bool save) : cache(cache), url(std::move(url)), save(save) {}

    Held<Pack> AssetBundle() const override { throw std::logic_error("a picture has no content pack"); }
    const std::string& Error() const override { return error; }
    const std::string& Url() const override { return url; }
    bool IsDone() const override { return isDone; }
    float Progress() const override { return isDone ? 1 : webRequest ? webRequest->Progress() : 0; }
    Held<Texture> Texture2D() const override { return texture; }
    void Load() override;
    void Dispose() override { webRequest = nullptr; }

    static Files::Path FileOf(const std::string& url); // on the device; empty for an address that names no picture

private:
    struct Ending { // however the work ends, nobody may wait for it for ever
        ImageLoader& loader;
        ~Ending() { loader.isDone = true; }
    };
    Routine ReadFromDisk();
    Routine FetchFromInternet();
    Task<> Show(std::string file);

    const Ref<Cache> cache;
    const std::string url;
    const bool save;
    Files::Path path;
    Held<WebRequest> webRequest;
    Held<Texture> texture;
    std::string error;
    bool isDone = false;
};

// Hands out pictures that can be awaited.
class ImageSource : public Object, public IImageSource {
public:
    bool CanLoad() const override;
    Task<Held<Texture>> LoadImage(std::string url, bool saveToCache) override;
};

}
