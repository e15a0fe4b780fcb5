#include "engine/SceneObject.h"
#include "engine/World.h"

namespace engine {

namespace {
std::uint32_t moves = 0;
bool isNewParentMove = false;
}

SceneObject::~SceneObject()
{
    for(auto& child : children) child->parent = nullptr;
}

// ---- Activity

void SceneObject::SetActive(bool value)
{
    if(activeSelf == value) return;
    activeSelf = value;
    UpdateActivity();
}

void SceneObject::UpdateActivity()
{
    std::vector<Ref<Component>> woken, stopped;
    CollectActivity(parent && parent->active, woken, stopped);
    for(auto& component : stopped) if(component && !component->IsActive()) component->Stop();
    Wake(woken);
}

void SceneObject::CollectActivity(bool parentActive, std::vector<Ref<Component>>& woken, std::vector<Ref<Component>>& stopped)
{
    bool now = activeSelf && parentActive;
    if(active == now) return;
    active = now;
    for(auto& component : components) (now ? woken : stopped).push_back(component);
    for(auto& child : children) child->CollectActivity(now, woken, stopped);
}

// First all created hooks, then all enabled hooks; either may deactivate or destroy what comes after it. If a component can't
// be created, its whole object is destroyed: half an object would only do harm.
void SceneObject::Wake(const std::vector<Ref<Component>>& components)
{
    auto guarded = [](Component& component, void (Component::*hook)()) {
        try { return (component.*hook)(), true; }
        catch(...) { LogError("{} failed while it woke: {}", component.Name(), Describe(std::current_exception())); }
        return false;
    };
    for(auto& component : components) {
        if(!component || !component->IsActive() || std::exchange(component->created, true) || guarded(*component, &Component::OnCreated)) continue;
        component->Destroy();
        component->EndLife();
    }
    for(auto& component : components) {
        if(!component || !component->IsActive() || !component->enabled || std::exchange(component->running, true)) continue;
        world.Join(*component);
        guarded(*component, &Component::OnEnabled);
    }
}

// ---- Family

Ref<SceneObject> SceneObject::Parent() const { return parent == world.stage.Get() ? nullptr : parent; }

void SceneObject::Attach(SceneObject* newParent, int index)
{
    Held<SceneObject> self = this;
    if(parent) std::erase(parent->children, self);
    parent = newParent;
    if(!parent) return;
    auto& brothers = parent->children;
    brothers.insert(brothers.begin() + std::clamp(index, 0, int(brothers.size())), self);
}

void SceneObject::SetParent(Ref<SceneObject> newParent, Keep keep)
{
    Matrix before = ToWorld();
    float turnBefore = WorldTurn();
    Attach(newParent ? newParent.Get() : world.stage.Get(), INT_MAX);
    if(keep == Keep::World) {
        Matrix local = parent->ToWorld().Inverse() * before;
        position = Vector3(local.x, local.y, position.z);
        scale = Vector3(std::hypot(local.a, local.b), std::hypot(local.c, local.d) * (local.a * local.d < local.b * local.c ? -1 : 1), scale.z);
        turn = turnBefore - parent->WorldTurn();
    }
    Moved(true);
    UpdateActivity();
}

int SceneObject::Index() const
{
    if(!parent) return 0;
    auto& brothers = parent->children;
    return int(std::find_if(brothers.begin(), brothers.end(), [this](auto& other) { return other.Get() == this; }) - brothers.begin());
}

void SceneObject::SetIndex(int index)
{
    if(!parent) return;
    Attach(parent, index);
    Moved(true);
}

Ref<SceneObject> SceneObject::Find(std::string_view wanted) const
{
    auto slash = wanted.find('/');
    if(slash != std::string_view::npos) {
        auto first = Find(wanted.substr(0, slash));
        return first ? first->Find(wanted.substr(slash + 1)) : first;
    }
    std::vector<const SceneObject*> level{this}, next;
    for(; !level.empty(); level.swap(next), next.clear())
        for(auto object : level)
            for(auto& child : object->children) {
                if(child->name == wanted) return child;
                next.push_back(child.Get());
            }
    return {};
}

void SceneObject::KeepAcrossScenes() { kept = true; }

void SceneObject::SetLayerBelow(int value)
{
    layer = value;
    for(auto& child : children) child->SetLayerBelow(value);
    Moved();
}

// ---- Place

void SceneObject::SetPosition(Vector3 value)
{
    if(position == value) return;
    position = value;
    Moved();
}

void SceneObject::SetTurn(float degrees)
{
    if(turn == degrees) return;
    turn = degrees;
    Moved();
}

void SceneObject::SetScale(Vector3 value)
{
    if(scale == value) return;
    scale = value;
    Moved();
}

void SceneObject::Moved(bool newParent)
{
    ++moves;
    isNewParentMove = newParent;
    MovedBelow();
}

void SceneObject::MovedBelow()
{
    worldKnown = false;
    for(auto& component : components)
        if(component->steps.moved && component->running) component->OnMoved();
    for(auto& child : children) child->MovedBelow();
}

std::uint32_t SceneObject::CurrentMove() { return moves; }
bool SceneObject::IsNewParentMove() { return isNewParentMove; }

const Matrix& SceneObject::ToWorld() const
{
    if(!worldKnown) {
        toWorld = parent ? parent->ToWorld() * ToParent() : ToParent();
        worldKnown = true;
    }
    return toWorld;
}

Matrix SceneObject::To(const SceneObject& space) const
{
    Matrix place;
    for(auto object = this; object; object = object->parent) {
        if(object == &space) return place;
        place = object->ToParent() * place;
    }
    return space.ToWorld().Inverse() * ToWorld();
}

Vector3 SceneObject::WorldPosition() const { return {ToWorld().x, ToWorld().y, position.z}; }

void SceneObject::SetWorldPosition(Vector3 value)
{
    Vector2 local = parent ? parent->WorldToLocal(value) : Vector2(value);
    SetPosition({local.x, local.y, value.z});
}

float SceneObject::WorldTurn() const
{
    float sum = 0;
    for(auto object = this; object; object = object->parent) sum += object->turn;
    sum = std::fmod(sum, 360.f);
    return sum < 0 ? sum + 360 : sum;
}

void SceneObject::SetWorldTurn(float degrees) { SetTurn(parent ? degrees - parent->WorldTurn() : degrees); }

Vector2 SceneObject::WorldScale() const
{
    auto& matrix = ToWorld();
    return {std::hypot(matrix.a, matrix.b), std::hypot(matrix.c, matrix.d)};
}

// ---- Components and the end

void SceneObject::Add(Held<Component> component, Steps steps)
{
    component->owner = this;
    component->steps = steps;
    components.push_back(component);
    if(active) Wake({component});
}

void SceneObject::Destroy()
{
    if(!std::exchange(dying, true)) world.dying.push_back(this);
}

bool SceneObject::IsDestroyed() const
{
    for(auto object = this; object; object = object->parent)
        if(object->dying) return true;
    return !IsAlive();
}

}
