/*
 * Loads two pictures, each in a slot that holds its name, texture and running routine. Load resets
 * the slot and starts Fetch, which fills the texture and raises the event. Initialize must come
 * first, since LoadFrame reads config and Fetch uses images.
 */
#include "model/PlayerTexturesCache.h"
#include "core/BingoConfig.h"
#include "engine/Class.h"
#include "model/IImageSource.h"

namespace bingo {

REGISTER(PlayerTexturesCache);

void PlayerTexturesCache::Initialize(Held<IImageSource> newImages, const BingoConfig& newConfig)
{
    images = newImages;
    config = &newConfig;
}

void PlayerTexturesCache::LoadAvatar(const std::string& url) { Load(avatar, url, url, 5); }

void PlayerTexturesCache::LoadFrame(const std::string& name)
{
    // The name may come from somebody else's profile, so it must not lead to another address.
    bool isFile = name.find_first_of("/\\?#%") == std::string::npos && name.find("..") == std::string::npos;
    Load(frame, name, config->FramesConfig.Server + (isFile ? name : "default.png"), 2);
}

void PlayerTexturesCache::Load(Slot& picture, const std::string& name, const std::string& url, int attempts)
{
    // The old routine writes into this same slot, so without the stop its picture could land under
    // the new name.
    StopRoutine(picture.loading);
    picture = {name, nullptr, nullptr};
    if(!name.empty()) picture.loading = StartRoutine(Fetch(picture, url, attempts));
}

// The url is taken by value because the routine outlives the caller's string.
Routine PlayerTexturesCache::Fetch(Slot& picture, std::string url, int attempts)
{
    for(int attempt = 0; attempt < attempts; ++attempt) {
        bool isMissing = false;
        try { picture.texture = co_await images->LoadImage(url, true); }
        catch(const ImageNotFound&) { isMissing = true; }
        catch(const std::exception&) {} // try again
        if(picture.texture) {
            (&picture == &avatar ? AvatarLoaded : FrameLoaded)();
            co_return;
        }
        // Only the avatar gives up at once; a missing frame uses up its attempts.
        if(isMissing && &picture == &avatar) {
            AvatarLoadingError404();
            co_return;
        }
        co_await Until([this] { return images->CanLoad(); });
    }
}

}
