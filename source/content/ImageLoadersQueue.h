#pragma once
#include "engine/Component.h"
#include "engine/Drawing.h"

namespace bingo {

using namespace engine;

class ILoader;

// Loads the pictures of other players, one after the other. Views that want the same one share it, and it is released with the
// last of them. One that fails is tried once more.
class ImageLoadersQueue : public Component {
public:
    Event<const std::string&, const Held<Texture>&> Loaded; // raised inside AddUrl if the picture is loaded already
    Event<const std::string&, const std::string&> Error;    // raised for each failed attempt

    void AddUrl(const std::string& url, bool cached); // cached: it is kept on the device
    void RemoveUrl(const std::string& url);           // as often as it was added

protected:
    void OnEnabled() override { Start(); }

private:
    static constexpr int MostAttempts = 2;
    struct Image {
        bool Cached = false;
        int LinksCount = 0, NumberOfErrors = 0;
        Held<engine::Texture> Texture;
    };
    void Start();
    Routine LoadAll();
    void OnFinished(const std::string& url, const ILoader& loader);

    std::map<std::string, Image> imagesByUrl;
    std::vector<std::string> imagesQueue; // the first one is being loaded
    RoutineHandle loading;

    BOOST_DESCRIBE_CLASS(ImageLoadersQueue, (Component), (), (), ())
};

}
