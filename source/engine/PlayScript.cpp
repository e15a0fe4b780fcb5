#include "engine/PlayScript.h"
#include "engine/Clocks.h"
#include "engine/Collider.h"
#include "engine/DateTime.h"
#include "engine/Label.h"
#include "engine/Log.h"
#include "engine/Preferences.h"
#include "engine/Screen.h"
#include "engine/Window.h"
#include "engine/World.h"
#include <SDL2/SDL.h>
#include <iomanip>
#include <sstream>

namespace engine {

namespace {

constexpr double Step = 1 / 60.;
constexpr double Glance = 5; // seconds for what has begun already: a number that counts up, a file that is being written
constexpr double TapLength = Step * 4;
constexpr float Still = 4;   // units a frame: what moves no faster can be touched

template<class... Args> [[noreturn]] void Fail(fmt::format_string<Args...> text, Args&&... args)
{
    throw std::runtime_error(fmt::format(text, std::forward<Args>(args)...));
}

// A word, or several between quotation marks. With the marks kept, it means what an object says, and not its name.
std::string TakeWord(std::istream& rest, bool keepsMarks = false)
{
    std::string word;
    bool isQuoted = (rest >> std::ws).peek() == '"';
    rest >> std::quoted(word);
    return isQuoted && keepsMarks ? '"' + word : word;
}

std::vector<std::string> TakeWords(std::istream& rest)
{
    std::vector<std::string> all;
    while(!(rest >> std::ws).eof()) all.push_back(TakeWord(rest));
    return all;
}

std::string TakeRest(std::istream& rest)
{
    std::string text;
    std::getline(rest >> std::ws, text);
    return text;
}

// "panel/name" is a name somewhere below a panel.
bool IsCalled(const SceneObject& object, std::string_view path)
{
    auto slash = path.rfind('/');
    if(object.Name() != path.substr(slash == std::string_view::npos ? 0 : slash + 1)) return false;
    if(slash == std::string_view::npos) return true;
    for(auto above = object.Parent(); above; above = above->Parent()) if(IsCalled(*above, path.substr(0, slash))) return true;
    return false;
}

void ForEachActive(const std::vector<Held<SceneObject>>& objects, const std::function<void(SceneObject&)>& visit)
{
    for(auto& object : objects) {
        if(!object->IsActiveSelf()) continue;
        visit(*object);
        ForEachActive(object->Children(), visit);
    }
}

Vector2 MiddleOf(SceneObject& object)
{
    auto widget = object.GetBelow<Widget>();
    return widget ? widget->Owner().LocalToWorld(widget->LocalRect().Centre()) : Vector2(object.WorldPosition().x, object.WorldPosition().y);
}

bool IsAtOrAbove(const SceneObject& object, const SceneObject& other)
{
    for(Ref<const SceneObject> above = &other; above; above = above->Parent()) if(above == &object) return true;
    return false;
}

// Reads a file without its backslashes, so that a text stored within a text reads like the rest.
std::string ReadPlain(const std::string& file)
{
    auto text = Files::TryRead(Files::DataFolder() / file).value_or("");
    std::erase(text, '\\');
    return text;
}

bool Holds(const std::string& text, const std::vector<std::string>& parts) // in this order
{
    std::size_t at = 0;
    for(auto& part : parts) {
        at = text.find(part, at);
        if(at == std::string::npos) return false;
        at += part.size();
    }
    return true;
}

}

// ---- The script

PlayScript::PlayScript(const std::string& text, Files::Path folder) : folder(std::move(folder))
{
    std::istringstream input(text);
    int number = 0;
    for(std::string line; std::getline(input, line);) {
        ++number;
        if(auto begin = line.find_first_not_of(" \t"); begin != std::string::npos && line[begin] != '#')
            lines.push_back({number, line.substr(begin)});
    }
    if(!clocks.IsStepped()) clocks.Step(DateTime::UtcNow().Ticks());
    Frame = [](double seconds) {
        world.Frame(seconds);
        window.Present();
    };
    AddScreenWords();
    AddTimeWords();
    AddFileWords();
}

bool PlayScript::Run()
{
    for(auto& [number, line] : lines)
        try { Do(line); }
        catch(...) {
            LogError("the script can't go on in line {}, \"{}\": {}", number, line, Describe(std::current_exception()));
            Save("failure");
            return false;
        }
    return true;
}

void PlayScript::Do(const std::string& line)
{
    std::istringstream input(line);
    std::string name;
    input >> name;
    auto word = words.find(name);
    if(word == words.end()) Fail("there is no such word");
    word->second(TakeRest(input));
}

void PlayScript::Begin(const std::string& scene)
{
    hasBegun = true;
    auto loading = world.LoadScene(scene);
    while(!loading.IsDone()) Pass(Step);
    loading.Result(); // a scene that can't be read says why
}

void PlayScript::Restart()
{
    if(!std::exchange(hasBegun, false)) return;
    world.Close();
    auto now = clocks.UtcTicks();
    world.Open();
    clocks.Step(now);
    preferences.Reload();
}

// ---- What the player sees and touches

void PlayScript::AddScreenWords()
{
    auto add = [this](const char* name, std::function<void(std::istream&)> word) {
        Add(name, [this, word](auto& text) {
            if(!hasBegun) Begin();
            std::istringstream rest(text);
            word(rest);
        });
    };
    add("until", [this](auto& rest) {
        auto name = TakeWord(rest, true);
        if(!Waits([&] { return Sees(name); })) Fail("it isn't there");
    });
    add("gone", [this](auto& rest) {
        auto name = TakeWord(rest, true);
        if(!Waits([&] { return !Sees(name); }, Glance)) Fail("it is still there");
    });
    add("reads", [this](auto& rest) {
        auto name = TakeWord(rest, true), text = TakeRest(rest);
        std::string found = "nothing";
        bool isRight = Waits([&] {
            for(auto& object : FindSeen(name))
                if(auto label = object->template Get<Label>()) return (found = label->Text()) == text;
            return false;
        }, Glance);
        if(!isRight) Fail("it reads \"{}\"", found);
    });
    add("tap", [this](auto& rest) { Tap(TakePlace(rest)); });
    add("twice", [this](auto& rest) {
        auto place = TakePlace(rest);
        double between = (rest >> std::ws).eof() ? 0.18 : std::stod(TakeWord(rest));
        Tap(place);
        Pass(between - TapLength);
        Tap(place);
    });
    add("touch", [this](auto& rest) {
        auto found = FindSeen(TakeWord(rest, true));
        if(found.empty()) Fail("it isn't there");
        Tap(MiddleOf(*found.front()));
    });
    add("drag", [this](auto& rest) {
        auto from = TakePlace(rest);
        Drag(from, TakePlace(rest));
    });
    add("swipe", [this](auto& rest) {
        const std::map<std::string, Vector2> ways{{"left", {-800, 0}}, {"right", {800, 0}}, {"up", {0, 600}}, {"down", {0, -600}}};
        auto from = TakePlace(rest);
        Drag(from, from + ways.at(TakeWord(rest)));
    });
    add("type", [this](auto& rest) {
        if(!screen.Typed.HasSubscribers()) Fail("nothing is there to be written on: tap it first");
        screen.PressKey(SDLK_SELECT);
        screen.TypeText(TakeRest(rest));
        Pass(Step);
    });
    add("picture", [this](auto& rest) { Save(TakeWord(rest)); });
    Add("shapes", [this](auto&) { seesAllShapes = true; });
    Add("scene", [this](auto& name) { Begin(name); });
    Add("restart", [this](auto&) { Restart(); });
}

std::vector<Ref<SceneObject>> PlayScript::FindSeen(const std::string& name)
{
    auto colon = name.starts_with('"') ? std::string::npos : name.find(':');
    auto path = std::string_view(name).substr(0, colon);
    std::vector<Ref<SceneObject>> found;
    ForEachActive(world.Roots(), [&](SceneObject& object) {
        auto widget = object.Get<Widget>();
        auto label = path.starts_with('"') ? object.Get<Label>() : nullptr;
        if((label ? label->Text() == path.substr(1) : IsCalled(object, path)) && (!widget || widget->IsVisible())) found.push_back(&object);
    });
    if(colon == std::string::npos) return found;
    auto number = std::stoul(name.substr(colon + 1));
    return number >= 1 && number <= found.size() ? std::vector{found[number - 1]} : std::vector<Ref<SceneObject>>();
}

Vector2 PlayScript::TakePlace(std::istream& rest)
{
    if(std::isdigit((rest >> std::ws).peek())) {
        float x, y;
        if(!(rest >> x >> y)) Fail("a pixel has two numbers");
        return {(x - 640) * 2, (360 - y) * 2};
    }
    auto name = TakeWord(rest, true);
    std::optional<Vector2> place;
    if(!Waits([&] { return bool(place = FindTouched(name)); }))
        Fail("{} {}; in reach are{}", name, Sees(name) ? "can't be touched" : "isn't there", NamesInReach());
    return *place;
}

// A finger can't touch an object that still flies in or lies under another one, and nothing while the game ignores input.
std::optional<Vector2> PlayScript::FindTouched(const std::string& name)
{
    if(screen.IgnoresInput()) return {};
    for(auto& object : FindSeen(name)) {
        auto place = MiddleOf(*object);
        if(screen.IsHabit(place)) return {};
        auto touched = screen.SeenAt(place);
        // A text may stand beside the object that takes its touches, under the same parent.
        auto button = name.starts_with('"') && touched ? touched->Parent() : touched;
        if(!button || (!IsAtOrAbove(*object, *touched) && !IsAtOrAbove(*button, *object))) continue;
        Pass(Step);
        if(object && (MiddleOf(*object) - place).Length() < Still) return MiddleOf(*object);
        return {};
    }
    return {};
}

std::string PlayScript::NamesInReach()
{
    std::set<std::string> names;
    for(auto& collider : world.FindComponents<Collider>())
        if(collider->IsActive())
            if(auto touched = screen.ObjectAt(MiddleOf(collider->Owner())); touched == &collider->Owner()) names.insert(touched->Name());
    std::string all;
    for(auto& name : names) all += ' ' + name;
    return all;
}

void PlayScript::Tap(Vector2 at)
{
    screen.Press(at);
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

// ---- Time

void PlayScript::AddTimeWords()
{
    Add("wait", [this](auto& seconds) {
        if(!hasBegun) Begin();
        Pass(std::stod(seconds));
    });
    Add("date", [this](auto& text) {
        auto date = DateTime::Parse(text, "yyyy-MM-dd HH:mm");
        if(!date) date = DateTime::Parse(text + " 12:00", "yyyy-MM-dd HH:mm");
        if(!date) Fail("a date is like 2026-12-24, or 2026-12-24 18:30");
        if(!hasBegun) return clocks.Step(date->Ticks());
        double seconds = (*date - DateTime::UtcNow()).TotalSeconds();
        if(seconds < 0) Fail("that day has gone");
        Sleep(seconds);
    });
    Add("later", [this](auto& text) {
        std::istringstream rest(text);
        double count = 0;
        std::string unit;
        rest >> count >> unit;
        if(unit.ends_with('s')) unit.pop_back();
        const std::map<std::string, double> units{{"minute", 60}, {"hour", 3600}, {"day", 86400}};
        auto seconds = units.find(unit);
        if(seconds == units.end()) Fail("a time is like 3 days, 2 hours or 10 minutes");
        if(!hasBegun) clocks.Step(clocks.UtcTicks() + TimeSpan::Seconds(count * seconds->second).ticks);
        else Sleep(count * seconds->second);
    });
}

void PlayScript::Sleep(double seconds)
{
    world.NotifyPause(true);
    world.Frame(seconds);
    world.NotifyPause(false);
    Pass(Step);
}

// If nobody looks on, only one frame in many is drawn: enough to find a screen that can't be drawn.
void PlayScript::Pass(double seconds)
{
    constexpr int FramesForOneDrawn = 40;
    auto draw = world.onDraw;
    struct Back { std::function<void()>& draw; ~Back() { world.onDraw = draw; } } back{draw};
    for(int left = std::max(1, int(std::lround(seconds / Step))); left > 0; --left) {
        if(IsWatched) {
            Frame(Step);
            continue;
        }
        world.onDraw = ++frames % FramesForOneDrawn == 0 ? draw : nullptr;
        world.Frame(Step);
    }
}

bool PlayScript::Waits(const std::function<bool()>& isSo, double patience)
{
    for(double waited = 0; !isSo(); waited += Step) {
        if(waited >= patience) return false;
        Pass(Step);
    }
    return true;
}

// ---- What lies in the data folder

void PlayScript::AddFileWords()
{
    Add("holds", [this](auto& text) {
        std::istringstream rest(text);
        auto file = TakeWord(rest);
        auto parts = TakeWords(rest);
        if(!Waits([&] { return Files::Exists(Files::DataFolder() / file) && Holds(ReadPlain(file), parts); }, Glance)) Fail("it doesn't");
    });
    Add("lacks", [](auto& text) {
        std::istringstream rest(text);
        auto content = ReadPlain(TakeWord(rest));
        for(auto& part : TakeWords(rest)) if(Holds(content, {part})) Fail("it has \"{}\"", part);
    });
    Add("write", [](auto& text) {
        std::istringstream rest(text);
        auto file = Files::DataFolder() / TakeWord(rest);
        std::filesystem::create_directories(file.parent_path());
        Files::Write(file, TakeRest(rest));
    });
}

}
