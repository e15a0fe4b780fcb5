#pragma once
#include "engine/ScrollView.h"

namespace engine {
class Button;
}

namespace bingo {

using namespace engine;

class WidgetTreeHelper {
public:
    static float GetAspectRatioFactor(); // of the screen: 1.78
    static void SetActiveRecursively(SceneObject& object, bool active); // each on its own account
};

class WidgetUtility {
public:
    static void DisableButton(Ref<Button> button); // and the place where it is touched
    static void EnableButton(Ref<Button> button);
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
