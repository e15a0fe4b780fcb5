#include "core/ApplicationModes.h"
#include "core/PrivacyData.h"

namespace bingo {

void ApplicationModes::ApplyPrivacySettings(const PrivacyData& privacyData)
{
    if(privacyData.HasValidPublisherConsent()) return;
    main = ApplicationMode::WithoutConsent;
    SwitchServicesOff();
}

void ApplicationModes::SwitchServicesOff()
{
    offersMode = OffersMode::Disabled;
    playfabMode = PlayfabMode::Disabled;
    notificationsMode = NotificationsMode::Disabled;
    friendsMode = FriendsMode::Disabled;
}

}
