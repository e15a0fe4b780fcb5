#include "engine/Sprite.h"
#include "engine/Class.h"

namespace engine {

REGISTER(Sprite);
REGISTER(TextureWidget);

void Sprite::SetPicture(const std::string& name)
{
    if(picture == name) return;
    picture = name;
    MarkChanged();
}

void Sprite::SetAtlas(Ref<Atlas> value)
{
    atlas = value;
    MarkChanged();
}

void Sprite::SetFillAmount(float value)
{
    value = std::clamp(value, 0.f, 1.f);
    if(fillAmount == value) return;
    fillAmount = value;
    MarkChanged();
}

void Sprite::SetEffect(Effect value)
{
    effect = value;
    MarkChanged();
}

Vector2 Sprite::Size() const
{
    if(size.x > 0 && size.y > 0) return size;
    Vector2 own = GetAtlas().SizeOf(picture);
    if(size.x > 0 && own.x > 0) return {size.x, own.y * size.x / own.x}; // one side given: the other follows
    if(size.y > 0 && own.y > 0) return {own.x * size.y / own.y, size.y};
    return own;
}

void Sprite::Fill(Mesh& mesh, const Matrix& place, Colour tint)
{
    if(picture.empty() || fillAmount <= 0) return;
    Vector2 drawn = Size();
    auto found = GetAtlas().Find(picture, tiled ? Vector2() : drawn);
    if(!found) return;
    Rect whole = LocalRect(), shown = whole, part = found.place;

    if(tiled) {
        for(float y = whole.y; y < whole.Top(); y += found.size.y)
            for(float x = whole.x; x < whole.Right(); x += found.size.x) {
                Rect tile{x, y, std::min(found.size.x, whole.Right() - x), std::min(found.size.y, whole.Top() - y)};
                float high = found.place.height * tile.height / found.size.y;
                mesh.AddRect(found, tile, {found.place.x, found.place.y + found.place.height - high, found.place.width * tile.width / found.size.x, high}, place, tint, effect);
            }
        return;
    }

    bool sliced = found.left + found.right + found.top + found.bottom > 0;
    float amount = fill == SpriteFill::None ? 1 : fillAmount;
    if(fill == SpriteFill::Horizontal) shown.width = sliced ? std::max(whole.width * amount, std::min(found.left + found.right, whole.width)) : whole.width * amount;
    if(fill == SpriteFill::Vertical) shown.height = sliced ? std::max(whole.height * amount, std::min(found.top + found.bottom, whole.height)) : whole.height * amount;
    if(!sliced) {
        part.width *= shown.width / whole.width;
        float high = part.height * shown.height / whole.height;
        part.y += part.height - high, part.height = high;
        if(mirrored) part.x += part.width, part.width = -part.width;
        mesh.AddRect(found, shown, part, place, tint, effect);
        return;
    }

    // Nine pieces: corners keep their size, edges stretch one way, the middle both. Too small for its corners, they shrink.
    float shrinkX = std::min(1.f, shown.width / std::max(found.left + found.right, 1.f)), shrinkY = std::min(1.f, shown.height / std::max(found.top + found.bottom, 1.f));
    float x[] = {shown.x, shown.x + found.left * shrinkX, shown.Right() - found.right * shrinkX, shown.Right()};
    float y[] = {shown.y, shown.y + found.bottom * shrinkY, shown.Top() - found.top * shrinkY, shown.Top()};
    float u[] = {part.x, part.x + part.width * found.left / found.size.x, part.Right() - part.width * found.right / found.size.x, part.Right()};
    float v[] = {part.Top(), part.Top() - part.height * found.bottom / found.size.y, part.y + part.height * found.top / found.size.y, part.y};
    for(int row = 0; row < 3; ++row)
        for(int column = 0; column < 3; ++column) {
            Rect piece{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            if(piece.width > 0 && piece.height > 0) mesh.AddRect(found, piece, {u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]}, place, tint, effect);
        }
}

void TextureWidget::SetTexture(Held<Texture> value)
{
    texture = std::move(value);
    MarkChanged();
}

void TextureWidget::SetEffect(Effect value)
{
    effect = value;
    MarkChanged();
}

void TextureWidget::Fill(Mesh& mesh, const Matrix& place, Colour tint)
{
    if(texture) mesh.AddRect({texture, {0, 0, 1, 1}, size}, LocalRect(), {0, 0, 1, 1}, place, tint, effect);
}

}
