#include "monetization/PracticeAdvert.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "ui/PopupExtensions.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(PracticeAdvertPopupController);

Ref<PracticeAdvertPopupController> ShowPracticeAdvert(bool isForReward)
{
    return PopupsManager::Instance()->Open<PracticeAdvertPopupController>("PracticeAdvert", PopupMode::Unique,
        [=](auto& popup) { popup.Setup(isForReward); });
}

void PracticeAdvertPopupController::Setup(bool isForReward)
{
    if(!isForReward) doneLabel->SetText("Go on");
}

void PracticeAdvertPopupController::OnCreated()
{
    auto& flow = *GameContext::GameFlow;
    GameFlow::Games_ rooms(flow.ExoticGames().begin(), flow.ExoticGames().end());
    if(rooms.empty()) rooms = flow.Games();
    auto& room = *MathUtility::SelectRandomValue(rooms);
    picture->SetPicture("room_" + room.Name);
    roomName->SetText(room.Title);
    doneButton->SetActive(false);
    StartRoutine(CountDown());
}

Routine PracticeAdvertPopupController::CountDown()
{
    for(int left = Seconds; left > 0; --left) {
        countdown->SetText(std::to_string(left));
        co_await RealSeconds(1);
    }
    wasSeen = true;
    countdown->SetActive(false);
    doneButton->SetActive(true);
    co_await RealSeconds(SecondsToLeave);
    HideInternal(true);
}

Task<std::string> PracticeAdvertising::Load(Kind kind, std::string placement)
{
    co_await NextFrame(); // an answer never comes inside the call
    loaded.insert({kind, placement});
    co_return Name();
}

Task<Advertising::Outcome> PracticeAdvertising::Show(Kind kind, std::string placement)
{
    if(!loaded.erase({kind, placement})) throw Failure(0, "nothing is loaded for " + placement);
    auto poster = co_await Closed(ShowPracticeAdvert(kind == Kind::Rewarded));
    if(!poster) throw Failure(0, "the poster is hanging already");
    Outcome outcome;
    outcome.isRewardEarned = poster->WasSeen();
    outcome.network = Name();
    co_return outcome;
}

}
