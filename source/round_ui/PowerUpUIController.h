#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/BingoRound.h"

namespace bingo {

// The button of the next power-up. Daubs charge it.
class PowerUpUIController : public Component {
public:
    Event<> ButtonClicked;
    void OnButtonClick() { ButtonClicked(); }
    void Show(const BingoRound& round);
    void SetCompact(bool value);
    static std::string PictureOf(PowerUpType type);

private:
    Ref<Sprite> face, icon;
    Ref<Label> count, hint;
    Ref<SceneObject> hintGroup;
    bool wasReady = false, isCompact = false;

    BOOST_DESCRIBE_CLASS(PowerUpUIController, (Component), (OnButtonClick), (), (face, icon, count, hint, hintGroup))
};

}
