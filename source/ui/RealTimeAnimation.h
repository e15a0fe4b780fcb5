#pragma once
#include "engine/ClipPlayer.h"
#include "engine/Particles.h"

namespace bingo {

using namespace engine;

// Windows move while the round behind them stands still. For that, these play clips and particles in real time.

class IgnoreTimeScaleAnimation : public Component {
public:
    Ref<ClipPlayer> CachedAnimation();

    void Play(const std::string& clip, bool ignoreTimeScale);
    Routine PlayAnimationIgnoreTimeScaleCoroutine(std::string clip); // ends with the clip
    void Stop();
    bool IsPlaying(const std::string& clip) { return CachedAnimation() && animation->IsPlaying(clip); }

protected:
    void OnDisabled() override { StopAllRoutines(); }

private:
    Ref<ClipPlayer> animation;
    BOOST_DESCRIBE_CLASS(IgnoreTimeScaleAnimation, (Component), (), (), ())
};

class AnimationExtention {
public:
    static Routine PlayAnimationIgnoreTimeScaleCoroutine(Ref<ClipPlayer> animation, std::string clip); // without clip events
};

// Plays the particles of its own object each time it appears.
class IgnoreTimeScaleParticleSystem : public Component {
public:
    Ref<Particles> CachedParticleSystem();

protected:
    void OnEnabled() override;
    void OnFirstFrame() override;
    void OnDisabled() override { StopAllRoutines(); } // the particles freeze where they are

private:
    void Play();

    bool withChildren = false;
    Ref<Particles> particles;
    bool isPlaying = false;
    BOOST_DESCRIBE_CLASS(IgnoreTimeScaleParticleSystem, (Component), (), (), (withChildren))
};

class ParticleSystemExtention {
public:
    static Routine PlayParticlesIgnoreTimeScaleCoroutine(Ref<Particles> particles, bool withChildren);
};

}
