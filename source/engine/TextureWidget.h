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
    void OnEnabled() override;
    void Fill(Mesh& mesh) override;

private:
    Optional<Texture> texture; // a copy shows it, too
    Held<Texture> kept;
    Effect effect = Effect::None;
    BOOST_DESCRIBE_CLASS(TextureWidget, (Widget), (), (), (texture, effect))
};

}
