/*
 * Explains a room's rules in a popup, with a picture of the room or, inside it, a card that plays
 * by itself. Setup starts the demonstration if it gets a room controller. From then on, Update
 * drives a round of its own, each called number starts a delayed tap, and Begin replaces round and
 * card when the end has been seen long enough.
 */
#include "round_ui/HowToPlayPopup.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Clocks.h"
#include "model/GameFlow.h"
#include "round_ui/GameUI.h"
#include "round_ui/WonderRooms.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(DemonstrationCard);
REGISTER(HowToPlayExoticBingoPopupController);

// ---- The card

void DemonstrationCard::Play(Ref<CustomLogicGameController> newRoom)
{
    room = newRoom;
    Begin();
}

void DemonstrationCard::Begin()
{
    if(card) card->Destroy();
    round = room->CreateDemonstration();
    seenFor = 0;
    card = AddChild(room->Ui().CardPrefab(), Ref(&Owner()));
    card->BeginGame(0, *round);
    card->HidePrize();
    round->Events.NumberWasCalled.Add(this, &DemonstrationCard::OnNumberWasCalled);
}

void DemonstrationCard::Update()
{
    constexpr float SecondsToSee = 4;
    if(!room) return;
    round->Update(clocks.Delta());
    // The time counts only once the round is over, and has to exceed 4 seconds. With frames of
    // half a second, the ninth one starts the next round.
    if(!round->InPlay() && (seenFor += clocks.Delta()) > SecondsToSee) Begin();
}

Routine DemonstrationCard::Daub(int number)
{
    // Keeps the round in which the number was called. During the wait, Begin may put another one
    // into the member, and the tap mustn't land there.
    auto played = round;
    co_await Seconds(0.4);
    if(!played->InPlay()) co_return;
    AudioManager::PlaySound("Daubing", 0.5f);
    played->Tap(0, *played->Cards().front().data.Find(number));
}

// ---- The popup

Ref<HowToPlayExoticBingoPopupController> ShowHowToPlayExoticBingoPopup(const ExoticGame& room, const std::string& rules,
    Ref<CustomLogicGameController> player)
{
    return PopupsManager::Instance()->Open<HowToPlayExoticBingoPopupController>("HowToPlayExoticBingo", PopupMode::Default,
        [&](auto& popup) { popup.Setup(room, rules, player); });
}

void HowToPlayExoticBingoPopupController::Setup(const ExoticGame& room, const std::string& rules, Ref<CustomLogicGameController> player)
{
    if(player) demonstration->Play(player);
    picture->SetActive(!player);
    frame->SetActive(!player);
    title->SetText(room.Title);
    text->SetText(rules);
    picture->SetPicture("room_" + room.Name);
    frame->SetPicture("roomcard_1_" + room.PortalColor);
    // Only the sockets in use count, so that the row stays centred: three loots stand at -200, 0
    // and 200, four at -300, -100, 100 and 300. Sockets without a loot are hidden, and loots
    // without a socket are left out.
    float count = float(std::min(loots.size(), room.Loots.size()));
    for(std::size_t i = 0; i < loots.size(); ++i) {
        auto socket = loots[i]->Owner().Parent();
        socket->SetActive(i < room.Loots.size());
        if(!socket->IsActiveSelf()) continue;
        loots[i]->SetPicture("loot_" + room.Loots[i]);
        constexpr float Apart = 200;
        socket->SetPosition({(float(i) - (count - 1) / 2) * Apart, 0});
    }
}

}
