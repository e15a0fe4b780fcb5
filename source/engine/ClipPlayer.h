#pragma once
#include "engine/Clip.h"
#include <deque>

namespace engine {

// Plays clips by their names, one at a time, for movements without states. A name is the last part of the clip's path;
// without one, the first clip is meant.
class ClipPlayer : public Component {
public:
    void Add(std::shared_ptr<const Clip> clip); // in addition to those in its template
    const Clip* GetClip(std::string_view name = {});

    void Play(std::string_view name = {});         // in game time
    void PlayByHand(std::string_view name = {});   // moves only by MoveTo
    void MoveTo(float seconds, bool calls = true); // the pose there, with the calls on the way
    void Stop() { playing = nullptr; }             // in the pose where it stands
    bool IsPlaying(std::string_view name = {}) { return playing && (name.empty() || playing == Find(name)); }

    void Sample(std::string_view name, float seconds); // shows a pose and calls nobody

protected:
    void Animate() override;

private:
    BoundClip* Find(std::string_view name);

    std::vector<std::string> clips;

    std::deque<BoundClip> all;
    BoundClip* playing = nullptr;
    bool isLoaded = false, isByHand = false;
    float time = 0, called = -1;

    BOOST_DESCRIBE_CLASS(ClipPlayer, (Component), (), (), (clips))
};

}
