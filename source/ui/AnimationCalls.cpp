/*
 * Lets clips reach animators and figures on other objects, and plays acts and triggers on its own.
 * The two components with named lists split a text such as "Door_Open" through PassOn and turn a
 * failure into an error report. AnimationController fires its trigger from a routine that starts
 * over on enabling. SkeletalClipPlayer keeps requests until the first frame and goes back to the
 * idle act after another one has ended.
 */
#include "ui/AnimationCalls.h"
#include "analytics/Analytic.h"
#include "core/MathUtility.h"

namespace bingo {

REGISTER(AnimatedTrigger);
REGISTER(AnimationController);
REGISTER(SkeletalClipPlayer);
REGISTER(MultiSkeletalClipPlayer);

namespace {

// For "Door_Open", tells the first entry called Door to do Open.
template<class Entry, class Tell> void PassOn(const std::vector<Entry>& all, std::string_view text, const Tell& tell)
{
    // Empty parts are dropped and those after the second are ignored: "Door__Open_Fast" still
    // tells Door to Open. Names in the list therefore can't contain an underscore.
    std::vector<std::string> parts;
    for(std::size_t begin = 0; begin < text.size();) {
        auto end = std::min(text.find('_', begin), text.size());
        if(end > begin) parts.emplace_back(text.substr(begin, end - begin));
        begin = end + 1;
    }
    auto part = [&](std::size_t index) {
        return index < parts.size() ? parts[index] : throw std::invalid_argument(fmt::format("\"{}\" doesn't say who shall do what", text));
    };
    auto found = std::find_if(all.begin(), all.end(), [name = part(0)](auto& entry) { return entry.name == name; });
    // An unknown name is passed over without an error. The second part is read after that, so
    // "Door" alone throws just if there is a Door.
    if(found != all.end()) tell(*found->animator, part(1));
}

}

void AnimatedTrigger::SetTrigger(const std::string& animatorAndTrigger)
{
    // The error ends here, so a wrong text in a clip doesn't throw into whatever plays the clip.
    try { PassOn(animators, animatorAndTrigger, [](Animator& animator, const std::string& trigger) { animator.SetTrigger(trigger); }); }
    catch(...) { Analytic::ReportError("error_animated_trigger", "Failed to set Trigger from Animation"); }
}

void MultiSkeletalClipPlayer::PlaySkeletalAnimation(const std::string& figureAndAct)
{
    try { PassOn(animators, figureAndAct, [](Figure& figure, const std::string& act) { figure.Play(act, false); }); }
    catch(...) { Analytic::ReportError("error_multi_skeletal_clip_player", "Failed to play a skeletal animation"); }
}

// ---- Now and then

void AnimationController::OnFirstFrame()
{
    animator = Get<Animator>();
    hasStarted = true;
    StartRoutine(FireNowAndThen());
}

void AnimationController::OnEnabled()
{
    // On the first enabling the animator has not been looked up yet; OnFirstFrame starts the
    // routine then.
    if(!hasStarted) return;
    // Without this, a routine that is still waiting would fire alongside the new one.
    StopAllRoutines();
    StartRoutine(FireNowAndThen());
}

Routine AnimationController::FireNowAndThen()
{
    co_await Seconds(MathUtility::GetRandom(minStartDelay, maxStartDelay));
    // Checked after each wait, so the routine ends once the animator is gone.
    while(animator) {
        animator->SetTrigger(triggerName);
        co_await Seconds(MathUtility::GetRandom(minDelay, maxDelay));
    }
}

// ---- Figures

void SkeletalClipPlayer::OnFirstFrame()
{
    // Must be set before the waiting requests are played, or Play would just store them again.
    isReady = true;
    if(!skeleton) return;
    skeleton->Completed.Add(this, &SkeletalClipPlayer::OnCompleted);
    // A single act wins over a loop if both were requested.
    if(!pendingOnce.empty()) Play(std::exchange(pendingOnce, {}), false);
    else if(!pendingLoop.empty()) Play(std::exchange(pendingLoop, {}), true);
}

void SkeletalClipPlayer::Play(const std::string& name, bool loops)
{
    // A later request replaces an earlier one of the same kind.
    if(!isReady) (loops ? pendingLoop : pendingOnce) = name;
    else if(skeleton) skeleton->Play(name, loops);
}

void SkeletalClipPlayer::OnCompleted(const std::string& name)
{
    // The idle act is left out because it loops already. Without an idle name, nothing follows.
    if(!idleAnimationName.empty() && name != idleAnimationName) skeleton->Play(idleAnimationName, true);
}

}
