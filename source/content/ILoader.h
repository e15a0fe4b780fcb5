#pragma once
#include "engine/Drawing.h"
#include "engine/Pack.h"

namespace bingo {

// Fetches one thing, once: a content pack or a picture. Started with Load, asked each frame until it is done.
class ILoader : public engine::Object {
public:
    virtual engine::Held<engine::Pack> AssetBundle() const = 0;
    virtual const std::string& Error() const = 0; // empty unless it has failed
    virtual const std::string& Url() const = 0;
    virtual bool IsDone() const = 0;
    virtual float Progress() const = 0; // 0 to 1
    virtual engine::Held<engine::Texture> Texture2D() const = 0;

    virtual void Load() = 0;
    virtual void Dispose() = 0; // stops the transfer and releases the result
};

}
