#pragma once
#include "engine/SceneObject.h"
namespace engine {
class Templates { public: static Held<SceneObject> Make(const std::string& path); };
}
