/*
 * Opens the game's message windows and turns the buttons pressed in them into answers. The Show
 * functions ask the PopupsManager for a popup by name and fill in its texts in the callback they
 * pass along. A button stores its answer and then closes the popup; IsConfirmed and Ask wait for
 * that closing and read the stored answer. Notices with a reward build on the plain message, while
 * the question about leaving the game keeps a result of its own.
 */
#include "ui/MessagePopup.h"
#include "core/Application.h"
#include "core/Localisation.h"
#include "engine/Class.h"
#include "model/RewardUtility.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(MessagePopupController);
REGISTER(NotificationPopupController);
REGISTER(ConfirmGameExitPopupController);

// ---- Notices and questions

Ref<MessagePopupController> ShowErrorMessagePopup(const std::string& message, const std::string& button,
    const std::string& title)
{
    return PopupsManager::Instance()->Open<MessagePopupController>("Error", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(title, message, button); });
}

Ref<MessagePopupController> FindErrorMessage() { return PopupsManager::Instance()->FindOpen<MessagePopupController>("Error"); }

void CloseErrorMessage() { PopupsManager::Instance()->HidePopup(FindErrorMessage(), true); }

Ref<MessagePopupController> ShowStorePurchaseErrorPopup()
{
    return ShowErrorMessagePopup("Error processing your purchase. Please try again.", "Ok", "Error!");
}

Ref<MessagePopupController> ShowStoreConnectionErrorPopup()
{
    return ShowErrorMessagePopup("Cannot connect to Store. Please retry in 10 seconds.", "Ok", "Error!");
}

Ref<MessagePopupController> ShowNotEnoughMoneyPopup(const std::string& money)
{
    return ShowErrorMessagePopup(fmt::format("Not enough {} to buy this item.", money), "Ok", "Warning");
}

Ref<MessagePopupController> TryShowCheckInternetConnectionPopup(bool immediately)
{
    // An empty Ref tells the caller that no popup was opened. With immediately set, the game
    // needn't be ready to pause, but MayTellOf is still asked.
    if(!immediately && !Application::Instance()->CanPauseGame()) return {};
    if(!PopupsManager::Instance()->MayTellOf("connection", immediately)) return {};
    return ShowErrorMessagePopup("Check your Internet Connection", "Ok", "Warning");
}

Ref<MessagePopupController> ShowConfirmationPopupBig(const std::string& message, const std::string& button,
    const std::string& title, const std::string& cancelButton)
{
    return PopupsManager::Instance()->Open<MessagePopupController>("ConfirmationBig", PopupMode::Default,
        [&](auto& popup) { popup.Initialize(title, message, button, cancelButton); });
}

void MessagePopupController::Initialize(const std::string& newTitle, const std::string& newText, const std::string& ok,
    const std::string& cancel)
{
    if(!newTitle.empty()) title->SetText(newTitle);
    if(!newText.empty()) text->SetText(newText);
    if(!ok.empty()) okLabel->SetText(ok);
    // A template without a cancel button ignores the text for Cancel, and its Ok button stays
    // where it is.
    if(!cancelButton) return;
    cancelButton->SetActive(!cancel.empty());
    // With Cancel gone, Ok moves to x 0 and keeps its height.
    if(cancel.empty()) okButton->SetPosition({0, okButton->Position().y});
    else cancelLabel->SetText(cancel);
}

void MessagePopupController::OnOkClick()
{
    // Set before closing, because whoever waits for the closing reads IsOk afterwards.
    isOk = true;
    HideInternal(true);
}

Task<bool> IsConfirmed(Ref<MessagePopupController> question, CancelToken token)
{
    auto answered = co_await Closed(question, token);
    co_return answered && answered->IsOk();
}

// ---- News

Ref<NotificationPopupController> ShowNotificationMessageBox(const std::string& message, const std::string& button,
    const std::string& title, const RewardDictionary& reward, PopupMode mode)
{
    return PopupsManager::Instance()->Open<NotificationPopupController>("NotificationMessageBox", mode,
        [&](auto& popup) { popup.Setup(message, button, title, reward); });
}

void NotificationPopupController::Setup(const std::string& message, const std::string& button, const std::string& newTitle,
    const RewardDictionary& reward)
{
    Initialize(newTitle, message, button);
    ribbon->SetActive(!newTitle.empty());
    title->SetActive(!newTitle.empty());
    rewardView->Initialize(reward);
    if(!rewardView->Items().empty()) return;
    auto& words = text->Owner(); // the text gets the reward's room, too
    // Halfway between the two: a text at y 80 and a reward at y -40 put the text at y 20.
    words.SetPosition((words.Position() + rewardView->Owner().Position()) * 0.5f);
}

// It leaves depths free below itself, so that notices that open later don't cover it.
int NotificationPopupController::SetDepth(int depth)
{
    constexpr int Above = 100;
    // For depth 10 the base class starts at 110; if it returns 115 as the next free depth, the
    // caller gets 15.
    return MessagePopupController::SetDepth(depth + Above) - Above;
}

// ---- Leaving

Ref<ConfirmGameExitPopupController> ShowConfirmGameExitPopup(const std::string& description,
    const std::string& optionalTitle)
{
    // Unique, so asking again while the question is open reuses that popup instead of stacking a
    // second one.
    return PopupsManager::Instance()->Open<ConfirmGameExitPopupController>("ConfirmGameExit", PopupMode::Unique,
        [&](auto& popup) { popup.Initialize(description, optionalTitle); });
}

// The texts come by value because a coroutine may outlive the caller's strings. The result is
// Unknown when the popup was closed without one of its two buttons, or when Closed gives nothing
// back.
Task<ConfirmGameExitPopupController::Result> ConfirmGameExitPopupController::Ask(std::string description, CancelToken token,
    std::string optionalTitle)
{
    auto question = co_await Closed(ShowConfirmGameExitPopup(description, optionalTitle), token);
    co_return question ? question->DialogResult() : Result::Unknown;
}

void ConfirmGameExitPopupController::Initialize(const std::string& newDescription, const std::string& optionalTitle)
{
    title->SetText(optionalTitle.empty() ? Localisation::GetString(Localisation::ConfirmGameExit_Title) : optionalTitle);
    description->SetText(newDescription);
    resumeLabel->SetText(Localisation::GetString(Localisation::ConfirmGameExit_ResumeBtnTitle));
    quitLabel->SetText(Localisation::GetString(Localisation::ConfirmGameExit_QuitBtnTitle));
}

void ConfirmGameExitPopupController::Answer(Result value)
{
    // A click while the popup is still disappearing can't replace the first answer or close the
    // popup twice.
    if(result != Result::Unknown) return;
    result = value;
    HideInternal(true);
}

}
