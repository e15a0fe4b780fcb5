#include "monetization/OffersManager.h"
#include "core/Configuration.h"
#include "engine/Class.h"
#include "monetization/PracticeAdvert.h"

namespace bingo {

REGISTER(OffersManager);

void OffersManager::Initialize(OffersMode newMode)
{
    mode = newMode;
    if(Configuration::IsServiceOn("ADVERTISING")) advertising = New<PracticeAdvertising>();
}

bool OffersManager::CanShowOffer(ScenarioLocation location) const
{
    if(BlockOffers || !advertising) return false;
    static const std::set<ScenarioLocation> rewarded{ScenarioLocation::X2RoundRewards, ScenarioLocation::NewLevelCollectX2, ScenarioLocation::MissedYesterday,
        ScenarioLocation::DailyBonusCollectX2, ScenarioLocation::FinishWheelMinigame, ScenarioLocation::FreeExtraTimePopup};
    return mode == OffersMode::Full && rewarded.contains(location);
}

Task<bool> OffersManager::ShowOfferAsync(ScenarioLocation location)
{
    if(!CanShowOffer(location)) co_return false;
    auto placement = std::to_string(int(location));
    try {
        co_await Under(DestroyToken(), advertising->Load(Advertising::Kind::Rewarded, placement));
        auto outcome = co_await Under(DestroyToken(), advertising->Show(Advertising::Kind::Rewarded, placement));
        co_return outcome.isRewardEarned;
    }
    catch(const Advertising::Failure&) { co_return false; } // there is none now
}

// No advertiser is asked: the posters are the fair's own. They follow nobody, and come only when the player calls for one.
void OffersManager::InitializeAdProviders(const std::string&) {}
void OffersManager::SetTags(const ITagConfigProvider&) {}
void OffersManager::UpdateConsent(const PrivacyData&) {}
void OffersManager::BlockAd(bool, const std::string&, float) {}

const Mould* OffersManager::TryGetLocalPopup(const std::string& name) const
{
    auto found = std::find_if(localPopups.begin(), localPopups.end(), [&](auto& popup) { return popup.Object().Name() == name; });
    return found == localPopups.end() ? nullptr : &*found;
}

}
