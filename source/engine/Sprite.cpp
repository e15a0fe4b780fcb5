#include "engine/Sprite.h"
#include "engine/Class.h"

namespace engine {

REGISTER(Sprite);

namespace {

void WarnOnce(const std::string& picture)
{
    static std::set<std::string> known;
    if(known.insert(picture).second) LogWarning("there is no sprite {}", picture);
}

}

void Sprite::SetPicture(const std::string& name)
{
    if(picture == name) return;
    picture = name;
    MarkChanged();
}

void Sprite::SetFill(SpriteFill value)
{
    fill = value;
    MarkChanged();
}

void Sprite::SetFillAmount(float value)
{
    value = value > 0 ? std::min(value, 1.f) : 0;
    if(fillAmount == value) return;
    fillAmount = value;
    MarkChanged();
}

void Sprite::SetEffect(Effect value)
{
    if(effect == value) return;
    effect = value;
    MarkChanged();
}

void Sprite::SetState(State value, const std::string& pictureWhenOff)
{
    if(state == value && offPicture == pictureWhenOff) return;
    state = value;
    offPicture = pictureWhenOff;
    MarkChanged();
}

std::string Sprite::ShownPicture() const
{
    if(state == State::Pressed && HasPressedPicture()) return picture + "_pressed";
    if(state != State::Off) return picture;
    if(!offPicture.empty()) return offPicture;
    return HasPicture(picture + "_off") ? picture + "_off" : picture;
}

Vector2 Sprite::Size() const
{
    if(size.x > 0 && size.y > 0) return size;
    Vector2 own = GetAtlas().SizeOf(picture);
    if(size.x > 0 && own.x > 0) return {size.x, own.y * size.x / own.x};
    if(size.y > 0 && own.y > 0) return {own.x * size.y / own.y, size.y};
    return own;
}

// ---- Its corners

bool Sprite::Prepare() const
{
    return picture.empty() || GetAtlas().Prepare({{ShownPicture(), tiled ? Vector2() : Size(), SeenAt()}});
}

void Sprite::Fill(Mesh& mesh)
{
    if(picture.empty() || fillAmount <= 0) return;
    auto name = ShownPicture();
    auto found = GetAtlas().Find(name, tiled ? Vector2() : Size(), SeenAt());
    if(!found) return WarnOnce(name);
    auto shown = state == State::Off && name == picture ? Effect::Grey : effect;
    if(tiled) return FillTiles(mesh, found, shown);

    Rect where = LocalRect(), part = found.place;
    float leastWidth = found.left + found.right, leastHeight = found.top + found.bottom; // its ends stay whole
    if(fill == SpriteFill::Horizontal) where.width = std::max(where.width * fillAmount, std::min(leastWidth, where.width));
    if(fill == SpriteFill::Vertical) where.height = std::max(where.height * fillAmount, std::min(leastHeight, where.height));
    if(leastWidth + leastHeight > 0) return FillPieces(mesh, found, where, shown);

    if(fill == SpriteFill::Horizontal) part.width *= fillAmount;
    if(fill == SpriteFill::Vertical) part.y += part.height * (1 - fillAmount), part.height *= fillAmount;
    if(mirrored) part.x += part.width, part.width = -part.width;
    mesh.AddRect(found, where, part, {}, {}, shown);
}

void Sprite::FillTiles(Mesh& mesh, const Picture& found, Effect shown) const
{
    Rect whole = LocalRect();
    if(found.size.x < 1 || found.size.y < 1) return;
    for(float y = whole.y; y < whole.Top(); y += found.size.y)
        for(float x = whole.x; x < whole.Right(); x += found.size.x) {
            Rect tile{x, y, std::min(found.size.x, whole.Right() - x), std::min(found.size.y, whole.Top() - y)}, part = found.place;
            part.width *= tile.width / found.size.x;
            part.y += part.height * (1 - tile.height / found.size.y); // the page counts downwards
            part.height *= tile.height / found.size.y;
            mesh.AddRect(found, tile, part, {}, {}, shown);
        }
}

// Nine pieces: corners keep their size, edges stretch one way, the middle both. Where there is too little room for the
// corners, they shrink.
void Sprite::FillPieces(Mesh& mesh, const Picture& found, const Rect& where, Effect shown) const
{
    const Rect& part = found.place;
    float shrinkX = std::min(1.f, where.width / std::max(found.left + found.right, 1.f));
    float shrinkY = std::min(1.f, where.height / std::max(found.top + found.bottom, 1.f));
    float x[] = {where.x, where.x + found.left * shrinkX, where.Right() - found.right * shrinkX, where.Right()};
    float y[] = {where.y, where.y + found.bottom * shrinkY, where.Top() - found.top * shrinkY, where.Top()};
    float shareX = part.width / found.size.x, shareY = part.height / found.size.y; // the page counts downwards
    float u[] = {part.x, part.x + found.left * shareX, part.Right() - found.right * shareX, part.Right()};
    float v[] = {part.Top(), part.Top() - found.bottom * shareY, part.y + found.top * shareY, part.y};
    for(int row = 0; row < 3; ++row)
        for(int column = 0; column < 3; ++column) {
            Rect piece{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
            Rect from{u[column], v[row + 1], u[column + 1] - u[column], v[row] - v[row + 1]};
            if(!piece.IsEmpty()) mesh.AddRect(found, piece, from, {}, {}, shown);
        }
}

}
