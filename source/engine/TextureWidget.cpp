/*
 * Draws one texture over the widget's whole rectangle, and holds on to it through `kept` beside
 * the listed `texture`.
 */
#include "engine/TextureWidget.h"
#include "engine/Class.h"

namespace engine {

REGISTER(TextureWidget);

void TextureWidget::SetTexture(Held<Texture> value)
{
    kept = std::move(value);
    texture = kept;
    MarkChanged();
}

void TextureWidget::OnEnabled()
{
    // A copy receives only the listed members, so it takes its own hold on the texture here.
    kept = texture;
    Widget::OnEnabled();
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
