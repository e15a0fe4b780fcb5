/*
 * Small static helpers that act on whole groups of engine objects: panels, colliders or children
 * below an object, a button with its collider, and toggles that exclude each other. They keep no
 * state of their own. Most accept a missing object and then do nothing or return an empty
 * reference, some with a warning in the log.
 */
#include "ui/WidgetHelpers.h"
#include "engine/Button.h"
#include "engine/Grid.h"
#include "engine/Log.h"
#include "engine/Panel.h"
#include "engine/Screen.h"
#include "engine/Toggle.h"

namespace bingo {

// Rounded to two decimals, so that a ratio of 1.3333 can be matched as 1.33.
float WidgetTreeHelper::GetAspectRatioFactor() { return std::nearbyint(screen.Ratio() * 100) / 100; }

void WidgetTreeHelper::FixPanelOrders(SceneObject& object)
{
    for(auto& panel : object.GetAllBelow<Panel>()) {
        panel->SetUsesSortingOrder(true);
        panel->SetSortingOrder(panel->Depth());
    }
}

void WidgetTreeHelper::SetCollidersState(SceneObject& object, bool enabled)
{
    for(auto& collider : object.GetAllBelow<Collider>()) collider->SetEnabled(enabled);
}

void WidgetTreeHelper::SetActiveRecursively(SceneObject& object, bool active)
{
    object.SetActive(active);
    // Goes through a copy of the list, since switching an object may change its parent's children.
    for(auto& child : std::vector(object.Children())) SetActiveRecursively(*child.Get(), active);
}

void WidgetUtility::DisableButton(Ref<Button> button)
{
    if(!button) return;
    button->SetEnabled(false);
    // The collider is optional; a button without one is only disabled itself.
    if(auto collider = button->Get<Collider>()) collider->SetEnabled(false);
}

void WidgetUtility::EnableButton(Ref<Button> button)
{
    if(!button) return;
    if(auto collider = button->Get<Collider>()) collider->SetEnabled(true);
    button->SetEnabled(true);
}

Ref<SceneObject> WidgetUtility::FindGridChildInParent(Ref<SceneObject> object)
{
    if(!object) return {};
    // Climbs until the parent carries a grid: for grid, entry, button it returns the entry. The
    // search begins at the object's parent, so an object that is itself an entry isn't found.
    for(auto found = object->Parent(); found; found = found->Parent())
        if(found->Parent() && found->Parent()->Get<Grid>()) return found;
    return {};
}

void UIToggleExtensions::SetActiveInGroup(Ref<Toggle> toggle)
{
    if(!toggle) return;
    toggle->SetStartsActive(true);
    toggle->SetValue(true);
    // Group 0 means that the toggle stands alone, so no other one is switched off.
    if(toggle->Group() == 0) return;
    // A copy again, because handlers of a changed value may add or remove toggles during the loop.
    for(Ref<Toggle> other : std::vector<Ref<Toggle>>(Toggle::All().begin(), Toggle::All().end())) {
        if(!other || other == toggle || other->Group() != toggle->Group()) continue;
        other->SetStartsActive(false);
        other->SetValue(false);
    }
}

Ref<SpringPanel> SpringPanelExtensions::SetPositionImmediate(Ref<Panel> panel, Vector3 targetPosition)
{
    if(!panel) {
        LogWarning("SetPositionImmediate: panel is null");
        return {};
    }
    SpringPanel::Move(panel->Owner(), targetPosition);
    auto spring = panel->Owner().GetOrAdd<SpringPanel>();
    // An enabled spring could pull the panel away from the place it has just been given. The
    // caller gets the spring even if the panel had none before.
    spring->SetEnabled(false);
    return spring;
}

void UICenterOnChildExtensions::CenterOnImmediate(Ref<CentreOnChild> centerOnChild, Ref<SceneObject> target)
{
    if(!centerOnChild || !target) return LogWarning("CenterOnImmediate: centerOnChild or target is null");
    if(!centerOnChild->GetScrollView()) return LogWarning("CenterOnImmediate: the scroll view or its panel was not found");
    centerOnChild->CentreOn(target, true);
}

}
