#pragma once
#include "engine/Atlas.h"
#include "engine/Template.h"
#include "engine/Widget.h"

namespace engine {

enum class SpriteFill { None, Horizontal, Vertical };
BOOST_DESCRIBE_ENUM(SpriteFill, None, Horizontal, Vertical)

// A picture of an atlas. Without a size it comes in its own; with one side given, the other follows. One with margins
// stretches between them.
class Sprite : public Widget {
public:
    Sprite() { size = {}; }
    const std::string& PictureName() const { return picture; }
    void SetPicture(const std::string& name); // keeps the size
    bool HasPicture(const std::string& name) const { return GetAtlas().Has(name); }
    Atlas& GetAtlas() const { return atlas ? *atlas : Atlas::Shipped(); }
    Vector2 Size() const override;

    SpriteFill GetFill() const { return fill; }
    void SetFill(SpriteFill value);
    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float value);
    Effect GetEffect() const { return effect; }
    void SetEffect(Effect value);

    // As the face of a button: while that is pressed or off, its "_pressed" or "_off" picture is shown.
    enum class State { Normal, Pressed, Off };
    void SetState(State value, const std::string& offPicture = "");
    bool HasPressedPicture() const { return HasPicture(picture + "_pressed"); }

protected:
    bool Prepare() const override;
    void Fill(Mesh& mesh) override;

private:
    std::string ShownPicture() const;
    void FillTiles(Mesh& mesh, const Picture& found, Effect shown) const;
    void FillPieces(Mesh& mesh, const Picture& found, const Rect& where, Effect shown) const;

    std::string picture;
    Optional<Atlas> atlas;
    SpriteFill fill = SpriteFill::None; // cuts it off at the amount; a sprite with margins gets shorter instead
    float fillAmount = 1;
    Effect effect = Effect::None;
    bool mirrored = false, tiled = false;

    State state = State::Normal;
    std::string offPicture;

    BOOST_DESCRIBE_CLASS(Sprite, (Widget), (), (), (picture, atlas, fill, fillAmount, effect, mirrored, tiled))
};

}
