#pragma once
#include "round_ui/CardView.h"
#include "ui/PopupController.h"

namespace bingo {

class CustomLogicGameController;
class ExoticGame;

// A card that plays by itself, again and again. Each of its numbers is daubed as soon as it is called.
class DemonstrationCard : public Component {
public:
    void Play(Ref<CustomLogicGameController> newRoom);

protected:
    void Update() override;

private:
    void Begin();
    void OnNumberWasCalled(int number) { StartRoutine(Daub(number)); }
    Routine Daub(int number);

    Ref<CustomLogicGameController> room;
    Held<BingoRound> round;
    Ref<BingoCardView> card;
    float seenFor = 0; // seconds since the round's end
    BOOST_DESCRIBE_CLASS(DemonstrationCard, (Component), (), (), ())
};

// Explains the rules of a room: what the player collects there, and what for.
class HowToPlayExoticBingoPopupController : public AnimatedPopupController {
public:
    void Setup(const ExoticGame& room, const std::string& rules, Ref<CustomLogicGameController> player);

private:
    Ref<Label> title, text;
    Ref<Sprite> picture, frame;
    Ref<DemonstrationCard> demonstration;
    std::vector<Ref<Sprite>> loots;

    BOOST_DESCRIBE_CLASS(HowToPlayExoticBingoPopupController, (AnimatedPopupController), (), (), (title, text, picture, frame, demonstration, loots))
};
Ref<HowToPlayExoticBingoPopupController> ShowHowToPlayExoticBingoPopup(const ExoticGame& room, const std::string& rules,
    Ref<CustomLogicGameController> player = {}); // player: plays a demonstration; only inside the room

}
