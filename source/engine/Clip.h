#pragma once
#include "engine/Class.h"
#include "engine/Tween.h"

namespace pugi { class xml_node; }

namespace engine {

// A piece of movement, written by hand: what of which object has which value when, and whom it calls.
//
//   <clip>
//       <alpha of="veil">0 0, 0.2 1</alpha>
//       <scale of="window" ease="out">0 0.8, 0.22 1.04, 0.35 1</scale>
//       <call at="0.1" text="Notice">PlaySound</call>
//       <call>OnAppearAnimationFinished</call>
//   </clip>
//
// An element is a field of the animated object, or of the one below it that "of" names. Its text is times, in seconds,
// with a value each; a time alone means the value that stands there when the clip begins. "ease" says how it gets from
// key to key: "out in" the first way out, all others in. With relative="true" the values come on top of the object's own,
// so that one clip shakes or lifts things that stand anywhere. What the clip doesn't name stays as it is.
//
// A call reaches every component of the animated object that has the operation; without "at" it comes at the end.
// The clip ends with its last key, or says its length; loop="true" begins again.
class Clip {
public:
    struct Key {
        float time;
        std::optional<std::string> value; // none: what it is at the beginning
        Ease ease;                        // of the way to this key
    };
    struct Track {
        std::string object, field;
        std::vector<Key> keys;
        bool isRelative = false;
    };
    struct Call { float time; std::string operation; Argument argument; };

    std::string name;
    float length = 0;
    bool loops = false;
    std::vector<Track> tracks;
    std::vector<Call> calls; // in their order
    bool IsEmpty() const { return length <= 0 && tracks.empty() && calls.empty(); }

    // From resources/clips. None, and a line in the log, when it is missing or can't be read.
    static std::shared_ptr<const Clip> Find(const std::string& name);
    static std::shared_ptr<const Clip> Read(const std::string& name, const std::optional<std::string>& text);
    static Clip Read(const std::string& name, const pugi::xml_node& element);
};

// Hands over the root of a movement's file, and then its elements. What is wrong with it is a line in the log that says
// where, and the game goes on without.
bool ReadMovement(const std::string& path, const std::optional<std::string>& text, Callback<void(const pugi::xml_node&)> read);
void ForEachElement(const pugi::xml_node& parent, Callback<void(const pugi::xml_node&)> read);

// A clip on the object that it moves. The fields are found once, and then written without further ado.
class BoundClip {
public:
    BoundClip(std::shared_ptr<const Clip> clip, SceneObject& object);

    const Clip& Data() const { return *clip; }
    void Begin();            // keeps the values that stand there now
    void Sample(float time); // beyond the end of one that loops: in its next round
    void End();              // takes back what came on top of an object's own

    // The calls after the one time up to and with the other; a loop's again and again. They may end anything.
    void RaiseCalls(float after, float until, Callback<void(const Clip::Call&)> heard) const;

private:
    struct Key { float time; Numbers numbers; std::string text; bool isOpen; Ease ease; };
    struct Track {
        Field field;
        std::vector<Key> keys;
        bool isText, isRelative;
        Numbers added{};
    };
    void Set(Track& track, Numbers numbers);

    std::shared_ptr<const Clip> clip;
    Ref<SceneObject> object;
    std::vector<Track> tracks;
};

}
