#pragma once
#include "engine/Drawing.h"
#include "engine/Task.h"

namespace bingo {

// There is no picture at that address, so that another attempt is useless.
struct ImageNotFound : std::runtime_error { using std::runtime_error::runtime_error; };

// Fetches single pictures, from the device if they were kept there, else from the web.
class IImageSource {
public:
    virtual ~IImageSource() = default;
    virtual bool CanLoad() const = 0; // online, and there is room on the disk
    virtual engine::Task<engine::Held<engine::Texture>> LoadImage(std::string url, bool saveToCache) = 0;
};

}
