/*
 * Plays clips and particles by the real clock, by moving them forward by hand once per frame. Both
 * routines measure the real time since their last step, apply it, and either finish or start over
 * when the length is reached and the content loops. The components start these routines on their
 * own object and stop them when it is disabled.
 */
#include "ui/RealTimeAnimation.h"
#include "engine/Clocks.h"

namespace bingo {

REGISTER(IgnoreTimeScaleAnimation);
REGISTER(IgnoreTimeScaleParticleSystem);

namespace {

// Measures the real seconds since it was last asked.
class Watch {
public:
    // The first call counts from the creation of the watch, each later one from the call before.
    float Passed()
    {
        double now = clocks.Real();
        return float(now - std::exchange(last, now));
    }

private:
    double last = clocks.Real();
};

// The name is taken by value because the routine outlives the call that started it.
Routine PlayInRealTime(Ref<ClipPlayer> player, std::string name, bool calls)
{
    if(!player) co_return;
    player->PlayByHand(name);
    Watch watch;
    // The player and its clip are looked up anew each frame, as either may vanish while the
    // routine sleeps.
    for(float progress = 0; player && player->GetClip(name);) {
        auto clip = player->GetClip(name);
        progress += watch.Passed();
        player->MoveTo(progress, calls);
        // Checked after MoveTo, so the end of the clip is still applied before the routine stops.
        if(progress >= clip->length && !clip->loops) break;
        // A loop drops the overshoot: a clip of 2 seconds that has reached 2.1 goes on from 0, not
        // from 0.1.
        if(progress >= clip->length) progress = 0;
        co_await EndOfFrame();
    }
    if(player) player->Stop();
    co_await NextFrame();
}

template<class F> void ForEachOf(Particles& particles, bool withChildren, const F& act)
{
    if(!withChildren) return act(particles);
    for(auto& one : particles.GetAllBelow<Particles>()) act(*one);
}

}

// ---- Clips

Ref<ClipPlayer> IgnoreTimeScaleAnimation::CachedAnimation()
{
    if(!animation) animation = Get<ClipPlayer>();
    return animation;
}

void IgnoreTimeScaleAnimation::Play(const std::string& clip, bool ignoreTimeScale)
{
    StopAllRoutines(); // an earlier clip may still run
    if(ignoreTimeScale) StartRoutine(PlayAnimationIgnoreTimeScaleCoroutine(clip));
    else if(CachedAnimation()) animation->Play(clip);
}

Routine IgnoreTimeScaleAnimation::PlayAnimationIgnoreTimeScaleCoroutine(std::string clip)
{
    return PlayInRealTime(CachedAnimation(), std::move(clip), true);
}

void IgnoreTimeScaleAnimation::Stop()
{
    StopAllRoutines();
    if(CachedAnimation()) animation->Stop();
}

Routine AnimationExtention::PlayAnimationIgnoreTimeScaleCoroutine(Ref<ClipPlayer> animation, std::string clip)
{
    return PlayInRealTime(animation, std::move(clip), false);
}

// ---- Particles

Ref<Particles> IgnoreTimeScaleParticleSystem::CachedParticleSystem()
{
    if(!particles) particles = Get<Particles>();
    return particles;
}

void IgnoreTimeScaleParticleSystem::OnEnabled()
{
    // Remembers whether playing began here, so that OnFirstFrame doesn't start a second routine
    // that would move the same particles twice as fast.
    isPlaying = bool(CachedParticleSystem());
    if(isPlaying) Play();
}

void IgnoreTimeScaleParticleSystem::OnFirstFrame()
{
    if(!isPlaying && CachedParticleSystem()) Play(); // the particles were added after this component
}

void IgnoreTimeScaleParticleSystem::Play()
{
    StartRoutine(ParticleSystemExtention::PlayParticlesIgnoreTimeScaleCoroutine(particles, withChildren));
}

Routine ParticleSystemExtention::PlayParticlesIgnoreTimeScaleCoroutine(Ref<Particles> particles, bool withChildren)
{
    Watch watch;
    for(float progress = 0; particles;) {
        float passed = watch.Passed();
        progress += passed;
        // Simulate gets only the step since the last frame, while progress holds the sum that is
        // compared with the duration.
        ForEachOf(*particles, withChildren, [passed](Particles& one) { one.Simulate(passed); });
        if(progress >= particles->Duration() && !particles->Loops()) break;
        if(progress >= particles->Duration()) progress = 0;
        co_await EndOfFrame();
    }
    if(particles) ForEachOf(*particles, withChildren, [](Particles& one) { one.Stop(), one.Clear(); });
    co_await NextFrame();
}

}
