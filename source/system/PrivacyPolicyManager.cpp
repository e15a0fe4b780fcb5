#include "system/PrivacyPolicyManager.h"
#include "core/BingoResourcesManager.h"
#include "core/ScenesManager.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(PrivacyPolicyManager);

namespace {
constexpr auto Consent = "GDPRConsent";
}

int PrivacyPolicyManager::Version() { return BingoResourcesManager::Instance()->GetRequiredObjectByTag<int>("privacy_policy_version"); }
bool PrivacyPolicyManager::IsAccepted() const { return Player::Instance()->Statistic().PrivacyPolicyVersion >= Version(); }

void PrivacyPolicyManager::OnFirstFrame() { ScenesManager::Instance()->LevelLoaded.Add(this, &PrivacyPolicyManager::OnLevelLoaded); }

void PrivacyPolicyManager::OnLevelLoaded()
{
    if(!IsAccepted()) Ask().Forget();
}

Task<> PrivacyPolicyManager::Ask()
{
    while(!IsAccepted()) {
        auto popup = PopupsManager::Instance()->Open<MessagePopupController>("PrivacyPolicy", PopupMode::Unique, [](auto&) {});
        if(!popup) co_return; // the next scene asks again
        if((co_await WaitHiddenEventAsync(Held(popup.Get()), DestroyToken()))->IsOk())
            Player::Instance()->Statistic().AddPrivacyPolicyConsent({Consent}, Version());
    }
}

}
