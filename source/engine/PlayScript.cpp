#include "engine/PlayScript.h"
#include "engine/Clocks.h"
#include "engine/DateTime.h"
#include "engine/Label.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/Screen.h"
#include "engine/Widget.h"
#include "engine/Window.h"
#include "engine/World.h"
#include <sstream>

namespace engine {

namespace {
constexpr double Step = 1 / 60.;
constexpr double Patience = 60;
}

PlayScript::PlayScript(const std::string& text, Files::Path folder) : folder(std::move(folder))
{
    std::istringstream input(text);
    for(std::string line; std::getline(input, line);)
        if(auto begin = line.find_first_not_of(" \t"); begin != std::string::npos && line[begin] != '#') lines.push_back(line.substr(begin));
    clocks.Step(DateTime::UtcNow().Ticks());
}

bool PlayScript::Run()
{
    for(auto& line : lines)
        if(!Do(line)) {
            LogError("the script can't go on: {}", line);
            Save("failure");
            return false;
        }
    return true;
}

bool PlayScript::Do(const std::string& line)
{
    std::istringstream words(line);
    std::string command, name;
    words >> command >> name;
    if(command == "scene") {
        Enter(name);
        return true;
    }
    if(command == "restart") {
        world.Close();
        auto now = clocks.UtcTicks();
        world.Open();
        clocks.Step(now);
        preferences.Reload();
        hasScene = false;
        return true;
    }
    if(!hasScene) Enter("Start");
    if(command == "wait") Pass(std::stod(name));
    else if(command == "until") return Until(name);
    else if(command == "gone") return !FindSeen(name);
    else if(command == "picture") Save(name);
    else if(command == "shapes") seesAllShapes = true;
    else if(command == "tap") {
        if(float y; words >> y) Tap(std::stof(name), y);
        else {
            if(!Until(name)) return false;
            auto at = MiddleOf(*FindSeen(name));
            Tap(640 + at.x / 2, 360 - at.y / 2);
        }
    }
    else if(command == "reads") {
        std::string text;
        std::getline(words >> std::ws, text);
        auto object = FindSeen(name);
        auto label = object ? object->Get<Label>() : nullptr;
        return label && label->Text() == text;
    }
    else if(command == "drag") {
        float x, y;
        if(!(words >> x >> y) || !Until(name)) return false;
        Drag(MiddleOf(*FindSeen(name)), {(x - 640) * 2, (360 - y) * 2});
    }
    else if(auto own = commands.find(command); own != commands.end()) own->second(name.empty() ? 0 : std::stod(name));
    else return false;
    return true;
}

void PlayScript::Enter(const std::string& scene)
{
    hasScene = true;
    auto loading = world.LoadScene(scene);
    while(!loading.IsDone()) Pass(Step);
    loading.Result(); // a scene that can't be read says why
}

bool PlayScript::Until(const std::string& name)
{
    for(double waited = 0; waited < Patience; waited += Step) {
        if(FindSeen(name)) return true;
        Pass(Step);
    }
    return false;
}

Ref<SceneObject> PlayScript::FindSeen(const std::string& path)
{
    auto found = world.Find(path);
    if(!found || !found->IsActive()) return nullptr;
    auto widget = found->Get<Widget>();
    return !widget || widget->IsVisible() ? found : nullptr;
}

Vector2 PlayScript::MiddleOf(SceneObject& object)
{
    auto widget = object.GetBelow<Widget>();
    return widget ? widget->Owner().LocalToWorld(widget->LocalRect().Centre()) : Vector2(object.WorldPosition().x, object.WorldPosition().y);
}

// Nobody looks between two pictures: one frame in many is drawn, so that a screen that can't be is found.
void PlayScript::Pass(double seconds)
{
    constexpr int FramesForOneDrawn = 40;
    auto draw = world.onDraw;
    for(int left = std::max(1, int(std::lround(seconds / Step))); left > 0; --left) {
        world.onDraw = ++frames % FramesForOneDrawn == 0 ? draw : nullptr;
        world.Frame(Step);
    }
    world.onDraw = draw;
}

void PlayScript::Tap(float x, float y)
{
    screen.Press({(x - 640) * 2, (360 - y) * 2});
    Pass(Step * 3);
    screen.Release();
    Pass(Step);
}

void PlayScript::Drag(Vector2 from, Vector2 to)
{
    constexpr int Frames = 20;
    screen.Press(from);
    for(int i = 1; i <= Frames; ++i) {
        screen.MoveTo(from + (to - from) * (float(i) / Frames));
        Pass(Step);
    }
    screen.Release();
    Pass(Step);
}

void PlayScript::Save(const std::string& name)
{
    auto shape = window.PixelSize();
    if(seesAllShapes) {
        SaveShape(name + "-tablet", {960, 720});
        SaveShape(name + "-long", {1600, 720});
    }
    SaveShape(name, shape);
}

void PlayScript::SaveShape(const std::string& name, Vector2 pixels)
{
    window.TakeShape(pixels);
    screen.SetPixelSize(window.PixelSize());
    world.Frame(Step);
    window.Picture().SavePng((folder / (name + ".png")).string());
}

}
