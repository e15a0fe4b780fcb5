#include "engine/Component.h"
#include "engine/World.h"

namespace engine {

SceneObject& Component::Owner() const { return *owner; }
const std::string& Component::Name() const { return owner->Name(); }
void Component::SetActive(bool value) { owner->SetActive(value); }
bool Component::IsActive() const { return owner && owner->IsActive(); }
void Component::Destroy() { if(owner) owner->Destroy(); }
void Component::DestroyComponent() { world.dyingComponents.push_back(this); }

void Component::SetEnabled(bool value)
{
    if(enabled == value) return;
    enabled = value;
    if(!created || !IsActive()) return;
    if(enabled) SceneObject::Wake({this});
    else if(std::exchange(running, false)) {
        world.Part(*this);
        OnDisabled();
    }
}

RoutineHandle Component::StartRoutine(Routine routine)
{
    if(IsActive()) return routine.StartOn(*this);
    LogWarning("no routine starts on the inactive object {}", owner ? owner->Name() : "(gone)");
    return std::make_shared<RoutineRun>();
}

void Component::StopAllRoutines()
{
    for(auto& routine : std::vector(routines)) routine->Stop();
}

CancelToken Component::DestroyToken()
{
    if(!destroyed) destroyed = std::make_unique<CancelSource>();
    if(!IsAlive()) destroyed->Cancel();
    return destroyed->Token();
}

void Component::FieldsChanged()
{
    if(!std::exchange(changed, true)) world.changedFields.push_back(this);
}

void Component::Stop()
{
    StopAllRoutines();
    if(!std::exchange(running, false)) return;
    world.Part(*this);
    OnDisabled();
}

}
