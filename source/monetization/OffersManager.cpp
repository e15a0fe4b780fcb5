#include "monetization/OffersManager.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(OffersManager);

void OffersManager::Initialize(OffersMode, const ITagConfigProvider&, Ref<PaymentManager>, Ref<Player>, Ref<PopupsManager>, Ref<PlayFabManager>,
    Ref<ResourcesQueue>, Ref<DownloadManager>, const PrivacyData&)
{
    mode = OffersMode::Disabled;
}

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
