#pragma once
#include "core/ApplicationModes.h"

namespace bingo {

// Knows the devices that are too weak for the full game: they have little memory, or one of the named processor cores.
class AndroidLowResourcesDeviceDetector {
public:
    explicit AndroidLowResourcesDeviceDetector(const std::vector<std::string>& cores, std::string processorFile = "/proc/cpuinfo");

    ApplicationModes GetApplicationMode() const;
    ApplicationMode GetMainApplicationMode(int totalMegabytes, bool isLowRamDevice = false) const;
    bool IsLowResourcesDevice() const;

private:
    std::vector<std::string> weakCores;
    std::string processorFile;
};

}
