#pragma once
#include "engine/Common.h"

namespace bingo {

struct PrivacyData;

enum class ApplicationMode { Light, Full, WithoutConsent };
enum class PlayfabMode { Enabled, Disabled };
enum class NotificationsMode { Enabled, Disabled };
enum class FriendsMode { Enabled, Disabled };
enum class OffersMode { Full, Light, Disabled };
enum class Platform { Android, IOS, Metro, WebGL, Amazon, Manual };
BOOST_DESCRIBE_ENUM(Platform, Android, IOS, Metro, WebGL, Amazon, Manual)

// How much the game may do in this run: less on a weak device, and no service without the player's consent.
struct ApplicationModes {
    ApplicationMode main = ApplicationMode::Full;
    PlayfabMode playfabMode = PlayfabMode::Enabled;
    NotificationsMode notificationsMode = NotificationsMode::Enabled;
    FriendsMode friendsMode = FriendsMode::Enabled;
    OffersMode offersMode = OffersMode::Full;

    void ApplySettings(); // from the services' switches
    void ApplyPrivacySettings(const PrivacyData& privacyData);
};

}
