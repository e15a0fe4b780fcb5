#include "round_ui/HowToPlayPopup.h"
#include "engine/Class.h"
#include "model/GameFlow.h"
#include "ui/PopupsManager.h"

namespace bingo {

REGISTER(HowToPlayExoticBingoPopupController);

Ref<HowToPlayExoticBingoPopupController> ShowHowToPlayExoticBingoPopup(const ExoticGame& room, const std::string& rules)
{
    return PopupsManager::Instance()->Open<HowToPlayExoticBingoPopupController>("HowToPlayExoticBingo", PopupMode::Default, [&](auto& popup) { popup.Setup(room, rules); });
}

void HowToPlayExoticBingoPopupController::Setup(const ExoticGame& room, const std::string& rules)
{
    title->SetText(room.Title);
    text->SetText(rules);
    picture->SetPicture("room_" + room.Name);
    frame->SetPicture("roomcard_1_" + room.PortalColor);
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
