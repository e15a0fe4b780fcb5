#pragma once
#include "engine/Label.h"
#include "ui/PopupController.h"

namespace bingo {

// A word across the screen that goes by itself: "Ready?", "Go!", "Round over".
class CuePopupController : public AnimatedPopupController {
public:
    CuePopupController() { ignoreEscapeButton = true; } // the back key is meant for what is below
    void Initialize(const std::string& text, const std::string& voice, float seconds);
    void Show() override;

private:
    Routine Leave();
    Ref<Label> label;
    std::string voice;
    float seconds = 1;
    BOOST_DESCRIBE_CLASS(CuePopupController, (AnimatedPopupController), (), (), (label))
};

}
