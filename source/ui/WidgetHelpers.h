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
    static float GetAspectRatioFactor(); // of the screen; 16:9 is 1.78
    static void FixPanelOrders(SceneObject& object); // sorts the panels below it by their depths, among everything that is drawn
    static void SetCollidersState(SceneObject& object, bool enabled);
    static void SetActiveRecursively(SceneObject& object, bool active); // each object by itself
};

class WidgetUtility {
public:
    static void DisableButton(Ref<Button> button); // and its collider
    static void EnableButton(Ref<Button> button);
    static Ref<SceneObject> FindGridChildInParent(Ref<SceneObject> object); // the grid's entry that contains the object
};

class UIToggleExtensions {
public:
    static void SetActiveInGroup(Ref<Toggle> toggle);
};

class SpringPanelExtensions {
public:
    static Ref<SpringPanel> SetPositionImmediate(Ref<Panel> panel, Vector3 targetPosition); // and stops the spring
};

class UICenterOnChildExtensions {
public:
    static void CenterOnImmediate(Ref<CentreOnChild> centerOnChild, Ref<SceneObject> target);
};

}
