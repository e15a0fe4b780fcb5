#include "tutorial/TutorialStep.h"
#include "engine/Clocks.h"
#include "engine/Collider.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Resources.h"
#include "engine/Screen.h"
#include "engine/World.h"
#include "round_ui/CardsLayoutController.h"
#include "round_ui/GameController.h"
#include "tutorial/TutorialController.h"
#include "tutorial/TutorialPopup.h"
#include "ui/InputHelper.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

namespace {

struct Found {
    Ref<SceneObject> object;
    int number = 0; // that was called
};

Found FindCalledCell(const BingoRound& round)
{
    auto layout = world.FindComponent<CardsLayoutController>();
    for(std::size_t i = 0; layout && i < layout->Cards().size(); ++i) {
        auto& data = round.Cards()[i].data;
        for(int number : data.GetNumbers())
            if(auto at = *data.Find(number); data.At(at).numberWasCalled && !data.At(at).clickedPosition) return {&layout->Cards()[i]->Cell(at).Owner(), number};
    }
    return {};
}

Found FindTarget(const TutorialStep& step)
{
    using Moment = TutorialStep::Moment;
    if(!step.Over.empty() && !world.Find(step.Over)) return {};
    if(step.When == Moment::Any) return {world.Find(step.Target)};
    auto room = GameController::Instance();
    if(!room || !room->InPlay()) return {};
    if(step.When == Moment::NumberIsCalled) return FindCalledCell(*room->Round());
    return {room->Round()->HasBingo(room->Round()->Cards().front().data, false) ? world.Find(step.Target) : nullptr};
}

// Nothing lies over it.
bool CanBeTapped(SceneObject& object)
{
    auto collider = object.IsActive() ? object.GetBelow<Collider>() : nullptr;
    auto top = collider ? screen.ObjectAt(collider->WorldBounds().Centre()) : nullptr;
    for(; top; top = top->Parent()) if(top == &object) return true;
    return false;
}

}

void HeldRound::Hold(bool balls, bool hands)
{
    constexpr float SecondsToNextCall = 0.5f;
    auto room = GameController::Instance();
    bool inPlay = room && room->InPlay();
    if(inPlay && balls != std::exchange(holdsBalls, balls)) {
        room->Round()->PausedBingoBalls = balls;
        room->Round()->TimeTillNextCall = SecondsToNextCall;
    }
    if(!inPlay) hands = false; // outside there may be something to answer
    if(hands != std::exchange(holdsHands, hands)) InputHelper::SetState(hands ? InputHelper::StateOfInput::OFF : InputHelper::StateOfInput::ON);
}

std::vector<TutorialStep> TutorialStep::Read(const std::string& tutorial)
{
    auto all = FromJson<std::map<std::string, std::vector<TutorialStep>>>(Resources::Text("Configuration/Tutorials").value_or("{}"));
    return all[tutorial];
}

Task<bool> TutorialStep::Execute(TutorialStep step, CancelToken token)
{
    constexpr float Look = 0.1f; // seconds
    HeldRound held;
    for(float patience = PatienceSeconds, delay = step.Delay;;) {
        auto found = FindTarget(step);
        if(!found.object || !(step.How == Gesture::Look ? found.object->IsActive() : CanBeTapped(*found.object)) || (delay -= Look) >= 0) {
            if(PopupsManager::Instance()->HasPopup()) patience = PatienceSeconds; // he has something else to look at
            if((patience -= Look) < 0) throw std::runtime_error("nothing to tap: " + step.Target);
            held.Hold(step.When != Moment::NumberIsCalled, true);
            co_await engine::Delay(Seconds(Look), token);
            continue;
        }
        held.Hold(true, false);
        auto seen = co_await Closed(GetTutorialPopup(step, Format(step.Text, {std::int64_t(found.number)}), found.object, {}), token);
        if(!seen) throw std::runtime_error("the owl can't speak of " + step.Target);
        if(seen->Result() != TutorialPopup::Answer::TargetHasGone) co_return seen->Result() == TutorialPopup::Answer::Followed;
    }
}

}
