#pragma once
#include "engine/Label.h"
#include "ui/PopupController.h"
#include "ui/RewardViews.h"

namespace bingo {

// A notice or a question. Only the Ok button counts as Ok; every other way out means Cancel.
class MessagePopupController : public AnimatedPopupController {
public:
    // An empty text leaves the one of the template. Without a text for Cancel, there is no such button.
    void Initialize(const std::string& title, const std::string& text, const std::string& ok, const std::string& cancel = "");
    bool IsOk() const { return isOk; }
    virtual void OnOkClick();

protected:
    Ref<Label> title, text, okLabel;
    Ref<SceneObject> okButton;
    Optional<Label> cancelLabel;
    Optional<SceneObject> cancelButton;

private:
    bool isOk = false;

    BOOST_DESCRIBE_CLASS(MessagePopupController, (AnimatedPopupController), (OnOkClick),
        (title, text, okLabel, okButton, cancelLabel, cancelButton), ())
};
Ref<MessagePopupController> ShowErrorMessagePopup(const std::string& message, const std::string& button, const std::string& title);
Ref<MessagePopupController> FindErrorMessage(); // the one that is open
void CloseErrorMessage(); // when it would cover a tutorial
Ref<MessagePopupController> ShowStorePurchaseErrorPopup();
Ref<MessagePopupController> ShowStoreConnectionErrorPopup();
Ref<MessagePopupController> ShowNotEnoughMoneyPopup(const std::string& money);
Ref<MessagePopupController> TryShowCheckInternetConnectionPopup(bool immediately);
Ref<MessagePopupController> ShowConfirmationPopupBig(const std::string& message, const std::string& button, const std::string& title,
    const std::string& cancelButton);

// Waits for the answer. A question that can't be asked isn't confirmed.
Task<bool> IsConfirmed(Ref<MessagePopupController> question, CancelToken token);

// A message from the owl, perhaps with a reward.
class NotificationPopupController : public MessagePopupController {
public:
    void Setup(const std::string& message, const std::string& button, const std::string& title, const RewardDictionary& reward);
    int SetDepth(int depth) override;

private:
    Ref<SceneObject> ribbon;
    Ref<RewardView> rewardView;

    BOOST_DESCRIBE_CLASS(NotificationPopupController, (MessagePopupController), (), (), (ribbon, rewardView))
};
Ref<NotificationPopupController> ShowNotificationMessageBox(const std::string& message, const std::string& button, const std::string& title,
    const RewardDictionary& reward = {}, PopupMode mode = PopupMode::Default);

// Does the player really want to leave? The first answer counts.
class ConfirmGameExitPopupController : public AnimatedPopupController {
public:
    enum class Result { Unknown, Resume, Quit };

    // Shows the question and waits for the answer.
    static Task<Result> Ask(std::string description, CancelToken token, std::string optionalTitle = "");
    void Initialize(const std::string& description, const std::string& optionalTitle);
    Result DialogResult() const { return result; }
    void OnResumeClick() { Answer(Result::Resume); }
    void OnQuitClick() { Answer(Result::Quit); }

protected:
    void OnCloseClicked() override {} // the back key is no answer

private:
    void Answer(Result value);

    Ref<Label> title, description, resumeLabel, quitLabel;
    Result result = Result::Unknown;

    BOOST_DESCRIBE_CLASS(ConfirmGameExitPopupController, (AnimatedPopupController), (OnResumeClick, OnQuitClick), (),
        (title, description, resumeLabel, quitLabel))
};
Ref<ConfirmGameExitPopupController> ShowConfirmGameExitPopup(const std::string& description, const std::string& optionalTitle = "");

}
