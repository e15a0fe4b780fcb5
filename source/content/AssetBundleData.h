#pragma once
#include "engine/Common.h"

namespace bingo {

// What the game knows of a content pack, loaded or not.
struct AssetBundleData {
    std::string Url, FileName; // a plain name: the last part of the address
    std::uint32_t Crc = 0;
    float Size = 0;            // megabytes to download
    bool Required = false;     // never leaves the device to make room

    bool NeedConsentForDownload() const { return Size > 0.001f; }
};

}
