#pragma once
#include "engine/Panel.h"
#include "engine/Screen.h"
#include "engine/Template.h"
#include "tests/support/Stage.h"

// A stage with a screen of 2560 by 1440 units and one panel, which can be tapped.
class ScreenStage : public Stage {
protected:
    ScreenStage()
    {
        engine::screen.Open();
        engine::screen.SetPixelSize({1280, 720});
        panel = engine::world.Create("panel")->Add<engine::Panel>();
    }

    // An object with a widget, and with a T on it, if that isn't the widget itself.
    template<class T = engine::Widget> engine::Ref<T> Put(const std::string& name, engine::Vector2 at, engine::Vector2 size = {200, 100},
        int depth = 0, engine::Ref<engine::SceneObject> parent = {})
    {
        auto object = engine::world.Create(name, parent ? parent : engine::Ref<engine::SceneObject>(&panel->Owner()));
        object->SetPosition(at);
        engine::Ref<engine::Widget> widget;
        if constexpr(std::derived_from<T, engine::Widget>) widget = object->Add<T>();
        else widget = object->Add<engine::Widget>();
        widget->SetSize(size);
        widget->SetDepth(depth);
        if constexpr(std::derived_from<T, engine::Widget>) return engine::As<T>(widget);
        else return object->Add<T>();
    }

    engine::Ref<engine::SceneObject> Make(const std::string& markup)
    {
        engine::Templates::AddPack("test", [markup](const std::string&) { return markup; });
        return engine::Instantiate(engine::Mould("test/made"), engine::Ref<engine::SceneObject>(&panel->Owner()));
    }

    void Tap(engine::Vector2 at)
    {
        engine::screen.Press(at);
        Frames(1);
        engine::screen.Release();
        Frames(1);
    }

    engine::Ref<engine::Panel> panel;
};
