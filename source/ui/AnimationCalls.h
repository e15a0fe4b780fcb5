#pragma once
#include "engine/Animator.h"
#include "engine/Figure.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// A clip can only call operations of its own object. These components pass such calls on to other objects.

// For example, a clip's "Door_Open" sets the trigger Open of the animator that is called Door here.
class AnimatedTrigger : public Component {
public:
    void SetTrigger(const std::string& animatorAndTrigger);

    struct AnimatorWithName {
        Ref<engine::Animator> animator;
        std::string name;
    };

private:
    std::vector<AnimatorWithName> animators;
    BOOST_DESCRIBE_CLASS(AnimatedTrigger, (Component), (SetTrigger), (), (animators))
};
BOOST_DESCRIBE_STRUCT(AnimatedTrigger::AnimatorWithName, (), (animator, name))

// Fires a trigger of its animator now and then, at random times.
class AnimationController : public Component {
protected:
    void OnEnabled() override;
    void OnFirstFrame() override;

private:
    Routine FireNowAndThen();

    std::string triggerName;
    float minStartDelay = 0, maxStartDelay = 0, minDelay = 0, maxDelay = 0; // seconds
    Ref<Animator> animator;
    bool hasStarted = false;
    BOOST_DESCRIBE_CLASS(AnimationController, (Component), (), (), (triggerName, minStartDelay, maxStartDelay, minDelay, maxDelay))
};

// Plays a figure's acts for clips and buttons, and then returns to the idle one.
class SkeletalClipPlayer : public Component {
public:
    void PlaySkeletalAnimation(const std::string& name) { Play(name, false); }
    void PlaySkeletalAnimationLoop(const std::string& name) { Play(name, true); }

protected:
    void OnFirstFrame() override;

private:
    void Play(const std::string& name, bool loops);
    void OnCompleted(const std::string& name);

    Ref<Figure> skeleton;
    std::string idleAnimationName;
    std::string pendingOnce, pendingLoop; // requested before the first frame
    bool isReady = false;
    BOOST_DESCRIBE_CLASS(SkeletalClipPlayer, (Component), (PlaySkeletalAnimation, PlaySkeletalAnimationLoop), (),
        (skeleton, idleAnimationName))
};

// A clip's "Owl_Celebrate" plays the act Celebrate of the figure that is called Owl here.
class MultiSkeletalClipPlayer : public Component {
public:
    void PlaySkeletalAnimation(const std::string& figureAndAct);

    struct AnimatorWithName {
        Ref<Figure> animator;
        std::string name;
    };

private:
    std::vector<AnimatorWithName> animators;
    BOOST_DESCRIBE_CLASS(MultiSkeletalClipPlayer, (Component), (PlaySkeletalAnimation), (), (animators))
};
BOOST_DESCRIBE_STRUCT(MultiSkeletalClipPlayer::AnimatorWithName, (), (animator, name))

}
