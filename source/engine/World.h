#pragma once
#include "engine/Clocks.h"
#include "engine/Component.h"

namespace engine {

// Holds all objects: those of the scene, and those that survive it. It runs the frame and ends lives.
class World {
public:
    World();
    ~World();

    // ---- Objects
    Ref<SceneObject> Create(std::string name, Ref<SceneObject> parent = {});
    // An object made elsewhere takes its place; its created hooks run inside the call.
    Ref<SceneObject> Enter(Held<SceneObject> object, Ref<SceneObject> parent = {});
    const std::vector<Held<SceneObject>>& Roots() const { return stage->Children(); }
    template<class T> Ref<T> FindComponent() const { return stage->GetBelow<T>(); } // searches everything; only for rare calls
    template<class T> std::vector<Ref<T>> FindComponents() const { return stage->GetAllBelow<T>(); }
    Ref<SceneObject> Find(std::string_view name) const { return stage->Find(name); }

    // ---- Scenes are templates. Loading replaces all but what is kept; two loads at once go one after the other.
    Task<> LoadScene(std::string name);
    const std::string& ActiveScene() const { return activeScene; }

    // ---- The frame, in its order
    void Frame(double seconds);
    std::function<void()> onInput, onLayout, onDraw; // of the screen, when there is one

    // ---- The application
    void NotifyPause(bool paused);
    void NotifyFocus(bool focused);
    Event<> LowMemory;
    void Quit(std::string reason = ""); // the frame is finished first. With a reason it is a failure, and the player is told
    bool IsQuitting() const { return quitting; }
    const std::string& QuitReason() const { return quitReason; }
    void Close(); // quit hooks, the scene's end, then the waiting tasks, then what was kept
    void Open();  // begins again after a close, with new clocks

private:
    friend class SceneObject;
    friend class Component;

    struct HookList {
        std::vector<Component*> all; // null where one has left during a loop
        void Add(Component* component) { all.push_back(component); }
        void Remove(Component* component) { std::replace(all.begin(), all.end(), component, static_cast<Component*>(nullptr)); }
    };
    void Run(HookList& list, void (Component::*hook)());
    void RunFirstFrames();
    void Join(Component& component);
    void Part(Component& component);
    void RunChanged();
    void RemoveDestroyed();
    void DestroyRoots(bool alsoKept);
    Task<> LoadAfter(std::optional<Task<>> former, std::string name);
    template<class... Args> void NotifyAll(void (Component::*hook)(Args...), Args... args);

    Held<SceneObject> stage;
    std::vector<Ref<Component>> starting, changedFields;
    std::vector<Held<SceneObject>> dying;
    std::vector<Held<Component>> dyingComponents;
    HookList fixedUpdates, updates, animates, lateUpdates;
    double fixedTime = 0;
    std::string activeScene;
    std::optional<Task<>> latestLoad;
    bool quitting = false, closed = false;
    std::string quitReason;
};

extern World world;

}
