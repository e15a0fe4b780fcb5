#pragma once
#include "engine/Files.h"
#include "engine/Math.h"
#include "engine/Object.h"

namespace engine {

class SceneObject;

// Plays the game by itself, step by step and the same each time. One command a line, "#" begins a comment:
//   scene lobby         begins in another scene than the game does
//   restart             the game ends, and is started again
//   wait 2.5            seconds
//   until lobby/gear    waits for the object, for a minute at most
//   tap lobby/gear      an object that can be seen, by its name or path; tap 640 360 touches a pixel of 1280x720
//   drag ball 640 360   from an object to a pixel
//   reads coins 240     the label must say this
//   gone popup          the object must not be there
//   picture name        saves name.png
//   shapes              from here on, pictures are taken of a tablet and of a long phone, too
class PlayScript {
public:
    PlayScript(const std::string& text, Files::Path folder); // for its pictures
    using Command = std::function<void(double number)>;
    void Add(const std::string& name, Command command) { commands[name] = std::move(command); } // of the game's own
    void Pass(double seconds);
    void Save(const std::string& name); // a picture
    bool Run(); // false: a line couldn't be done; the log says which

private:
    bool Do(const std::string& line);
    bool Until(const std::string& name);
    void Enter(const std::string& scene);
    void Tap(float x, float y);
    void Drag(Vector2 from, Vector2 to);
    void SaveShape(const std::string& name, Vector2 pixels);
    static Ref<SceneObject> FindSeen(const std::string& path);
    static Vector2 MiddleOf(SceneObject& object);

    std::map<std::string, Command> commands;
    std::vector<std::string> lines;
    bool hasScene = false, seesAllShapes = false;
    int frames = 0;
    Files::Path folder;
};

}
