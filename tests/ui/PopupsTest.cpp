/*
 * Tests the order in which popups appear, wait and go, and how the back key and the loading screen
 * affect them. The fixture instantiates a manager and a loading screen from its own templates,
 * then hides the loading screen, since ordinary popups don't appear while it is up. Tests open
 * popups by template path, close them through the manager or their buttons, and let a frame or
 * some time pass before they expect the objects to be gone. A Ref then tests false, which is how
 * they check that a popup was destroyed.
 */
#include "system/DevicePopups.h"
#include "tests/support/ScreenStage.h"
#include "ui/InputManager.h"
#include "ui/LoadingScreen.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

using namespace bingo;

namespace {

// A loaded game, with popups that open and close without animations.
class Popups : public ScreenStage {
protected:
    Popups()
    {
        // Paths without a case of their own, such as "a" or "b", all give the same plain popup. So
        // tests can open popups that differ only in their path.
        Templates::AddPack("test", [](const std::string& path) -> std::optional<std::string> {
            if(path == "managers")
                return R"(<PopupsManager also="ScenesManager InputManager" popupsParent="place">
                    <Object name="place"/>
                    <LoadingScreen><Object name="view"/><Object name="waitView"/><Object name="popupView"/></LoadingScreen>
                </PopupsManager>)";
            if(path == "urgent") return R"(<AnimatedPopupController also="Panel PopupView" layer="LoadingScreen"/>)";
            if(path == "moving") return R"(<AnimatedPopupController also="Panel PopupView Animator" controller="popup"/>)";
            if(path == "stubborn") return R"(<AnimatedPopupController also="Panel PopupView" ignoreEscapeButton="true"/>)";
            return R"(<AnimatedPopupController also="Panel PopupView"/>)";
        });
        // The pack must be there before the managers are made, and they before Instance() is asked
        // for.
        Instantiate(Mould("test/managers"));
        popups = PopupsManager::Instance();
        LoadingScreen::Hide("start");
        Frames(1);
    }
    ~Popups() override { Templates::RemovePack("test"); }

    // Opens a popup that needs no contents, hence the empty setup function.
    Ref<AnimatedPopupController> Open(const std::string& path, PopupMode mode = PopupMode::Default)
    {
        return popups->OpenTemplate<AnimatedPopupController>(Mould("test/" + path), mode, [](auto&) {});
    }

    Ref<PopupsManager> popups;
};

TEST_F(Popups, TheOneBehindComesWhenTheOneBeforeHasGone)
{
    // The first in the queue is shown at once and the other two wait. A popup in default mode
    // doesn't queue, so "d" appears beside the first.
    auto first = Open("a", PopupMode::WaitingInQueue), second = Open("b", PopupMode::WaitingInQueue), third = Open("c", PopupMode::WaitingInQueue);
    auto other = Open("d");
    EXPECT_TRUE(first->IsShowing() && other->IsShowing());
    EXPECT_FALSE(second->IsActive() || third->IsActive());
    // The queue has to pass over a destroyed entry: when the first goes, the third comes.
    second->Destroy(); // closed before it was shown
    Frames(1);
    popups->HoldPopupsQueue();
    popups->HoldPopupsQueue();
    popups->HidePopup(first, true);
    EXPECT_TRUE(third->IsShowing()); // a hold doesn't stop a popup that follows another
    popups->HidePopup(third, true);
    // Nothing of the queue is open now, so the holds count. There were two, and only the second
    // release lets this popup through.
    auto held = Open("e", PopupMode::WaitingInQueue);
    popups->ReleasePopupsQueue();
    EXPECT_FALSE(held->IsShowing()); // there is a second hold
    popups->ReleasePopupsQueue();
    EXPECT_TRUE(held->IsShowing());
    // "d" is still open, but the popup shown last is the current one.
    EXPECT_EQ(popups->GetCurrentPopup(), Ref<PopupController>(held));
}

TEST_F(Popups, WaitUntilTheGameHasLoaded)
{
    LoadingScreen::Show("lobby");
    // The layer of "urgent" puts it with the loading screen, so it doesn't wait. The other two are
    // kept back, yet HasPopup counts while they are.
    auto covered = Open("a"), urgent = Open("urgent"), dropped = Open("b");
    EXPECT_TRUE(urgent->IsShowing());
    EXPECT_FALSE(covered->IsShowing() || dropped->IsShowing());
    EXPECT_TRUE(popups->HasPopup());
    auto answer = WaitHiddenEventAsync(Held(dropped.Get()));
    popups->HidePopup(dropped, true); // it will never be shown, so nobody must go on waiting for it
    EXPECT_TRUE(answer.IsDone());
    // The name has to match the one given to Show. Hiding shows the waiting popup at once, without
    // a frame.
    LoadingScreen::Hide("lobby");
    EXPECT_TRUE(covered->IsShowing());
    // A hidden popup is still there until the frame has run; only then does its Ref turn false.
    Frames(1);
    EXPECT_FALSE(dropped);
}

TEST_F(Popups, WhoWaitsStillGetsHisTurnWhenAllOthersGo)
{
    // "a" and "b" are open and "c" waits behind "b". "d", opened under the loading screen, waits
    // for that instead.
    auto open = Open("a"), first = Open("b", PopupMode::WaitingInQueue), second = Open("c", PopupMode::WaitingInQueue);
    LoadingScreen::Show("lobby");
    auto news = Open("d");
    // Only what is open goes. "d" and "c" haven't been seen yet, so they are kept and both appear
    // once the loading screen is gone.
    popups->HideAllPopups(false);
    Frames(1);
    EXPECT_FALSE(open || first);
    LoadingScreen::Hide("lobby");
    EXPECT_TRUE(news->IsShowing() && second->IsShowing());
}

TEST_F(Popups, GoWithWhoWaitsForThem)
{
    auto scene = world.Create("scene")->Add<Component>();
    auto first = Open("a", PopupMode::WaitingInQueue), reward = Open("b", PopupMode::WaitingInQueue), message = Open("c", PopupMode::WaitingInQueue);
    // Ties the waiting to the life of the scene. When the scene is destroyed the answer fails, and
    // the reward leaves the queue unseen, so that the message takes its turn after the first
    // popup.
    auto answer = Closed(reward, scene->DestroyToken());
    scene->Destroy();
    popups->HidePopup(first, false);
    Frames(1);
    EXPECT_TRUE(answer.IsFailed());
    EXPECT_FALSE(reward);
    EXPECT_TRUE(message->IsShowing());
}

TEST_F(Popups, OneThatIsHiddenInTheFrameItCameInGoes)
{
    // This template has an animator, so closing can take time. Hiding it before its opening has
    // had a frame must still end with its destruction.
    auto popup = Open("moving");
    popups->HidePopup(popup, true);
    Pass(0.5);
    EXPECT_FALSE(popup);
    EXPECT_FALSE(popups->HasPopup());
}

TEST_F(Popups, AUniqueOneIsTheSameAgain)
{
    auto popup = Open("a", PopupMode::Unique);
    EXPECT_EQ(Open("a", PopupMode::Unique), popup);
    EXPECT_NE(Open("b", PopupMode::Unique), popup); // the same class, but another popup
    // Only a call in unique mode looks for an open popup. Default mode makes a new one even from
    // the same template.
    EXPECT_NE(Open("a"), popup);
}

TEST_F(Popups, TheBackKeyClosesThemAndThenLeavesThePlace)
{
    Counter leaves;
    popups->BackKeyReleased.Add(&leaves, &Counter::Count);
    // Calls the handler of the key directly, then runs a frame so that a closed popup is really
    // gone before the checks.
    auto press = [this] { InputManager::Instance()->OnEscapeButtonClicked(); Frames(1); };
    auto below = Open("a"), above = Open("b");
    Frames(1);
    // Each press closes one popup, the upper first. Only a press that finds none to close is
    // passed on as BackKeyReleased.
    press();
    EXPECT_TRUE(below && !above);
    press();
    EXPECT_FALSE(below);
    EXPECT_EQ(leaves.count, 0);
    press();
    EXPECT_EQ(leaves.count, 1);
    // A popup that ignores the key doesn't swallow it: it stays open and the press still counts as
    // leaving.
    auto stubborn = Open("stubborn");
    press();
    EXPECT_TRUE(stubborn);
    EXPECT_EQ(leaves.count, 2);

    auto news = ShowNotificationMessageBox("Hello", "Ok", ""); // drawn above later popups
    auto later = Open("a");
    Frames(1);
    // The key goes by what is drawn on top and not by what was opened last, so the message closes
    // before the later popup.
    press();
    Pass(0.5);
    EXPECT_TRUE(later && !news);
    // Under the loading screen the key does nothing: no popup closes and no leave is counted.
    LoadingScreen::Show("lobby");
    press();
    EXPECT_TRUE(later);
    EXPECT_EQ(leaves.count, 2);
    LoadingScreen::Hide("lobby");
    popups->HidePopup(later, false);

    auto question = ShowConfirmGameExitPopup("Really?");
    Frames(1);
    press(); // the back key doesn't close a question
    // The first click decides. The click on quit comes after the answer and must not change it.
    question->OnResumeClick();
    question->OnQuitClick();
    EXPECT_EQ(question->DialogResult(), ConfirmGameExitPopupController::Result::Resume);
    EXPECT_EQ(leaves.count, 2);
}

TEST_F(Popups, OnlyTheButtonOfAQuestionSaysYes)
{
    using Way = std::function<void(Ref<MessagePopupController>)>;
    // Four ways to end the question: its button, a direct hide, hiding all popups, and the back
    // key. Only the first may count as consent.
    struct Case { Way way; bool isOk; };
    for(auto& [way, isOk] : std::vector<Case>{{[](auto popup) { popup->OnOkClick(); }, true}, {[](auto popup) { popup->HideInternal(true); }, false},
            {[&](auto) { popups->HideAllPopups(false); }, false}, {[](auto) { InputManager::Instance()->OnEscapeButtonClicked(); }, false}}) {
        // Held keeps the object in memory after the popup is destroyed. So the question tests
        // false below, and its answer can still be read through Get().
        Held<MessagePopupController> question = ShowConfirmationPopupBig("Shall we?", "Yes", "Now?", "No").Get();
        Frames(1);
        way(question);
        Pass(0.5);
        EXPECT_FALSE(question);
        EXPECT_EQ(question.Get()->IsOk(), isOk);
    }
}

TEST_F(Popups, ANoticeIsNotRepeatedForFiveMinutes)
{
    // Closes the popup at once so that it can't be in the way of the next one. An empty result
    // means that the notice was held back.
    auto isShown = [](auto popup) {
        if(popup) popup->HideInternal(false);
        return bool(popup);
    };
    EXPECT_TRUE(isShown(ShowLowDiskSpacePopup(false)));
    Pass(299);
    EXPECT_FALSE(isShown(ShowLowDiskSpacePopup(false)));
    EXPECT_TRUE(isShown(ShowNotEnoughDiskSpacePopup())); // more urgent, and delays the other warning
    // 301 seconds have passed since the first notice, but only 2 since the more urgent one, which
    // started the wait again. Passing true shows the notice regardless of the wait.
    Pass(2);
    EXPECT_FALSE(isShown(ShowLowDiskSpacePopup(false)));
    EXPECT_TRUE(isShown(ShowLowDiskSpacePopup(true)));
    Pass(301);
    EXPECT_TRUE(isShown(ShowLowDiskSpacePopup(false)));
}

}
