#pragma once
#include "engine/Common.h"

namespace engine {

// The device, as far as the game asks about it.
class Platform {
public:
    // Hands an address to the system's opener, as one argument and without a shell. Only web and mail addresses.
    static bool OpenUrl(const std::string& url);
    static const std::string& LastOpenedUrl(); // of play scripts, where nothing is really opened
    static void SetOpensNothing(bool value);

    static void CopyText(const std::string& text); // for other programs to paste

    static std::string OperatingSystem();
    static std::string DeviceModel();
    static std::string DeviceId(); // the same at each start, and of use to nobody but this game; empty when there is none
    static int TotalMegabytes();
    static int UsedMegabytes();
    static std::string Locale(); // "en_US"; "en" when the device says nothing
};

}
