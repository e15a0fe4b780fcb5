#pragma once
#include "engine/Sprite.h"

namespace engine {

// Shows a picture that came from elsewhere: an avatar, a page of a pack.
class TextureWidget : public Widget {
public:
    Ref<Texture> GetTexture() const { return texture; }
    void SetTexture(Held<Texture> value); // none: nothing is seen
    void SetEffect(Effect value);

protected:
    void Fill(Mesh& mesh) override;

private:
    Held<Texture> texture;
    Effect effect = Effect::None;
    BOOST_DESCRIBE_CLASS(TextureWidget, (Widget), (), (), (effect))
};

}
