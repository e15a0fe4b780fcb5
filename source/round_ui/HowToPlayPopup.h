#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "ui/PopupController.h"

namespace bingo {

class ExoticGame;

// What a room collects, and what for.
class HowToPlayExoticBingoPopupController : public AnimatedPopupController {
public:
    void Setup(const ExoticGame& room, const std::string& rules);

private:
    Ref<Label> title, text;
    Ref<Sprite> picture, frame;
    std::vector<Ref<Sprite>> loots;

    BOOST_DESCRIBE_CLASS(HowToPlayExoticBingoPopupController, (AnimatedPopupController), (), (), (title, text, picture, frame, loots))
};
Ref<HowToPlayExoticBingoPopupController> ShowHowToPlayExoticBingoPopup(const ExoticGame& room, const std::string& rules);

}
