#pragma once
#include "engine/Component.h"
#include "engine/Drawing.h"

namespace bingo {

using namespace engine;

class BingoConfig;
class IImageSource;

// The player's own avatar and its frame, for every screen that shows them: one of each, for the whole run. A view
// asks for the picture it wants when another one is here, and listens for its coming.
class PlayerTexturesCache : public Component {
public:
    void Initialize(Held<IImageSource> images, const BingoConfig& config);

    void LoadAvatar(const std::string& url);   // always anew; what was on its way is forgotten
    void LoadFrame(const std::string& frame);  // a file of the frames server; none: no frame
    void WantAvatar(const std::string& url) { if(!avatar.Brings(url)) LoadAvatar(url); } // unless it is here, or on its way
    void WantFrame(const std::string& name) { if(!frame.Brings(name)) LoadFrame(name); }
    const std::string& AvatarUrl() const { return avatar.name; } // of the one here, or on its way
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
