#include "engine/TextureWidget.h"
#include "engine/Class.h"

namespace engine {

REGISTER(TextureWidget);

void TextureWidget::SetTexture(Held<Texture> value)
{
    texture = std::move(value);
    MarkChanged();
}

void TextureWidget::SetEffect(Effect value)
{
    if(effect == value) return;
    effect = value;
    MarkChanged();
}

void TextureWidget::Fill(Mesh& mesh)
{
    if(texture) mesh.AddRect({texture, {0, 0, 1, 1}, size}, LocalRect(), {0, 0, 1, 1}, {}, {}, effect);
}

}
