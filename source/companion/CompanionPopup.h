#pragma once
#include "companion/AICompanionView.h"
#include "companion/ICompanionUI.h"
#include "ui/PopupController.h"

namespace bingo {

// The owl comes forward and speaks. What he has to say begins when the popup is there, and whatever happens on the way, it
// closes at the end: others wait for that.
class CompanionPopupController : public AnimatedPopupController {
public:
    static inline Event<bool> CameForward; // there is one owl: wherever else he stands, he isn't now
    void Show() override;
    void OnTap() { companionView->OnBubbleClick(); } // anywhere: who has read it needn't wait

protected:
    void OnEnabled() override { CameForward(true); }
    void OnDisabled() override { CameForward(false); }
    virtual Task<> RunFlowAsync(CancelToken token) = 0; // what he says and asks
    virtual std::string Kind() const = 0; // names it in reports
    Task<> SpeakAsync(std::vector<CompanionDialogLine> lines, CancelToken token); // one after the other

    Ref<AICompanionView> companionView;
    float messageLingerSeconds = 1.5f; // how long a line can be read

private:
    Task<> RunAndClose();

    BOOST_DESCRIBE_CLASS(CompanionPopupController, (AnimatedPopupController), (OnTap), (companionView), ())
};

// The owl tells what the time that it has added was good for.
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
