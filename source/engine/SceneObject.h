#pragma once
#include "engine/Component.h"
#include <climits>

namespace engine {

// A named place in the scene. It holds the components on it and the objects below it. World and templates make new ones.
class SceneObject : public Object {
public:
    explicit SceneObject(std::string name = "") : name(std::move(name)) {}
    ~SceneObject() override;

    const std::string& Name() const { return name; }
    void SetName(std::string value) { name = std::move(value); }

    // ---- Activity. An inactive object runs nothing; its created hooks wait for the first activation.
    bool IsActiveSelf() const { return activeSelf; }
    bool IsActive() const { return active; } // itself and all above it
    void SetActive(bool value);

    // ---- Family
    Ref<SceneObject> Parent() const;
    const std::vector<Held<SceneObject>>& Children() const { return children; }
    enum class Keep { Local, World };
    void SetParent(Ref<SceneObject> parent, Keep keep = Keep::Local); // nothing: the top of the scene
    int Index() const; // among its siblings
    void SetIndex(int index);
    void SetLast() { SetIndex(INT_MAX); }
    Ref<SceneObject> Find(std::string_view name) const; // the nearest below; "a/b" follows a path
    void KeepAcrossScenes(); // only for an object at the top of the scene

    // ---- Layers decide which camera draws it
    int Layer() const { return layer; }
    void SetLayer(int value) { layer = value; Moved(); }
    void SetLayerBelow(int value); // with everything below

    // ---- Place: x right, y up, turn in degrees against the clock
    Vector3 Position() const { return position; }
    void SetPosition(Vector3 value);
    float Turn() const { return turn; }
    void SetTurn(float degrees);
    Vector3 Scale() const { return scale; }
    void SetScale(Vector3 value);
    void SetScale(float value) { SetScale({value, value, value}); }

    const Matrix& ToWorld() const;
    Matrix ToParent() const { return Matrix::Placed(position, turn, scale); }
    Matrix To(const SceneObject& space) const; // `space` is an object above this one, and may be scaled to 0
    Vector3 WorldPosition() const;
    void SetWorldPosition(Vector3 value);
    float WorldTurn() const; // 0 up to 360
    void SetWorldTurn(float degrees);
    Vector2 WorldScale() const;
    Vector2 LocalToWorld(Vector2 point) const { return ToWorld() * point; }
    Vector2 WorldToLocal(Vector2 point) const { return ToWorld().Inverse() * point; }
    static std::uint32_t CurrentMove(); // the same number for all calls of OnMoved that have one cause
    static bool IsNewParentMove();      // the cause is a new parent, here or above

    // ---- Components
    template<std::derived_from<Component> T, class... Args> Ref<T> Add(Args&&... args);
    void Add(Held<Component> component, Steps steps); // for classes known by name only
    const std::vector<Held<Component>>& Components() const { return components; }
    template<class T> Ref<T> Get() const;
    template<class T> Ref<T> GetOrAdd() { if(auto found = Get<T>()) return found; return Add<T>(); }
    template<class T> Ref<T> GetBelow() const;
    template<class T> std::vector<Ref<T>> GetAllBelow() const;
    template<class T> Ref<T> GetAbove() const;
    template<class F> void ForEachBelow(const F& visit) const; // itself first, then its children in their order

    void Destroy(); // at the end of the frame
    bool IsDestroyed() const; // or about to be

private:
    friend class Component;
    friend class World;

    void Moved(bool newParent = false);
    void MovedBelow();
    void Attach(SceneObject* newParent, int index);
    void UpdateActivity(); // with all hooks that follow from it
    void CollectActivity(bool parentActive, std::vector<Ref<Component>>& woken, std::vector<Ref<Component>>& stopped);
    static void Wake(const std::vector<Ref<Component>>& components);

    std::string name;
    SceneObject* parent = nullptr; // holds this
    std::vector<Held<SceneObject>> children;
    std::vector<Held<Component>> components;

    Vector3 position, scale{1, 1, 1};
    float turn = 0;
    int layer = 0;
    mutable Matrix toWorld;
    mutable bool worldKnown = false;
    bool activeSelf = true, active = false, dying = false, kept = false;
};

// ---------------------------------------------------------------------------------------------

// A hook counts as overridden when its name no longer leads to Component's own.
template<class T> constexpr Steps StepsOf()
{
    return {
        .fixedUpdate = !requires { { &T::FixedUpdate } -> std::same_as<void (Component::*)()>; },
        .update = !requires { { &T::Update } -> std::same_as<void (Component::*)()>; },
        .animate = !requires { { &T::Animate } -> std::same_as<void (Component::*)()>; },
        .lateUpdate = !requires { { &T::LateUpdate } -> std::same_as<void (Component::*)()>; },
        .moved = !requires { { &T::OnMoved } -> std::same_as<void (Component::*)()>; },
    };
}

template<std::derived_from<Component> T, class... Args> Ref<T> SceneObject::Add(Args&&... args)
{
    auto made = New<T>(std::forward<Args>(args)...);
    Add(made, StepsOf<T>());
    return made.Get();
}

template<class T> Ref<T> SceneObject::Get() const
{
    for(auto& component : components)
        if(auto found = dynamic_cast<T*>(component.Get())) return found;
    return {};
}

template<class F> void SceneObject::ForEachBelow(const F& visit) const
{
    visit(*this);
    for(auto& child : children) child->ForEachBelow(visit);
}

template<class T> std::vector<Ref<T>> SceneObject::GetAllBelow() const
{
    std::vector<Ref<T>> all;
    ForEachBelow([&](const SceneObject& object) {
        for(auto& component : object.components)
            if(auto found = dynamic_cast<T*>(component.Get())) all.push_back(found);
    });
    return all;
}

template<class T> Ref<T> SceneObject::GetBelow() const
{
    if(auto found = Get<T>()) return found;
    for(auto& child : children)
        if(auto found = child->GetBelow<T>()) return found;
    return {};
}

template<class T> Ref<T> SceneObject::GetAbove() const
{
    for(auto object = this; object; object = object->parent)
        if(auto found = object->Get<T>()) return found;
    return {};
}

template<class T> Ref<T> Component::Get() const { return Owner().Get<T>(); }
template<class T> Ref<T> Component::GetBelow() const { return Owner().GetBelow<T>(); }
template<class T> std::vector<Ref<T>> Component::GetAllBelow() const { return Owner().GetAllBelow<T>(); }
template<class T> Ref<T> Component::GetAbove() const { return Owner().GetAbove<T>(); }

}
