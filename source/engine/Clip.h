#pragma once
#include "engine/Class.h"
#include "engine/Tween.h"

namespace engine {

// A piece of movement that is written by hand: what of which object has which value when, and whom it calls.
//
//   <clip length="0.35">
//       <alpha of="veil">0 0, 0.2 1</alpha>
//       <scale of="window" ease="out">0 0.8, 0.22 1.04, 0.35 1</scale>
//       <call at="0.35">OnAppearAnimationFinished</call>
//   </clip>
//
// An element is a field of the animated object, or of the one below it that "of" names; its text is times and values.
class Clip {
public:
    struct Track {
        std::string object, field;
        struct Key { float time; std::string value; Ease ease; };
        std::vector<Key> keys;
    };
    struct Call { float time; std::string operation; Argument argument; };

    std::string name;
    float length = 0;
    bool loops = false;
    std::vector<Track> tracks;
    std::vector<Call> calls; // in their order

    static std::shared_ptr<const Clip> Find(const std::string& name); // resources/clips; none, and a line in the log, when it is missing
    static Clip Read(const std::string& name, const std::string& text);
};

// A clip on the object that it moves: its fields are found once, and then written without further ado.
class BoundClip {
public:
    BoundClip() = default;
    BoundClip(std::shared_ptr<const Clip> clip, SceneObject& object);

    explicit operator bool() const { return bool(clip); }
    const Clip& Data() const { return *clip; }
    void Sample(float time) const;
    // The calls after `from` up to and with `to`; a loop's again and again. They may end the object.
    void RaiseCalls(float from, float to, const std::function<void(const Clip::Call&)>& raised = {}) const;

private:
    struct Track {
        Field field;
        struct Key { float time; Field::Numbers numbers; std::string text; Ease ease; };
        std::vector<Key> keys;
        bool isText;
    };
    std::shared_ptr<const Clip> clip;
    Ref<SceneObject> object;
    std::vector<Track> tracks;
};

}
