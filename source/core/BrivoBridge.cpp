/*
 * Reports an empty referrer on waking, unless one was checked before, and answers questions about
 * the device from what this game knows of itself.
 */
#include "core/BrivoBridge.h"
#include "core/Configuration.h"
#include "core/InstallReferrerHandler.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(BrivoBridge);

void BrivoBridge::UniqueAwake()
{
    if(!InstallReferrerHandler::WasInstallReferrerChecked()) OnReferrerFetched("");
}

bool BrivoBridge::IsAppInstalled(const std::string& packageId) const { return packageId == Configuration::Instance().bundleIdentifier; }

void BrivoBridge::OpenStorageSettings() const { throw std::runtime_error("this device has no such page"); }

void BrivoBridge::OnReferrerFetched(std::string referrer)
{
    // Flag and text are set before the event, so that its listeners can already read them.
    isReferrerFetched = true;
    referrerString = std::move(referrer);
    InstallReferrerFetched();
}

}
