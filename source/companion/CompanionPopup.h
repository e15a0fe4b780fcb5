#pragma once
#include "companion/AICompanionView.h"
#include "companion/ICompanionUI.h"
#include "ui/PopupController.h"

namespace bingo {

// A window in which the owl speaks. RunFlowAsync begins when the window is shown. The window closes when that has ended, also after
// a failure, because the game waits for it.
class CompanionPopupController : public AnimatedPopupController {
public:
    static inline Event<bool> CameForward; // there is only one owl: the others on the screen hide until this is false
    void Show() override;
    void OnTap() { companionView->OnBubbleClick(); } // anywhere on the screen: on to the next line

protected:
    void OnEnabled() override { CameForward(true); }
    void OnDisabled() override { CameForward(false); }
    virtual Task<> RunFlowAsync(CancelToken token) = 0; // what the owl says and asks
    virtual std::string Kind() const = 0; // for reports
    Task<> SpeakAsync(std::vector<CompanionDialogLine> lines, CancelToken token); // one after the other

    Ref<AICompanionView> companionView;
    float messageLingerSeconds = 1.5f; // how long a finished line stays

private:
    Task<> RunAndClose();

    BOOST_DESCRIBE_CLASS(CompanionPopupController, (AnimatedPopupController), (OnTap), (companionView), ())
};

// The owl tells what its extra time has brought.
class CompanionMessagePopupController : public CompanionPopupController {
public:
    void Initialize(const CompanionMessagePlan& plan, float lingerSeconds);

protected:
    Task<> RunFlowAsync(CancelToken token) override { return SpeakAsync(lines, token); }
    std::string Kind() const override { return "message"; }

private:
    std::vector<CompanionDialogLine> lines;
    BOOST_DESCRIBE_CLASS(CompanionMessagePopupController, (CompanionPopupController), (), (), ())
};
Ref<CompanionMessagePopupController> ShowCompanionMessagePopup(const CompanionMessagePlan& plan, float lingerSeconds, const Mould& loaded = {});

}
