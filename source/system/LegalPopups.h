#pragma once
#include "ui/MessagePopup.h"

namespace bingo {

// Asks the player to accept the privacy policy and the terms. The text has links to both. If he declines, he can only quit.
class PrivacyPolicyAndTermsOfUsePopupController : public MessagePopupController {
public:
    void OnTextClick();
    void OnOkClick() override;

protected:
    void OnCloseClicked() override;

private:
    Task<> AskToLeave();

    BOOST_DESCRIBE_CLASS(PrivacyPolicyAndTermsOfUsePopupController, (MessagePopupController), (OnTextClick), (), ())
};
Ref<PrivacyPolicyAndTermsOfUsePopupController> ShowPrivacyPolicyAndTermsOfUsePopup();
Ref<PrivacyPolicyAndTermsOfUsePopupController> ShowTermsAndPrivacyUpdatePopup();

// Shows a legal text that has no web address. Its file lies in resources/Legal.
class LegalPagePopupController : public AnimatedPopupController {
public:
    void Setup(const std::string& heading, const std::string& page);

private:
    Ref<Label> title, text;
    BOOST_DESCRIBE_CLASS(LegalPagePopupController, (AnimatedPopupController), (), (), (title, text))
};
Ref<LegalPagePopupController> ShowLegalPagePopup(const std::string& heading, const std::string& page);

// A part of the game needs a consent that the player hasn't given. The popup leads to his privacy options.
class ConsentRequiredPopupController : public AnimatedPopupController {
public:
    void OnConsentOptionsClick();

private:
    BOOST_DESCRIBE_CLASS(ConsentRequiredPopupController, (AnimatedPopupController), (OnConsentOptionsClick), (), ())
};
Ref<ConsentRequiredPopupController> ShowConsentRequiredPopup();
Ref<MessagePopupController> ShowConsentRestartRequiredPopup();

}
