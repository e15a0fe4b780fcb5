#pragma once
#include "engine/Component.h"
#include "engine/Drawing.h"

namespace bingo {

using namespace engine;

class BingoConfig;
class IImageSource;

// The player's own avatar and frame, loaded once for all screens. A view that finds another picture here than it needs asks
// for its own and waits for the event.
class PlayerTexturesCache : public Component {
public:
    void Initialize(Held<IImageSource> images, const BingoConfig& config);

    void LoadAvatar(const std::string& url);   // loads it again in any case, and drops a load that still runs
    void LoadFrame(const std::string& frame);  // a file on the frames server; empty: no frame
    void WantAvatar(const std::string& url) { if(!avatar.Brings(url)) LoadAvatar(url); } // unless it is here or on its way
    void WantFrame(const std::string& name) { if(!frame.Brings(name)) LoadFrame(name); }
    const std::string& AvatarUrl() const { return avatar.name; } // of the picture that is here or on its way
    const std::string& Frame() const { return this->frame.name; }
    const Held<Texture>& AvatarTexture() const { return avatar.texture; }
    const Held<Texture>& FrameTexture() const { return frame.texture; }
    bool IsAvatarLoading() const { return avatar.IsLoading(); }
    bool IsFrameLoading() const { return frame.IsLoading(); }

    Event<> AvatarLoaded, FrameLoaded;
    Event<> AvatarLoadingError404; // the guest's avatar takes its place

private:
    struct Slot {
        std::string name;
        Held<Texture> texture;
        RoutineHandle loading;
        bool IsLoading() const { return loading && !loading->IsDone(); }
        bool Brings(const std::string& wanted) const { return name == wanted && (texture || IsLoading()); }
    };
    void Load(Slot& picture, const std::string& name, const std::string& url, int attempts);
    Routine Fetch(Slot& picture, std::string url, int attempts);

    Slot avatar, frame;
    Held<IImageSource> images;
    Ref<const BingoConfig> config;

    BOOST_DESCRIBE_CLASS(PlayerTexturesCache, (Component), (), (), ())
};

}
