#include "engine/World.h"
#include "engine/Preferences.h"
#include "engine/Sound.h"
#include "engine/Template.h"
#include "engine/Web.h"

namespace engine {

World world;

namespace {
constexpr double FixedStep = 0.02;
constexpr int MostFixedSteps = 5; // in one frame; after a stall the rest is let go

void KeepPreferences()
{
    try { preferences.Flush(); }
    catch(const std::exception& failure) { LogError("the preferences aren't saved: {}", failure.what()); }
}
}

World::World() { Open(); }
World::~World() { Close(); }

void World::Open()
{
    stage = New<SceneObject>("stage");
    stage->active = true;
    quitting = closed = false;
    quitReason.clear();
    fixedTime = 0;
    activeScene.clear();
    latestLoad.reset();
    clocks = {};
    loop.Open();
}

// ---- Objects

Ref<SceneObject> World::Create(std::string name, Ref<SceneObject> parent)
{
    auto made = New<SceneObject>(std::move(name));
    return Enter(made, parent);
}

Ref<SceneObject> World::Enter(Held<SceneObject> object, Ref<SceneObject> parent)
{
    object->SetParent(parent);
    return object.Get();
}

// ---- Scenes

Task<> World::LoadScene(std::string name)
{
    latestLoad = LoadAfter(latestLoad, std::move(name));
    return *latestLoad;
}

Task<> World::LoadAfter(std::optional<Task<>> former, std::string name)
{
    if(former) {
        try { co_await *former; }
        catch(...) {} // the former load's own caller hears of it
    }
    co_await EndOfFrame();
    auto scene = Templates::Make("scenes/" + name); // a scene that can't be made leaves the old one standing
    DestroyRoots(false);
    activeScene = name;
    for(auto& component : Enter(scene)->Components()) if(!component) throw std::runtime_error("it couldn't be created");
}

void World::DestroyRoots(bool alsoKept)
{
    for(auto& root : std::vector(stage->Children()))
        if(alsoKept || !root->kept) root->Destroy();
    RemoveDestroyed();
}

// ---- The frame

void World::Frame(double seconds)
{
    clocks.Advance(seconds);
    if(clocks.IsStepped()) {
        loop.FinishWork();
        Web::Settle();
    }

    RunFirstFrames();
    if(onInput) onInput();
    fixedTime = std::min(fixedTime + clocks.Delta(), FixedStep * MostFixedSteps);
    for(; fixedTime >= FixedStep; fixedTime -= FixedStep) Run(fixedUpdates, &Component::FixedUpdate);
    RunFirstFrames();
    Run(updates, &Component::Update);
    loop.StepDue();
    Run(animates, &Component::Animate);
    RunChanged();
    Run(lateUpdates, &Component::LateUpdate);
    if(onLayout) onLayout();
    if(onDraw) onDraw();
    loop.StepEndOfFrame();
    RemoveDestroyed();
}

void World::Run(HookList& list, void (Component::*hook)())
{
    auto& all = list.all;
    bool gaps = false;
    for(std::size_t i = 0, count = all.size(); i < count; ++i) {
        auto component = all[i];
        if(!component) gaps = true;
        else if(component->started) {
            try { (component->*hook)(); }
            catch(...) { LogError("{} failed in its frame: {}", component->Name(), Describe(std::current_exception())); }
        }
    }
    if(gaps) std::erase(all, nullptr);
}

void World::RunFirstFrames()
{
    while(!starting.empty()) {
        for(auto& component : std::exchange(starting, {})) {
            if(!component || !component->running || component->started || component->Owner().IsDestroyed()) continue;
            component->started = true;
            try { component->OnFirstFrame(); }
            catch(...) { LogError("{} failed in its first frame: {}", component->Name(), Describe(std::current_exception())); }
        }
    }
}

void World::RunChanged()
{
    if(changedFields.empty()) return;
    for(auto& component : std::exchange(changedFields, {})) {
        if(!component) continue;
        component->changed = false;
        if(component->created) component->OnChanged(); // else its created hook will see it all
    }
}

void World::Join(Component& component)
{
    if(!component.started) starting.push_back(&component);
    if(component.steps.fixedUpdate) fixedUpdates.Add(&component);
    if(component.steps.update) updates.Add(&component);
    if(component.steps.animate) animates.Add(&component);
    if(component.steps.lateUpdate) lateUpdates.Add(&component);
}

void World::Part(Component& component)
{
    if(component.steps.fixedUpdate) fixedUpdates.Remove(&component);
    if(component.steps.update) updates.Remove(&component);
    if(component.steps.animate) animates.Remove(&component);
    if(component.steps.lateUpdate) lateUpdates.Remove(&component);
}

// All hooks run while everything is still there; then the lives end, then whatever waits for that goes on, then the memory
// goes, unless someone holds it.
void World::RemoveDestroyed()
{
    while(!dying.empty() || !dyingComponents.empty()) {
        auto objects = std::exchange(dying, {});
        auto components = std::exchange(dyingComponents, {});
        std::vector<Held<SceneObject>> ending;
        for(auto& top : objects)
            if(top) top->ForEachBelow([&](const SceneObject& object) { ending.push_back(const_cast<SceneObject*>(&object)); });
        for(auto& object : ending)
            for(auto& component : object->components) components.push_back(component);

        for(auto hook : {&Component::Stop, &Component::OnDestroyed})
            for(auto& component : components) {
                if(!component || !component->created) continue;
                try { (component.Get()->*hook)(); }
                catch(...) { LogError("{} failed at its end: {}", component->Name(), Describe(std::current_exception())); }
            }
        for(auto& component : components) {
            if(component && component->owner) std::erase(component->owner->components, component);
            component->EndLife();
        }
        for(auto& object : ending) object->EndLife();
        for(auto& component : components) if(component->destroyed) component->destroyed->Cancel();
        for(auto& top : objects) top->Attach(nullptr, 0);
    }
}

// ---- The application

template<class... Args> void World::NotifyAll(void (Component::*hook)(Args...), Args... args)
{
    for(auto& component : FindComponents<Component>()) {
        if(!component || !component->created) continue;
        try { ((*component).*hook)(args...); }
        catch(...) { LogError("{} failed at a notice: {}", component->Name(), Describe(std::current_exception())); }
    }
}

void World::NotifyPause(bool paused)
{
    NotifyAll(&Component::OnApplicationPause, paused);
    sound.SetPaused(paused);
    if(paused) KeepPreferences(); // the system may end what is paused
}

void World::NotifyFocus(bool focused) { NotifyAll(&Component::OnApplicationFocus, focused); }

void World::Quit(std::string reason)
{
    if(std::exchange(quitting, true)) return;
    quitReason = std::move(reason);
}

void World::Close()
{
    if(std::exchange(closed, true)) return;
    NotifyAll(&Component::OnApplicationQuit);
    DestroyRoots(false);
    loop.Close();
    DestroyRoots(true);
    KeepPreferences();
}

}
