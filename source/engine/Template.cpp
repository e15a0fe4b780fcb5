#include "engine/Template.h"
namespace engine { Held<SceneObject> Templates::Make(const std::string& path) { throw std::runtime_error("no template " + path); } }
