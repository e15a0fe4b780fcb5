#include "monetization/VIPPopups.h"
#include "core/Application.h"
#include "monetization/OffersManager.h"
#include "system/LegalPopups.h"
#include "ui/MessagePopup.h"
#include "ui/PopupsManager.h"

namespace bingo {

void OfferVIPClub()
{
    auto offers = OffersManager::Instance();
    if(offers->IsOfferShowing() || offers->EnterToOfferLocation(ScenarioLocation::VIP)) return; // a second tap may come before the offer is seen
    if(Application::Instance()->Mode().main == ApplicationMode::WithoutConsent) ShowConsentRequiredPopup();
    else TryShowCheckInternetConnectionPopup(true);
}

Ref<MessagePopupController> ShowWelcomeToVipClub(std::int64_t bonus, const Mould& loaded)
{
    auto text = bonus > 0 ? fmt::format("The golden rooms are open for you, and {} power-ups are yours.", bonus)
        : "The golden rooms are open for you.";
    auto setUp = [&](auto& popup) { popup.Initialize("Welcome!", text, "Thank you"); };
    return PopupsManager::Instance()->Open<MessagePopupController>("WelcomeToTheVIPClub", PopupMode::Unique, setUp, loaded);
}

}
