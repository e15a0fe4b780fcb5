#include "core/BrivoBridge.h"
#include "core/InstallReferrerHandler.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(BrivoBridge);

void BrivoBridge::UniqueAwake()
{
    if(!InstallReferrerHandler::WasInstallReferrerChecked()) OnReferrerFetched("");
}

void BrivoBridge::OnReferrerFetched(std::string referrer)
{
    isReferrerFetched = true;
    referrerString = std::move(referrer);
    InstallReferrerFetched();
}

}
