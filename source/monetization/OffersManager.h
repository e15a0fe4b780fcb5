#pragma once
#include "core/ApplicationModes.h"
#include "core/Singleton.h"
#include "engine/Template.h"
#include "monetization/ScenarioLocation.h"
#include "services/Advertising.h"

namespace bingo {

class ITagConfigProvider;
struct PrivacyData;

// Offers and advertisements. Where the player can earn something by looking at one, the fair hangs up a poster of its own;
// nobody is ever made to look. In its disabled mode there is nothing at all.
class OffersManager : public Singleton<OffersManager> {
public:
    void Initialize(OffersMode mode);
    void InitializeAdProviders(const std::string& adMediationPlatform);
    void SetTags(const ITagConfigProvider& tags);
    void UpdateConsent(const PrivacyData& privacyData);
    void BlockAd(bool blocked, const std::string& reason, float plannedDurationSeconds);

    bool BlockOffers = false; // nothing comes between a new player and what he is being shown
    virtual bool CanShowOffer(ScenarioLocation location) const;
    virtual Task<bool> ShowOfferAsync(ScenarioLocation location); // true when the player has seen it to its end

    OffersMode Mode() const { return mode; }
    bool KnowsLocalPopups() const { return !localPopups.empty(); }
    const Mould* TryGetLocalPopup(const std::string& name) const; // of those that ship

private:
    OffersMode mode = OffersMode::Disabled;
    Held<Advertising> advertising;
    std::vector<Template<>> localPopups;

    BOOST_DESCRIBE_CLASS(OffersManager, (Component), (), (), (localPopups))
};

}
