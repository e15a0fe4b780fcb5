/*
 * Leads the player through the steps that begin at a lobby button, and stops early when that
 * button goes. Two coroutines share one cancel source: ProcessAsync carries out the steps, while
 * EndWithout watches the button and cancels them.
 */
#include "tutorial/TutorialExoticNewGames.h"
#include "analytics/Analytic.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/World.h"
#include "lobby/ExoticBingoPopup.h"
#include "model/Player.h"
#include "tutorial/TutorialStep.h"

namespace bingo {

namespace {

// Holds the source weakly, so the watch doesn't keep it alive after the lesson. If it has gone,
// there is nothing to cancel.
Task<> EndWithout(Ref<SceneObject> button, std::weak_ptr<CancelSource> lesson, CancelToken token)
{
    co_await Delay(Until([button] { return !button || !button->IsActive(); }), token);
    if(auto running = lesson.lock()) running->Cancel();
}

}

Task<bool> TutorialExoticNewGames::ProcessAsync(CancelToken token)
{
    auto& statistic = Player::Instance()->Statistic();
    auto button = world.Find("wonders");
    if(!button || !button->IsActive() || statistic.ExoticBingoTutorialCompleted
        || statistic.RoundsPlayed <= GameContext::BingoConfig->ApplicationConfig.MinimumRoundsBeforeExoticTutorial) co_return false;
    Analytic::SendEvent("tutorial_exotic_start");
    // Set before the first step, so a lesson that breaks off isn't shown again.
    statistic.Set(&PlayerStatisticFields::ExoticBingoTutorialCompleted, true);
    struct Lesson { // the small doors on the button open the book, too
        explicit Lesson(Ref<ExoticBingoButton> door) : door(door) { door->LoadGameAutomatically = false; }
        // Restores the flag however the coroutine ends, by return or by exception.
        ~Lesson() { if(door) door->LoadGameAutomatically = true; }
        Ref<ExoticBingoButton> door;
    } lesson(button->Get<ExoticBingoButton>());
    auto shown = std::make_shared<CancelSource>(token);
    EndWithout(button, shown, shown->Token()).Forget();
    // If the caller has cancelled, the exception goes on. If only the button has gone, the lesson
    // still counts as seen.
    try {
        for(auto& step : TutorialStep::Read("ExoticNewGames")) co_await TutorialStep::Execute(step, shown->Token());
    }
    catch(const Cancelled&) { token.ThrowIfCancelled(); } // the button has gone, which ends the lesson
    Analytic::SendEvent("tutorial_exotic_complete");
    co_return true;
}

}
