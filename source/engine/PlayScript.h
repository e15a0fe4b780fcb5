#pragma once
#include "engine/Files.h"
#include "engine/Math.h"
#include "engine/Object.h"

namespace engine {

class SceneObject;

// Plays the game by itself, step by step and the same each time. tests/play/README.md tells how a script is written; the
// game adds words of its own.
class PlayScript {
public:
    PlayScript(const std::string& text, Files::Path folder); // for its pictures
    using Word = std::function<void(const std::string& rest)>; // `rest` of the line; a word that can't be done throws
    void Add(const std::string& name, Word word) { words[name] = std::move(word); }
    bool Run(); // false: a line couldn't be done; the log says which, and why
    bool IsWatched = false; // somebody looks on: every frame is drawn, at the normal speed
    std::function<void(double seconds)> Frame; // runs and draws a frame for somebody who looks on

    // ---- What the game's own words are made of
    void Do(const std::string& line);
    void Pass(double seconds);
    bool Waits(const std::function<bool()>& isSo, double patience = 60); // seconds; false: in vain
    bool Sees(const std::string& name) const { return !FindSeen(name).empty(); }
    void Save(const std::string& name); // a picture
    void Begin(const std::string& scene = "Start");
    bool HasBegun() const { return hasBegun; }
    void Restart(); // the next line starts the game again

private:
    void AddScreenWords();
    void AddTimeWords();
    void AddFileWords();
    static std::vector<Ref<SceneObject>> FindSeen(const std::string& name);
    Vector2 TakePlace(std::istream& rest); // of something that can be touched, or a pixel
    std::optional<Vector2> FindTouched(const std::string& name);
    static std::string NamesInReach();
    void Tap(Vector2 at);
    void Drag(Vector2 from, Vector2 to);
    void Sleep(double seconds); // the game lies in the player's pocket
    void SaveShape(const std::string& name, Vector2 pixels);

    std::map<std::string, Word> words;
    std::vector<std::pair<int, std::string>> lines; // by their number
    bool hasBegun = false, seesAllShapes = false;
    int frames = 0;
    Files::Path folder;
};

}
