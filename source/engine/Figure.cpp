#include "engine/Figure.h"
#include "engine/Class.h"
#include "engine/Clocks.h"

namespace engine {

REGISTER(Figure);

namespace {
constexpr float TakeOver = 0.15f; // seconds, from one act to the next
constexpr float TalkingPace = 6;  // pictures a second
}

// ---- Who it is

Figure::Figure()
{
    size = {};
    pivot = Pivot::Bottom;
    data = FigureData::Find("");
}

void Figure::OnCreated() { SetFigure(figure); }

void Figure::OnFirstFrame() // loads all pictures, so that no act waits for them later
{
    std::vector<Atlas::Wanted> wanted;
    for(auto& part : data->parts)
        for(auto& picture : part.pictures)
            if(!picture.sprite.empty()) wanted.push_back({picture.sprite, picture.size * UnitsPerPixel()});
    Atlas::Shipped().Prepare(wanted);
}

void Figure::SetFigure(const std::string& name)
{
    figure = name;
    data = FigureData::Find(name);
    pose = data->rest;
    worn.assign(pose.size(), {});
    asked = act;
    current = -1;
    ++begun;
    playing.clear();
    if(!act.empty()) Play(act);
    else if(data->idle >= 0) Begin(data->idle, true);
    PlaceParts();
}

void Figure::OnChanged()
{
    Widget::OnChanged();
    if(std::exchange(asked, act) != act) Play(act);
}

float Figure::UnitsPerPixel() const
{
    if(size.y > 0 && data->size.y > 0) return size.y / data->size.y;
    return size.x > 0 && data->size.x > 0 ? size.x / data->size.x : 1;
}

Vector2 Figure::Size() const { return data->size * UnitsPerPixel(); }

void Figure::SetTalking(bool value)
{
    talking = value;
    spoken = 0;
}

void Figure::SetPicture(const std::string& part, const std::string& sprite)
{
    int index = data->FindPart(part);
    if(index < 0) return LogWarning("the figure {} has no {}", figure, part);
    worn[std::size_t(index)] = sprite;
    MarkChanged();
}

// ---- Acts

bool Figure::Has(const std::string& name) const { return data->FindAct(name) >= 0; }

float Figure::Length(const std::string& name) const
{
    int index = data->FindAct(name);
    return index < 0 ? 0 : data->acts[std::size_t(index)].length;
}

void Figure::Play(const std::string& name, std::optional<bool> asLoop)
{
    int next = data->FindAct(name);
    if(next < 0) LogWarning("the figure {} can't play {}", figure, name);
    else Begin(next, asLoop.value_or(data->acts[std::size_t(next)].loops));
}

void Figure::Begin(int next, bool asLoop)
{
    ++begun;
    taken = current < 0 ? TakeOver : 0;
    former = pose;
    current = next;
    loops = asLoop;
    playing = data->acts[std::size_t(next)].name;
    hidden = -1;
    time = 0;
    Strike();
}

void Figure::Animate()
{
    if(current >= 0) Advance(unscaled ? clocks.UnscaledDelta() : clocks.Delta());
}

void Figure::Advance(float seconds)
{
    float before = time;
    time += seconds;
    taken += seconds;
    spoken += seconds;
    if(!RaiseEvents(before)) return;
    float length = data->acts[std::size_t(current)].length;
    if(time < length) return Strike();
    if(loops) {
        time = length > 0 ? std::fmod(time, length) : 0;
        return Strike();
    }
    auto done = playing;
    if(data->idle >= 0) Begin(data->idle, true);
    else current = -1, playing.clear();
    Completed(done);
}

bool Figure::RaiseEvents(float from)
{
    auto kept = data;
    int act = begun;
    for(auto& event : kept->acts[std::size_t(current)].events) {
        if(event.time < from || event.time >= time) continue;
        if(Happened.HasSubscribers()) hidden = event.hides;
        Happened(event.what);
        if(begun != act) return false;
    }
    return true;
}

void Figure::Strike()
{
    auto& keys = data->acts[std::size_t(current)].keys;
    auto next = std::upper_bound(keys.begin(), keys.end(), time, [](float time, auto& key) { return time < key.time; });
    auto& a = next == keys.begin() ? *next : *std::prev(next);
    auto& b = next == keys.end() ? a : *next;
    float way = &a == &b ? 0 : Eased(a.ease, (time - a.time) / (b.time - a.time));
    float arrived = Eased(Ease::InOut, std::min(1.f, taken / TakeOver));
    for(std::size_t i = 0; i < pose.size(); ++i) {
        pose[i] = a.pose[i]; // pictures and order switch at the key, numbers glide
        for(auto number : {&FigurePose::x, &FigurePose::y, &FigurePose::turn, &FigurePose::sx, &FigurePose::sy})
            pose[i].*number = Mix(former[i].*number, Mix(a.pose[i].*number, b.pose[i].*number, way), arrived);
    }
    PlaceParts();
}

// ---- What is seen. Place, turn and stretch pass from a part to those that hang on it, without shear.

void Figure::PlaceParts()
{
    joints.resize(pose.size());
    order.clear();
    for(std::size_t i = 0; i < pose.size(); ++i) {
        auto& part = data->parts[i];
        auto& own = pose[i];
        Joint joint{part.place.x + own.x, part.place.y + own.y, part.turn + own.turn, own.sx, own.sy};
        if(part.parent >= 0) {
            auto& above = joints[std::size_t(part.parent)];
            Vector2 at = Matrix::Placed({above.x, above.y}, above.turn, {above.sx, above.sy}) * Vector2{joint.x, joint.y};
            joint = {at.x, at.y, joint.turn + (part.isUpright ? 0 : above.turn), joint.sx * above.sx, joint.sy * above.sy};
        }
        joints[i] = joint;
        order.emplace_back(own.order, i);
    }
    std::sort(order.begin(), order.end());
    MarkChanged();
}

Matrix Figure::FromFeet() const
{
    Rect room = LocalRect();
    float units = UnitsPerPixel();
    return Matrix::Placed({room.x + room.width / 2, room.y}, 0, {units, -units});
}

Vector2 Figure::WorldPlaceOf(const std::string& part) const
{
    int index = data->FindPart(part);
    Vector2 at = index < 0 ? Vector2() : Vector2{joints[std::size_t(index)].x, joints[std::size_t(index)].y};
    return Owner().LocalToWorld(FromFeet() * at);
}

const FigureData::Picture* Figure::Shown(std::size_t index) const
{
    auto& pictures = data->parts[index].pictures;
    int shows = pose[index].shows;
    if(int(index) == data->mouth && talking) shows = data->mouthPictures[std::size_t(spoken * TalkingPace) % data->mouthPictures.size()];
    if(!worn[index].empty()) shows = std::max(shows, 0);
    return shows < 0 || pictures.empty() || int(index) == hidden ? nullptr : &pictures[std::size_t(shows)];
}

Atlas::Wanted Figure::SpriteFor(std::size_t index, const FigureData::Picture& shown) const
{
    return {worn[index].empty() ? shown.sprite : worn[index], shown.size * UnitsPerPixel()};
}

bool Figure::Prepare() const
{
    std::vector<Atlas::Wanted> wanted;
    for(std::size_t i = 0; i < pose.size(); ++i)
        if(auto shown = Shown(i)) wanted.push_back(SpriteFor(i, *shown));
    return Atlas::Shipped().Prepare(wanted);
}

void Figure::Fill(Mesh& mesh)
{
    Matrix feet = FromFeet();
    for(auto [front, part] : order) FillPart(mesh, part, feet);
}

void Figure::FillPart(Mesh& mesh, std::size_t index, const Matrix& feet) const
{
    auto shown = Shown(index);
    if(!shown) return;
    auto wanted = SpriteFor(index, *shown);
    auto picture = Atlas::Shipped().Find(wanted.name, wanted.drawnSize);
    if(!picture) return;
    auto& joint = joints[index];
    Rect room{-shown->pivot.x, -shown->pivot.y, shown->size.x, shown->size.y};
    float fits = std::min(room.width / picture.size.x, room.height / picture.size.y);
    if(!worn[index].empty()) room = Rect::Around(room.Centre(), picture.size * fits);
    Rect upsideDown{picture.place.x, picture.place.Top(), picture.place.width, -picture.place.height}; // since y goes down here
    Matrix place = feet * Matrix::Placed({joint.x, joint.y}, joint.turn + shown->turn, {joint.sx, joint.sy});
    mesh.AddRect(picture, room, upsideDown, place, {}, Effect::None);
}

}
