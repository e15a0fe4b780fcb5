#pragma once
#include "engine/Atlas.h"
#include "engine/Widget.h"

namespace engine {

enum class SpriteFill { None, Horizontal, Vertical };
BOOST_DESCRIBE_ENUM(SpriteFill, None, Horizontal, Vertical)

// A picture of an atlas. Without a size it comes in its own; one with margins stretches between them.
class Sprite : public Widget {
public:
    const std::string& PictureName() const { return picture; }
    void SetPicture(const std::string& name); // keeps the size
    bool HasPicture(const std::string& name) const { return GetAtlas().Has(name); }
    Atlas& GetAtlas() const { return atlas ? *atlas : Atlas::Shipped(); }
    void SetAtlas(Ref<Atlas> value); // none: the shipped sprites
    Vector2 Size() const override;
    void MakePixelPerfect() { SetSize({}); }

    float FillAmount() const { return fillAmount; }
    void SetFillAmount(float value);
    Effect GetEffect() const { return effect; }
    void SetEffect(Effect value);

protected:
    Sprite() { size = {}; }
    friend class Held<Sprite>;
    template<class T, class... Args> friend Held<T> New(Args&&... args);
    void Fill(Mesh& mesh, const Matrix& place, Colour tint) override;

private:
    std::string picture;
    Ref<Atlas> atlas;
    SpriteFill fill = SpriteFill::None; // cut off by the amount; between margins it gets shorter instead
    float fillAmount = 1;
    Effect effect = Effect::None;
    bool mirrored = false, tiled = false;

    BOOST_DESCRIBE_CLASS(Sprite, (Widget), (), (), (picture, fill, fillAmount, effect, mirrored, tiled))
};
BOOST_DESCRIBE_ENUM(Effect, None, Additive, Grey, CoolDown)

// Shows a picture that came from elsewhere: an avatar, a page of a pack.
class TextureWidget : public Widget {
public:
    Ref<Texture> GetTexture() const { return texture; }
    void SetTexture(Held<Texture> value);
    void SetEffect(Effect value);

protected:
    void Fill(Mesh& mesh, const Matrix& place, Colour tint) override;

private:
    Held<Texture> texture;
    Effect effect = Effect::None;
    BOOST_DESCRIBE_CLASS(TextureWidget, (Widget), (), (), (effect))
};

}
