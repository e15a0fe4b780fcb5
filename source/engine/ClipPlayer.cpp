/*
 * Plays one of its object's clips at a time. After Play, Animate moves the time on; after
 * PlayByHand that is left to MoveTo. Both end the former clip first, so that the next one begins
 * without its relative additions.
 */
#include "engine/ClipPlayer.h"
#include "engine/Clocks.h"

namespace engine {

REGISTER(ClipPlayer);

void ClipPlayer::Add(std::shared_ptr<const Clip> clip)
{
    if(clip) all.emplace_back(std::move(clip), Owner());
}

BoundClip* ClipPlayer::Find(std::string_view name)
{
    if(!std::exchange(isLoaded, true)) for(auto& path : clips) Add(Clip::Find(path));
    for(auto& clip : all) {
        std::string_view path = clip.Data().name;
        // "windows/Appear" is found as "Appear". Without a slash, npos + 1 wraps to 0 and the
        // whole name counts.
        if(name.empty() || path.substr(path.rfind('/') + 1) == name) return &clip;
    }
    return nullptr;
}

const Clip* ClipPlayer::GetClip(std::string_view name)
{
    auto found = Find(name);
    return found ? &found->Data() : nullptr;
}

void ClipPlayer::Play(std::string_view name)
{
    PlayByHand(name);
    isByHand = false;
}

void ClipPlayer::PlayByHand(std::string_view name)
{
    if(playing) playing->End();
    playing = Find(name);
    isByHand = true;
    time = 0;
    // Lies before 0, so that a call at time 0 is still made.
    called = -1;
    if(!playing) return;
    playing->Begin();
    playing->Sample(0);
}

void ClipPlayer::MoveTo(float seconds, bool calls)
{
    if(!playing) return;
    time = seconds;
    playing->Sample(time);
    // The mark moves on before the calls run, since a call may start a clip and reset it. It never
    // moves back here, so rewinding repeats no calls.
    if(calls) playing->RaiseCalls(std::exchange(called, std::max(called, time)), time, [](const Clip::Call&) {});
}

void ClipPlayer::Sample(std::string_view name, float seconds)
{
    auto clip = Find(name);
    if(!clip) return;
    clip->Begin();
    clip->Sample(seconds);
}

void ClipPlayer::Animate()
{
    if(!playing || isByHand) return;
    auto clip = playing;
    auto& data = clip->Data();
    // Stopping exactly at the length shows the last keys and still reaches the calls placed at the
    // end.
    MoveTo(data.loops ? time + clocks.Delta() : std::min(time + clocks.Delta(), data.length));
    if(playing == clip && !data.loops && time >= data.length) Stop(); // a call may have played another one, or the same again
}

}
