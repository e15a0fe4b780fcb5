/*
 * Chooses the light or the full mode from the memory size, a flag of the device bridge and the
 * processor cores that a text file lists.
 */
#include "core/AndroidLowResourcesDeviceDetector.h"
#include "core/BrivoBridge.h"
#include "core/Logger.h"
#include "engine/Files.h"
#include "engine/Format.h"
#include "engine/Platform.h"
#include <sstream>

namespace bingo {

using namespace engine;

namespace { constexpr int LittleMemory = 1024; } // megabytes

AndroidLowResourcesDeviceDetector::AndroidLowResourcesDeviceDetector(const std::vector<std::string>& cores, std::string processorFile)
    : processorFile(std::move(processorFile))
{
    for(auto& core : cores) weakCores.push_back(LowerCase(core));
}

ApplicationModes AndroidLowResourcesDeviceDetector::GetApplicationMode() const
{
    // Without a bridge the flag counts as false.
    auto device = BrivoBridge::Instance();
    return {GetMainApplicationMode(engine::Platform::TotalMegabytes(), device && device->IsLowRamDevice())};
}

ApplicationMode AndroidLowResourcesDeviceDetector::GetMainApplicationMode(int totalMegabytes, bool isLowRamDevice) const
{
    // The file is read only if neither the memory nor the flag has decided. Exactly 1024 megabytes
    // still means Light.
    return totalMegabytes <= LittleMemory || isLowRamDevice || IsLowResourcesDevice() ? ApplicationMode::Light : ApplicationMode::Full;
}

bool AndroidLowResourcesDeviceDetector::IsLowResourcesDevice() const
{
    if(weakCores.empty()) return false;
    std::string text;
    // A failed read leaves the text empty, so no core matches and the device doesn't count as
    // weak.
    try { text = Files::Read(processorFile); }
    catch(const std::exception& failure) {
        Logger::LogErrorFormat("Failed to read CPU info file at {0} with exception {1}", "UNGROUPED", {processorFile, failure.what()});
    }
    // Both sides are in lower case, so a core given as 0xD03 is found in the line "CPU part :
    // 0xd03".
    std::istringstream lines(LowerCase(text));
    for(std::string line; std::getline(lines, line);)
        if(line.find("cpu part") != std::string::npos
            && std::ranges::any_of(weakCores, [&](auto& core) { return line.find(core) != std::string::npos; })) return true;
    return false;
}

}
