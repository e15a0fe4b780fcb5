/*
 * Gets one picture as a texture, from a file on the device if there is one, else from the web.
 * Load derives the path from the address and gives the cache a request that starts one of two
 * routines. Both pass the file's bytes to Show, which decodes them on a worker and sets the
 * texture. The outcome is polled: texture and error are filled in before isDone turns true.
 * LoadImage does this polling for callers that can await, and throws if there is no texture in the
 * end.
 */
#include "content/ImageLoader.h"
#include "analytics/Analytic.h"
#include "content/DownloadManager.h"
#include "content/FileUtility.h"
#include "content/Cache.h"
#include "core/UrlUtilities.h"
#include "engine/Codecs.h"

namespace bingo {

namespace {

constexpr std::size_t MostBytes = 4 << 20;
constexpr int LargestSide = 1024;   // pixels
constexpr double StallSeconds = 20; // then the transfer is given up, since others wait for the line

std::string Secure(std::string url)
{
    // The search goes on from the replaced spot. "https:" doesn't contain "http:", so the loop
    // moves forward and ends.
    for(auto at = url.find("http:"); at != std::string::npos; at = url.find("http:", at)) url.replace(at, 5, "https:");
    return url;
}

}

Files::Path ImageLoader::FileOf(const std::string& url)
{
    auto secure = Secure(url);
    Files::Path name = UrlUtilities::GetFileNameByUrl(secure);
    // An address without a file name counts as a JPEG. A name without an extension gives an empty
    // path, which Load reports as an error.
    auto extension = name.empty() ? ".jpeg" : name.extension();
    // The hash is taken after Secure, so the http and https forms of an address share one file.
    return extension.empty() ? Files::Path() : Files::DataFolder() / "images" / (Sha256(secure) + extension.string());
}

void ImageLoader::Load()
{
    path = FileOf(url);
    auto name = path.filename().string();
    if(path.empty()) {
        error = "Invalid file extension";
        isDone = true;
    }
    else if(Files::Exists(path)) cache->AddDiskRequest([self = Held(this)] { return self->ReadFromDisk(); }, name);
    else cache->AddNetworkRequest([self = Held(this)] { return self->FetchFromInternet(); }, name);
}

Routine ImageLoader::ReadFromDisk()
{
    // Declared outside the try block, so that isDone is set after the catch block has filled in
    // the error.
    Ending ending{*this};
    try { co_await Show(co_await OnWorker([path = path] { return Files::Read(path); })); }
    catch(...) {
        error = Describe(std::current_exception());
        Files::Delete(path); // the next attempt fetches it anew
        Analytic::SendBugsnagEvent("failed_load_image_from_cache");
    }
}

Routine ImageLoader::FetchFromInternet()
{
    Ending ending{*this};
    try {
        webRequest = New<WebRequest>(Secure(url), WebOptions{.mostBytes = MostBytes, .stallSeconds = StallSeconds});
        co_await webRequest->Done();
        if(webRequest->GetResult() != WebRequest::Result::Success) throw std::runtime_error(webRequest->Error());
        // Shown before it is stored: if writing fails, the error is set but the texture is there,
        // and LoadImage still returns it.
        co_await Show(webRequest->Body());
        if(save) co_await FileUtility::WriteAllBytesAsync(path, webRequest->Body());
    }
    catch(...) {
        error = Describe(std::current_exception());
        if(!texture) Analytic::SendBugsnagEvent("failed_load_image_from_internet");
    }
}

Task<> ImageLoader::Show(std::string file)
{
    texture = New<Texture>(co_await OnWorker([file = std::move(file)] { return Pixels::Decode(file, LargestSide); }));
}

// ---- Pictures that can be awaited

bool ImageSource::CanLoad() const { return DownloadManager::Instance()->CanLoad(); }

Task<Held<Texture>> ImageSource::LoadImage(std::string url, bool saveToCache)
{
    auto loader = DownloadManager::Instance()->GetImageLoader(url, saveToCache);
    loader->Load();
    co_await Until([loader] { return loader->IsDone(); });
    if(auto texture = loader->Texture2D()) co_return texture; // even if it couldn't be stored
    if(loader->Error().ends_with(" 404")) throw ImageNotFound(loader->Error());
    throw std::runtime_error(loader->Error());
}

}
