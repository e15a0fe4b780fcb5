#pragma once
#include "engine/ScrollView.h"

namespace engine {
class Button;
class Toggle;
}

namespace bingo {

using namespace engine;

class WidgetTreeHelper {
public:
    static float GetAspectRatioFactor(); // of the screen: 1.78
    static void FixPanelOrders(SceneObject& object); // panels below keep the order of their depths among everything else
    static void SetCollidersState(SceneObject& object, bool enabled);
    static void SetActiveRecursively(SceneObject& object, bool active); // each on its own account
};

class WidgetUtility {
public:
    static void DisableButton(Ref<Button> button); // and the place where it is touched
    static void EnableButton(Ref<Button> button);
    static Ref<SceneObject> FindGridChildInParent(Ref<SceneObject> object); // the grid's entry in which it lies
};

class UIToggleExtensions {
public:
    static void SetActiveInGroup(Ref<Toggle> toggle);
};

class SpringPanelExtensions {
public:
    static Ref<SpringPanel> SetPositionImmediate(Ref<Panel> panel, Vector3 targetPosition); // no spring draws it elsewhere
};

class UICenterOnChildExtensions {
public:
    static void CenterOnImmediate(Ref<CentreOnChild> centerOnChild, Ref<SceneObject> target);
};

}
