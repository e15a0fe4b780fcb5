#include "engine/Template.h"
#include "engine/World.h"

namespace engine {

SceneObject& Mould::Object() const
{
    if(!object) object = Templates::Make(path);
    return *object;
}

Held<SceneObject> Templates::Make(const std::string& path) { throw std::runtime_error("no template " + path); }
bool Templates::Has(const std::string&) { return false; }
void Templates::AddSource(const std::string&, Source) {}
void Templates::RemoveSource(const std::string&) {}

Ref<SceneObject> Copy(const SceneObject&, Ref<SceneObject>) { throw std::runtime_error("nothing can be copied yet"); }
Ref<SceneObject> Instantiate(const Mould& mould, Ref<SceneObject> parent) { return Copy(mould.Object(), parent); }
Ref<SceneObject> AddChild(const Mould& mould, Ref<SceneObject> parent) { return Copy(mould.Object(), parent); }

}
