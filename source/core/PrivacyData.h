#pragma once
#include "engine/Common.h"

namespace bingo {

// What the player allows the advertising networks under European law.
struct GDPRData {
    bool GDPRApplies = false;
    int PolicyVersion = 1;
    bool ApplovinConsent = true, LiftoffConsent = true, EngineAdsConsent = true, ChartboostConsent = true, PangleDspConsent = true;
    bool InMobiConsent = true, MintegralConsent = true;
    bool HasValidPublisherConsent = true; // every purpose that the game itself needs
    bool CanUseId = true;
    bool operator==(const GDPRData&) const = default;

    std::string GetPolicyVersionString() const { return fmt::format("v{}.0.0", GDPRApplies ? PolicyVersion : 1); }
};

// His choice under the laws of the United States: whether his data may be sold.
struct UsConsent {
    bool Applies = false, DoNotSell = false;
    bool operator==(const UsConsent&) const = default;
};

struct PrivacyData {
    GDPRData Gdpr;
    UsConsent Us;
    bool HasValidPublisherConsent() const { return Gdpr.HasValidPublisherConsent; }
    bool operator==(const PrivacyData&) const = default;

    // From the strings that the consent service leaves in the preferences.
    static PrivacyData Read();
};

}
