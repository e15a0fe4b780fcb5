/*
 * Opens the legal popups and handles their clicks. The policy popup opens the linked pages through
 * PrivacyPolicyManager and only reports the player's choice to analytics; storing an acceptance is
 * left to that manager, which waits for the popup's result. The legal page shows a text from the
 * resources, and the consent popup passes its button on to PrivacyOptionsShower.
 */
#include "system/LegalPopups.h"
#include "analytics/Analytic.h"
#include "core/Application.h"
#include "engine/Class.h"
#include "engine/Resources.h"
#include "engine/Screen.h"
#include "system/PrivacyOptionsShower.h"
#include "system/PrivacyPolicyManager.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(PrivacyPolicyAndTermsOfUsePopupController);
REGISTER(LegalPagePopupController);
REGISTER(ConsentRequiredPopupController);

// ---- The policy and the terms

Ref<PrivacyPolicyAndTermsOfUsePopupController> ShowPrivacyPolicyAndTermsOfUsePopup()
{
    return PopupsManager::Instance()->Open<PrivacyPolicyAndTermsOfUsePopupController>("PrivacyPolicyAndTermsOfUse", PopupMode::Default);
}

Ref<PrivacyPolicyAndTermsOfUsePopupController> ShowTermsAndPrivacyUpdatePopup()
{
    // The same controller serves another layout, so links, acceptance and refusal work as in the
    // first popup.
    return PopupsManager::Instance()->Open<PrivacyPolicyAndTermsOfUsePopupController>("TermsAndPrivacyUpdate", PopupMode::Default);
}

void PrivacyPolicyAndTermsOfUsePopupController::OnTextClick()
{
    // A touch beside both links matches neither name below and does nothing.
    auto link = text->LinkAt(screen.TouchPosition());
    auto gate = PrivacyPolicyManager::Instance();
    if(link == "policy") {
        Analytic::SendEvent("privacy_policy_open_privacy_policy");
        gate->OpenPrivacyPolicy();
    } else if(link == "terms") {
        Analytic::SendEvent("privacy_policy_open_terms_of_use");
        gate->OpenTermsOfUse();
    }
}

void PrivacyPolicyAndTermsOfUsePopupController::OnOkClick()
{
    MessagePopupController::OnOkClick();
    Analytic::SendEvent("privacy_policy_accept");
}

void PrivacyPolicyAndTermsOfUsePopupController::OnCloseClicked()
{
    Analytic::SendEvent("privacy_policy_decline");
    // The popup isn't hidden here, so it is still there if the player decides to stay. The handler
    // can't wait, so the question runs on by itself.
    AskToLeave().Forget();
}

Task<> PrivacyPolicyAndTermsOfUsePopupController::AskToLeave()
{
    using Question = ConfirmGameExitPopupController;
    // The token ties the question to this popup: if the popup is destroyed, the wait is cancelled.
    auto answer = co_await Question::Ask("Please accept our Terms to play.\nIf you don’t agree, the game will close.", DestroyToken(),
        "Wait a Moment");
    // Any answer but Quit changes nothing, and the player is back at the terms.
    if(answer == Question::Result::Quit) Application::Instance()->QuitWithDelay();
}

Ref<LegalPagePopupController> ShowLegalPagePopup(const std::string& heading, const std::string& page)
{
    // The lambda captures by reference, so it is valid only while this call runs.
    return PopupsManager::Instance()->Open<LegalPagePopupController>("LegalPage", PopupMode::Unique,
        [&](auto& popup) { popup.Setup(heading, page); });
}

void LegalPagePopupController::Setup(const std::string& heading, const std::string& page)
{
    title->SetText(heading);
    // A page that can't be found gives an empty text instead of an error.
    text->SetText(Resources::Text("Legal/" + page).value_or(""));
    // Has to follow SetText, because the height is measured from the new words. The width stays as
    // it was.
    text->SetSize({text->Size().x, text->WordsSize().y}); // the scroll view needs the real height
}

// ---- Consent

Ref<ConsentRequiredPopupController> ShowConsentRequiredPopup()
{
    return PopupsManager::Instance()->Open<ConsentRequiredPopupController>("ConsentRequired", PopupMode::Unique);
}

Ref<MessagePopupController> ShowConsentRestartRequiredPopup()
{
    // Needs no class of its own: only the layout differs from a plain message.
    return PopupsManager::Instance()->Open<MessagePopupController>("ConsentRestartRequired", PopupMode::Unique);
}

void ConsentRequiredPopupController::OnConsentOptionsClick() { PrivacyOptionsShower::Show(*this); }

}
