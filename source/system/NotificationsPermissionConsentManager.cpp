#include "system/NotificationsPermissionConsentManager.h"
#include "analytics/FirebaseAnalytic.h"
#include "core/PersistenceManager.h"

namespace bingo {

namespace {

constexpr auto PERSISTENCE_KEY = "NotificationsPermissionConsent";

void Remember()
{
    PersistenceManager::SetBool(PERSISTENCE_KEY, true);
    PersistenceManager::Save();
}

}

bool NotificationsPermissionConsentManager::Check()
{
    if(!centre->NeedsPermission()) return Remember(), false;
    if(PersistenceManager::GetBool(PERSISTENCE_KEY, false)) return false;
    Ask().Forget();
    return true;
}

Task<> NotificationsPermissionConsentManager::Ask()
{
    co_await centre->RequestPermission();
    co_await NextFrame(); // who asked has to hear it
    Remember();
    Finished();
}

}
