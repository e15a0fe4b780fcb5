#include "core/ApplicationModes.h"
#include "core/Configuration.h"
#include "core/PrivacyData.h"

namespace bingo {

void ApplicationModes::ApplySettings()
{
    bool hasServer = Configuration::IsServiceOn("GAME_SERVER");
    if(!hasServer) playfabMode = PlayfabMode::Disabled;
    if(!hasServer || !Configuration::IsServiceOn("FRIENDS")) friendsMode = FriendsMode::Disabled; // they meet there
    if(!Configuration::IsServiceOn("NOTIFICATIONS")) notificationsMode = NotificationsMode::Disabled;
}

void ApplicationModes::ApplyPrivacySettings(const PrivacyData& privacyData)
{
    if(privacyData.HasValidPublisherConsent()) return;
    main = ApplicationMode::WithoutConsent;
    offersMode = OffersMode::Disabled;
    playfabMode = PlayfabMode::Disabled;
    notificationsMode = NotificationsMode::Disabled;
    friendsMode = FriendsMode::Disabled;
}

}
