#pragma once
#include "ui/MessagePopup.h"

namespace bingo {

// The privacy policy and the terms, which the player reads behind two links in the text. Without his yes he can only leave.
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

// A text of ours that the player reads in the game: it has no address in the web. Its file lies in resources/Legal.
class LegalPagePopupController : public AnimatedPopupController {
public:
    void Setup(const std::string& heading, const std::string& page);

private:
    Ref<Label> title, text;
    BOOST_DESCRIBE_CLASS(LegalPagePopupController, (AnimatedPopupController), (), (), (title, text))
};
Ref<LegalPagePopupController> ShowLegalPagePopup(const std::string& heading, const std::string& page);

// A part of the game needs a consent that the player hasn't given. Here he finds his privacy options.
class ConsentRequiredPopupController : public AnimatedPopupController {
public:
    void OnConsentOptionsClick();

private:
    BOOST_DESCRIBE_CLASS(ConsentRequiredPopupController, (AnimatedPopupController), (OnConsentOptionsClick), (), ())
};
Ref<ConsentRequiredPopupController> ShowConsentRequiredPopup();
Ref<MessagePopupController> ShowConsentRestartRequiredPopup();

}
