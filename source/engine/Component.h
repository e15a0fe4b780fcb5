#pragma once
#include "engine/Event.h"
#include "engine/Math.h"
#include "engine/Routine.h"

namespace engine {

class SceneObject;

// The steps of a frame that a component class takes part in: those whose hooks it overrides.
struct Steps {
    bool fixedUpdate = false, update = false, animate = false, lateUpdate = false, moved = false;
};

// What gives an object of the scene its behaviour. A class overrides the hooks that it needs. If it extends another
// component, it calls that class's hook first.
class Component : public Object {
public:
    // ---- The object
    SceneObject& Owner() const;
    bool HasOwner() const { return bool(owner); }
    const std::string& Name() const;
    void SetActive(bool value);     // of the object
    bool IsActive() const;          // the object, and all above it
    void Destroy();                 // the whole object, at the end of the frame; it is there for everybody until then
    void DestroyComponent();        // this component alone
    bool IsEnabled() const { return enabled; }
    void SetEnabled(bool value);    // a disabled component gets no updates; its routines go on

    // ---- Other components: on the object itself, below it (first itself, inactive ones too), or above it
    template<class T> Ref<T> Get() const;
    template<class T> Ref<T> GetBelow() const;
    template<class T> std::vector<Ref<T>> GetAllBelow() const;
    template<class T> Ref<T> GetAbove() const;

    // ---- Time
    RoutineHandle StartRoutine(Routine routine); // refused, with a line in the log, on an inactive object
    void StopRoutine(const RoutineHandle& routine) { if(routine) routine->Stop(); }
    void StopAllRoutines();
    CancelToken DestroyToken(); // fires when the component is destroyed

    void FieldsChanged(); // data or a clip has set a field: OnChanged follows

    // ---- Hooks, in the order of a life
    virtual void OnCreated() {}     // inside the call that made it, when everything is set and bound
    virtual void OnEnabled() {}     // each time it becomes active
    virtual void OnFirstFrame() {}  // once, after the caller's set-up, before the first update
    virtual void FixedUpdate() {}   // every 0.02 s of game time
    virtual void Update() {}
    virtual void Animate() {}       // after all updates and due routines: clips, tweens, springs
    virtual void LateUpdate() {}
    virtual void OnChanged() {}     // once a frame, after data or a clip has set a field
    virtual void OnMoved() {}       // place, turn, scale or parent changed, here or above
    virtual void OnDisabled() {}
    virtual void OnDestroyed() {}   // everything that goes with it is still there

    virtual void OnApplicationPause(bool) {}
    virtual void OnApplicationFocus(bool) {}
    virtual void OnApplicationQuit() {}

private:
    friend class SceneObject;
    friend class World;
    friend class Routine;
    friend struct RoutineRun;

    void Stop(); // it is no longer active: its routines end

    Ref<SceneObject> owner;
    std::vector<RoutineHandle> routines;
    std::unique_ptr<CancelSource> destroyed;
    Steps steps;
    bool enabled = true, created = false, running = false, started = false, changed = false;
};

}

#include "engine/SceneObject.h"
