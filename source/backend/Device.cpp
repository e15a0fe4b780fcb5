/*
 * Gives this installation a lasting id and describes the device by a digest of it. The first
 * request generates the id and stores it; later ones read it back, so it stays the same between
 * runs.
 */
#include "backend/Device.h"
#include "core/PersistenceManager.h"
#include "engine/Codecs.h"
#include "engine/Platform.h"

namespace bingo {

namespace {

constexpr auto IdentityKey = "DeviceIdentity";
constexpr auto Placeholder = "000000"; // the id of machines that don't tell theirs

}

std::string DeviceIdentity::GetDeviceId()
{
    auto id = PersistenceManager::GetString(IdentityKey, "");
    if(!id.empty()) return id;
    id = GenerateId();
    PersistenceManager::SetString(IdentityKey, id);
    // Saved at once, since a generated id that got lost would be replaced by a different one.
    PersistenceManager::Save();
    return id;
}

std::string DeviceIdentity::GenerateId()
{
    auto id = engine::Platform::DeviceId();
    if(!id.empty() && id != Placeholder) return id;
    id = engine::NewGuid();
    // The positions count the dashes already inserted, so they must ascend: 32 digits become
    // groups of 8, 4, 4, 4 and 12.
    for(auto at : {8, 13, 18, 23}) id.insert(std::size_t(at), "-");
    return id;
}

std::string DeviceIdentity::Digest(const std::string& deviceId) { return engine::Sha256("device:" + deviceId); }

bool DeviceIdentity::IsThis(const Device& device)
{
    auto id = GetDeviceId();
    return device.Id == Digest(id) || device.Id == id;
}

Device PlayFabDeviceUtility::ThisDevice()
{
    return {DeviceIdentity::Digest(DeviceIdentity::GetDeviceId()), engine::Platform::DeviceModel(), engine::Platform::OperatingSystem()};
}

}
