/*
 * Loads pictures by address, one at a time, and tells the views through events. AddUrl counts the
 * links to an address and queues it if it is new or has used up its attempts; RemoveUrl drops the
 * entry with the last link. A single routine works on the front of the queue until the queue is
 * empty, and Start launches it again when needed. The entry can vanish while its picture is
 * loading, so OnFinished looks it up afresh.
 */
#include "content/ImageLoadersQueue.h"
#include "content/DownloadManager.h"
#include "content/ILoader.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(ImageLoadersQueue);

void ImageLoadersQueue::AddUrl(const std::string& url, bool cached)
{
    if(url.empty()) return;
    auto [entry, isNew] = imagesByUrl.try_emplace(url);
    auto& image = entry->second;
    ++image.LinksCount;
    if(isNew || image.NumberOfErrors >= MostAttempts) { // a new request tries a failed picture again
        image.Cached = cached;
        image.NumberOfErrors = 0;
        imagesQueue.push_back(url);
        Start();
    }
    else if(auto texture = image.Texture) Loaded(url, texture);
}

void ImageLoadersQueue::RemoveUrl(const std::string& url)
{
    auto found = imagesByUrl.find(url);
    if(found == imagesByUrl.end() || --found->second.LinksCount > 0) return;
    imagesByUrl.erase(found);
    std::erase(imagesQueue, url);
}

void ImageLoadersQueue::Start()
{
    // The check of the handle keeps a second LoadAll from running beside the first and loading the
    // same front entry.
    if(!imagesQueue.empty() && IsActive() && (!loading || loading->IsDone())) loading = StartRoutine(LoadAll());
}

Routine ImageLoadersQueue::LoadAll()
{
    for(;;) {
        co_await NextFrame();
        if(imagesQueue.empty()) co_return;
        // A copy, because RemoveUrl may erase the queue's own string while the loader is at work.
        auto url = imagesQueue.front();
        auto loader = DownloadManager::Instance()->GetImageLoader(url, imagesByUrl.at(url).Cached);
        loader->Load();
        while(!loader->IsDone()) co_await NextFrame();
        OnFinished(url, *loader);
    }
}

void ImageLoadersQueue::OnFinished(const std::string& url, const ILoader& loader)
{
    auto found = imagesByUrl.find(url);
    if(found == imagesByUrl.end()) return; // nobody wants it any more
    std::erase(imagesQueue, url);
    auto& image = found->second;
    auto report = [](const std::exception_ptr& failure) { LogError("a view of a picture failed: {}", Describe(failure)); };
    if(loader.Error().empty()) {
        image.Texture = loader.Texture2D();
        // The texture comes from the loader and not from image, since a listener may call
        // RemoveUrl and so destroy the entry.
        return Loaded.RaiseGuarded(report, url, loader.Texture2D());
    }
    // After the first failure the count is 1, and the address goes to the back of the queue. After
    // the second it is 2, and the address stays out until AddUrl is called for it again.
    if(++image.NumberOfErrors < MostAttempts) imagesQueue.push_back(url);
    Error.RaiseGuarded(report, url, loader.Error());
}

}
