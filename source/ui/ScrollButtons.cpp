/*
 * Keeps arrows, dots and a scrolled list of pages in step. Arrows and dots both move the list
 * through CenterOn; the scroll bar's change event then leads to OnScrollChanged, which selects the
 * dot and shows or hides the arrows. Two flags stop the circle: one silences the dots while
 * scrolling sets them, the other silences scrolling while a dot moves the list.
 */
#include "ui/ScrollButtons.h"
#include "engine/Class.h"
#include "engine/Raised.h"

namespace bingo {

REGISTER(ScrollButtons);

void ScrollButtons::OnFirstFrame()
{
    leftButton->click.Add(this, &ScrollButtons::OnLeftClicked);
    rightButton->click.Add(this, &ScrollButtons::OnRightClicked);
    scrollBar->SetValue(0);
    // Skipped if a caller has already initialised the pages, so that his choice of list stays.
    if(!isInitialised && centring) Initialize(centring);
}

void ScrollButtons::Initialize(Ref<CentreOnChild> newCentring)
{
    centring = newCentring;
    pages.clear();
    for(auto& child : centring->Owner().Children())
        if(child->IsActiveSelf() && !child->IsDestroyed()) pages.push_back(child);
    MakeToggles();
    // Initialize may run again for new pages, but the scroll bar must be subscribed to only once.
    if(!std::exchange(isInitialised, true)) scrollBar->changed.Add(this, &ScrollButtons::OnScrollChanged);
    OnScrollChanged();
}

void ScrollButtons::MakeToggles()
{
    toggles.clear();
    if(!togglesParent || !toggleTemplate) return;
    for(auto& former : togglesParent->Owner().Children()) former->Destroy();
    for(auto& child : centring->Owner().Children()) {
        if(child->IsDestroyed()) continue;
        toggles.push_back(AddChild(toggleTemplate, &togglesParent->Owner()));
        toggles.back()->changed.Add(this, &ScrollButtons::OnToggleChanged);
    }
    togglesParent->Reposition();
}

int ScrollButtons::CurrentScrollIndex() const
{
    auto centred = centring ? centring->CentredObject() : Ref<SceneObject>();
    if(!centred) return 0;
    auto found = std::find(pages.begin(), pages.end(), centred);
    return found == pages.end() ? -1 : int(found - pages.begin());
}

void ScrollButtons::CenterOn(int pageIndex)
{
    if(pages.empty()) return;
    // Clamping lets the arrows pass index - 1 or index + 1 unchecked: -1 becomes the first page,
    // and one past the end becomes the last.
    centring->CentreOn(pages[std::size_t(std::clamp(pageIndex, 0, int(pages.size()) - 1))]);
}

void ScrollButtons::CenterImmediately(int index) { StartRoutine(CenterAtEndOfFrame(index)); }

Routine ScrollButtons::CenterAtEndOfFrame(int index)
{
    co_await EndOfFrame();
    // The index is applied to the pages as they are when the routine resumes, not when it was
    // started.
    CenterOn(index);
}

void ScrollButtons::ResetToggle()
{
    // An index of -1 becomes a huge unsigned number and fails the range check below, so no dot
    // changes.
    auto index = std::size_t(CurrentScrollIndex());
    if(index < toggles.size()) toggles[index]->SetValue(true);
}

void ScrollButtons::FixButtons()
{
    // The depth is added to the present one, which keeps the order within an arrow. Each call
    // raises it by another 1000.
    for(auto object : {&LeftObject(), &RightObject()})
        for(auto& widget : object->GetAllBelow<Widget>()) widget->SetDepth(widget->Depth() + 1000);
}

void ScrollButtons::OnScrollChanged()
{
    if(ignoresScroll) return;
    Raised raised(ignoresToggles);
    int index = CurrentScrollIndex();
    if(index >= 0 && index < int(pages.size())) ResetToggle();
    ShowArrows(index);
}

void ScrollButtons::OnToggleChanged()
{
    // A dot that goes off also reports a change; only one that is on may move the list.
    if(ignoresToggles || !Toggle::Current() || !Toggle::Current()->Value()) return;
    auto found = std::find(toggles.begin(), toggles.end(), Toggle::Current());
    if(found == toggles.end()) return;
    Raised raised(ignoresScroll);
    CenterOn(int(found - toggles.begin()));
}

void ScrollButtons::ShowArrows(int index)
{
    // An index of -1 hides both arrows, and so does a single page, where 0 is both first and last.
    // Without an arrow the scroll view is disabled, too.
    bool left = index > 0, right = index >= 0 && index < int(pages.size()) - 1;
    LeftObject().SetActive(left);
    RightObject().SetActive(right);
    if(scrollView) scrollView->SetEnabled(left || right);
}

}
