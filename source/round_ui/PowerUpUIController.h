#pragma once
#include "engine/Button.h"
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/BingoRound.h"

namespace bingo {

// The power-up button. Daubs light its bulbs one by one. When all are lit, it shows the power-up that the player can use.
// After that it cools down, and the bulbs go out again.
class PowerUpUIController : public Component {
public:
    Event<> ButtonClicked;
    void OnButtonClick() { ButtonClicked(); }
    void Show(const BingoRound& round); // follows this round
    void SetCompact(bool value) { isCompact = value; } // without the text on what the power-up does
    std::string PictureOf(PowerUpType type) const;

protected:
    enum class ProgressState { Active, Cooldown };
    virtual void SetProgress(float value, ProgressState state);
    void Update() override;

private:
    void MakeBulbs();
    void Present(const std::string& picture);

    Ref<Sprite> face, icon;
    Ref<Label> count, hint;
    Ref<SceneObject> hintGroup, buyButton;
    Ref<const BingoRound> round;
    std::vector<Ref<Sprite>> bulbs;
    std::size_t litBulbs = 0;
    bool isReady = false, isCompact = false;

    BOOST_DESCRIBE_CLASS(PowerUpUIController, (Component), (OnButtonClick), (), (face, icon, count, hint, hintGroup, buyButton))
};

}
