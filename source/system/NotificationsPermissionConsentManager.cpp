/*
 * Asks for the permission to post notifications and stores that the question is settled. What is
 * stored isn't the player's answer: a refusal counts as settled too, and the actual permission is
 * read from NotificationCentre.
 */
#include "system/NotificationsPermissionConsentManager.h"
#include "analytics/FirebaseAnalytic.h"
#include "core/PersistenceManager.h"
#include "services/NotificationCentre.h"

namespace bingo {

namespace {

constexpr auto PERSISTENCE_KEY = "NotificationsPermissionConsent";

void Remember()
{
    PersistenceManager::SetBool(PERSISTENCE_KEY, true);
    PersistenceManager::Save();
}

}

bool NotificationsPermissionConsentManager::IsNotificationsAvailable()
{
    return FirebaseAnalytic::IsFirebaseAvailable() && PersistenceManager::GetBool(PERSISTENCE_KEY, false);
}

bool NotificationsPermissionConsentManager::HasNotificationsPermission() { return NotificationCentre::Instance()->IsPermitted(); }
void NotificationsPermissionConsentManager::OpenNotificationSettings() { NotificationCentre::Instance()->OpenSettings(); }

bool NotificationsPermissionConsentManager::Check()
{
    // A device that needs no permission is stored as settled, so that IsNotificationsAvailable can
    // become true there as well.
    if(!NotificationCentre::Instance()->NeedsPermission()) return Remember(), false;
    if(PersistenceManager::GetBool(PERSISTENCE_KEY, false)) return false;
    Ask().Forget();
    return true;
}

Task<> NotificationsPermissionConsentManager::Ask()
{
    co_await NotificationCentre::Instance()->RequestPermission();
    co_await NextFrame(); // Check() has to return before Finished
    // Stored only after the request has ended, so if the game is closed during it, the next Check
    // asks again.
    Remember();
    Finished();
}

}
