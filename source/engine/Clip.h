#pragma once
#include "engine/Class.h"
#include "engine/Tween.h"

namespace pugi { class xml_node; }

namespace engine {

// A short animation, written by hand. It says which fields have which values when, and which operations are called.
//
//   <clip>
//       <alpha of="veil">0 0, 0.2 1</alpha>
//       <scale of="window" ease="out">0 0.8, 0.22 1.04, 0.35 1</scale>
//       <call at="0.1" text="Notice">PlaySound</call>
//       <call>OnAppearAnimationFinished</call>
//   </clip>
//
// An element is a field of the animated object, or of the object below it that "of" names. Its text lists times in seconds,
// each with a value. A time without a value takes the one that the field has when the clip begins. "ease" shapes the way from
// key to key; with "out in" the first way eases out and all others in. With relative="true" the values are added to the
// object's own, so that one clip can shake things that stand anywhere. Fields that the clip doesn't name stay as they are.
//
// A call reaches every component of the animated object that has the operation; without "at" it comes at the end. The clip
// ends with its last key, unless it has a "length". With loop="true" it begins again.
class Clip {
public:
    struct Key {
        float time;
        std::optional<std::string> value; // none: the field's value when the clip begins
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

// For the files of clips and animators: the first hands over a file's root, the second the elements in it. An error in the
// file gives a line in the log that names the place, and the game goes on without the movement.
bool ReadMovement(const std::string& path, const std::optional<std::string>& text, Callback<void(const pugi::xml_node&)> read);
void ForEachElement(const pugi::xml_node& parent, Callback<void(const pugi::xml_node&)> read);

// A clip together with the object that it moves. Its fields are found only once.
class BoundClip {
public:
    BoundClip(std::shared_ptr<const Clip> clip, SceneObject& object);

    const Clip& Data() const { return *clip; }
    void Begin();            // reads the present values for the keys that have none
    void Sample(float time); // a looping clip goes on after its end
    void End();              // takes away what a relative track has added

    // Makes the calls that lie after the first time, up to and including the second; those of a loop in
    // each round. A call may destroy anything.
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
