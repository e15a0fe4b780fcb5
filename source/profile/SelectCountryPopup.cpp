/*
 * Shows the countries and stores the flag the player picks. AskPlayer opens the popup, waits until
 * it closes and writes its Country to the personal data. Until then a tap changes only the chosen
 * code and the ticks. OK copies that code to Country, so closing in another way stores the old one
 * again.
 */
#include "profile/SelectCountryPopup.h"
#include "content/BundleKeepers.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "model/Player.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(CountryView);
REGISTER(CountryItem);
REGISTER(CountriesList);
REGISTER(SelectCountryPopupController);

Ref<SelectCountryPopupController> ShowSelectCountryPopup(const std::string& countryCode)
{
    return PopupsManager::Instance()->Open<SelectCountryPopupController>("ProfileSettingsFlag", PopupMode::Default,
        [&](auto& popup) { popup.Setup(countryCode); });
}

// ---- The list

void CountryView::Show(const Country& country, const std::string& chosen)
{
    code = country.Code;
    FlagSpriteHelper::Apply(flag, code);
    countryName->SetText(country.Name);
    ShowChosen(chosen);
}

void CountryView::OnCountryClick() { GetAbove<SelectCountryPopupController>()->Choose(code); }
void CountryItem::InitializeView(CountryView& view) { view.Show(Model(), GetAbove<SelectCountryPopupController>()->Chosen()); }

void CountriesList::ScrollTo(const std::string& code)
{
    auto found = std::ranges::find(Items(), code, [](auto& item) { return item->Model().Code; });
    // A code that isn't in the list leaves the scroll where it is.
    if(found == Items().end()) return;
    // Moves the content by the row's own offset: a row at -300 lifts it by 300. For the last rows
    // that may go past the end, so the list is then brought back within its bounds.
    scrollView->MoveBy({0, -(*found)->Owner().Position().y});
    scrollView->ForgetBounds();
    scrollView->RestrictWithinBounds(true);
}

void CountriesList::ShowChosen(const std::string& code)
{
    // Only existing views need this; a row shown later asks the popup for its chosen code in
    // InitializeView.
    for(auto& view : viewsPool->Objects()) view->ShowChosen(code);
}

// ---- The popup

void SelectCountryPopupController::Setup(const std::string& countryCode) { Country = chosen = countryCode; }

Task<> SelectCountryPopupController::AskPlayer(CancelToken token)
{
    if(!FlagsBundleKeeper::AreFlagsHere()) {
        TryShowCheckInternetConnectionPopup(true);
        co_return;
    }
    auto& personal = Player::Instance()->PersonalData();
    if(auto popup = co_await Closed(ShowSelectCountryPopup(personal.CountryCode), token))
        personal.Set(&PersonalDataFields::CountryCode, popup->Country);
}

void SelectCountryPopupController::OnFirstFrame()
{
    AnimatedPopupController::OnFirstFrame();
    // ScrollTo searches the items, so they must be added first.
    list->AddItems(CountryCodes::Countries());
    list->ScrollTo(chosen);
}

void SelectCountryPopupController::Choose(const std::string& code)
{
    AudioManager::PlaySound("TabClick");
    chosen = code;
    list->ShowChosen(chosen);
}

void SelectCountryPopupController::OnOkClick()
{
    Country = chosen;
    HideInternal(true);
}

}
