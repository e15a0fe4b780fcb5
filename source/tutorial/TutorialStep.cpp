/*
 * Runs one step of a lesson as a coroutine: it polls the scene until the target is there, opens
 * the owl's popup and waits for it to close. FindTarget picks the object for the step's moment,
 * and the helpers beside it tell whether it can be tapped and whether another popup wants an
 * answer. Meanwhile a HeldRound stops the balls, the player's input or both, and lets go however
 * the coroutine ends. Lessons can overlap, as they share a counter.
 */
#include "tutorial/TutorialStep.h"
#include "analytics/Analytic.h"
#include "core/Application.h"
#include "core/AudioManager.h"
#include "engine/Button.h"
#include "engine/Collider.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Resources.h"
#include "engine/Screen.h"
#include "engine/World.h"
#include "round_ui/CardsLayoutController.h"
#include "round_ui/GameController.h"
#include "round_ui/RoundRewardsPopup.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialPopup.h"
#include "ui/InputHelper.h"
#include "ui/MessagePopup.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace {

struct Found {
    Ref<SceneObject> object;
    int number = 0; // that was called
};

// Returns the first cell, card by card, whose number was called but which has not been clicked, or
// an empty Found if there is none. The layout and the round are matched by index, so both must
// list their cards in the same order.
Found FindCalledCell(const BingoRound& round)
{
    auto layout = world.FindComponent<CardsLayoutController>();
    for(std::size_t i = 0; layout && i < layout->Cards().size(); ++i) {
        auto& data = round.Cards()[i].data;
        for(int number : data.GetNumbers())
            if(auto at = *data.Find(number); data.At(at).numberWasCalled && !data.At(at).clickedPosition)
                return {&layout->Cards()[i]->Cell(at).Owner(), number};
    }
    return {};
}

Found FindTarget(const TutorialStep& step)
{
    using Moment = TutorialStep::Moment;
    // Until this object exists, the target counts as missing, so the caller goes on waiting.
    if(!step.Over.empty() && !world.Find(step.Over)) return {};
    // These two moments find the target by name with or without a round; the others need a round
    // in play.
    if(step.When == Moment::Any || step.When == Moment::PrizesHaveLanded) return {world.Find(step.Target)};
    auto room = GameController::Instance();
    if(!room || !room->InPlay()) return {};
    if(step.When == Moment::NumberIsCalled) return FindCalledCell(*room->Round());
    // A bingo counts here on the first card alone.
    return {room->Round()->HasBingo(room->Round()->Cards().front().data, false) ? world.Find(step.Target) : nullptr};
}

// The player can leave the results at any time, but the owl waits until all prizes have landed.
bool HasSeenPrizes()
{
    auto results = world.FindComponent<RoundRewardsPopupController>();
    return results && results->HasLanded();
}

bool IsWithin(const SceneObject& object, const SceneObject& whole)
{
    // The walk starts at the object itself, so an object is within itself.
    for(Ref<const SceneObject> above = &object; above; above = above->Parent()) if(above == &whole) return true;
    return false;
}

// Nothing covers the object.
bool CanBeTapped(SceneObject& object)
{
    // Tests one point, the centre of the collider. A child lying on top there still counts as the
    // object.
    auto collider = object.IsActive() ? object.GetBelow<Collider>() : nullptr;
    auto top = collider ? screen.ObjectAt(collider->WorldBounds().Centre()) : nullptr;
    return top && IsWithin(*top, object);
}

// A popup that doesn't belong to the lesson needs an answer.
bool IsAskedElsewhere(const Ref<SceneObject>& target)
{
    // The current popup counts if it is animated, showing and has a button, unless the target is
    // inside it: then the lesson is about that popup.
    auto open = PopupsManager::Instance()->GetCurrentPopup();
    auto animated = dynamic_cast<AnimatedPopupController*>(open.Get());
    return animated && animated->IsShowing() && open->GetBelow<Button>() && !(target && IsWithin(*target, open->Owner()));
}

}

Lesson::Lesson()
{
    // The first lesson (0 to 1) forbids pausing; one that starts inside it (1 to 2) changes
    // nothing.
    if(running++ == 0) Application::Instance()->SetCanPauseGame(false, "Tutorial");
}

Lesson::~Lesson()
{
    // The count goes down before the application is tested, so it stays right even when the
    // application is already gone.
    if(auto application = Application::Instance(); --running == 0 && application) application->SetCanPauseGame(true, "Tutorial");
}

// Acts on changes alone, so the polling loop can call it over and over. Outside of a round the
// wish about the balls is not recorded, so the same call takes effect once a round is in play.
void HeldRound::Hold(bool balls, bool hands)
{
    constexpr float SecondsToNextCall = 0.5f;
    auto room = GameController::Instance();
    bool inPlay = room && room->InPlay();
    if(inPlay && balls != std::exchange(holdsBalls, balls)) {
        room->Round()->PausedBingoBalls = balls;
        room->Round()->TimeTillNextCall = SecondsToNextCall;
    }
    if(hands != std::exchange(holdsHands, hands)) InputHelper::SetState(hands ? InputHelper::StateOfInput::OFF : InputHelper::StateOfInput::ON);
}

// An edition can replace a tutorial in its own file.
std::vector<TutorialStep> TutorialStep::Read(const std::string& tutorial)
{
    // The edition's file comes first, and its list replaces the general one as a whole. A file
    // without text reads as an empty map, and the search goes on.
    for(auto file : {"Configuration/EditionTutorials", "Configuration/Tutorials"}) {
        auto all = FromJson<std::map<std::string, std::vector<TutorialStep>>>(Resources::Text(file).value_or("{}"));
        if(auto found = all.find(tutorial); found != all.end()) return found->second;
    }
    throw std::runtime_error("nothing is known of the lesson " + tutorial);
}

// The step is taken by value because the coroutine needs it after each wait, when a caller's
// object might be gone.
Task<> TutorialStep::Execute(TutorialStep step, CancelToken token)
{
    constexpr float Look = 0.1f; // seconds
    HeldRound held;
    // A popup that opens in the same moment covers the target only afterwards.
    for(float patience = PatienceSeconds, delay = std::max(step.Delay, Look);;) {
        auto found = FindTarget(step);
        // Comes before the test for a tap, because the message itself may be what covers the
        // target.
        if(found.object && found.object->IsActive()) CloseErrorMessage();
        bool isThere = found.object && (step.How == Gesture::Look ? found.object->IsActive() : CanBeTapped(*found.object));
        bool isTime = step.When != Moment::PrizesHaveLanded || HasSeenPrizes();
        // The order matters: the delay runs down just while the target is there and its moment has
        // come.
        if(!isThere || !isTime || (delay -= Look) >= 0) {
            // Patience is filled up again while a popup is open. Without one, 60 seconds in steps
            // of 0.1 allow about 600 looks before the lesson gives up.
            if(PopupsManager::Instance()->HasPopup()) patience = PatienceSeconds; // he has something else to look at
            if((patience -= Look) < 0) throw std::runtime_error("nothing to tap: " + step.Target);
            // A step that waits for a number must let the balls run, or its cell would never turn
            // up.
            auto room = GameController::Instance();
            bool isInPlay = room && room->InPlay(); // outside of a round, there may be something to answer
            // When the target is there, the owl is about to speak of it.
            held.Hold(step.When != Moment::NumberIsCalled, isThere || (isInPlay && !IsAskedElsewhere(found.object)));
            co_await engine::Delay(Seconds(Look), token);
            continue;
        }
        // The player gets the input back before the popup opens, since a tap has to end it. The
        // balls stay held.
        held.Hold(true, false);
        for(auto& voice : step.Hushed) AudioManager::StopSound(voice);
        // The number fills {0} in the text; it is 0 unless the step waits for a called number.
        auto seen = co_await Closed(GetTutorialPopup(step, Format(step.Text, {std::int64_t(found.number)}), found.object, {}), token);
        if(!seen) throw std::runtime_error("the owl can't speak of " + step.Target);
        // Otherwise the loop starts over and looks for the target again, with the balls still
        // held.
        if(seen->WasFollowed()) co_return;
    }
}

}
