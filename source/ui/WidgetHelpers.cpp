#include "ui/WidgetHelpers.h"
#include "engine/Button.h"
#include "engine/Log.h"
#include "engine/Panel.h"
#include "engine/Screen.h"

namespace bingo {

float WidgetTreeHelper::GetAspectRatioFactor() { return std::nearbyint(screen.Ratio() * 100) / 100; }

void WidgetTreeHelper::SetActiveRecursively(SceneObject& object, bool active)
{
    object.SetActive(active);
    for(auto& child : std::vector(object.Children())) SetActiveRecursively(*child.Get(), active);
}

void WidgetUtility::DisableButton(Ref<Button> button)
{
    if(!button) return;
    button->SetEnabled(false);
    if(auto collider = button->Get<Collider>()) collider->SetEnabled(false);
}

void WidgetUtility::EnableButton(Ref<Button> button)
{
    if(!button) return;
    if(auto collider = button->Get<Collider>()) collider->SetEnabled(true);
    button->SetEnabled(true);
}

Ref<SpringPanel> SpringPanelExtensions::SetPositionImmediate(Ref<Panel> panel, Vector3 targetPosition)
{
    if(!panel) {
        LogWarning("SetPositionImmediate: panel is null");
        return {};
    }
    SpringPanel::Move(panel->Owner(), targetPosition);
    auto spring = panel->Owner().GetOrAdd<SpringPanel>();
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
