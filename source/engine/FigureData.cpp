#include "engine/FigureData.h"
#include "engine/Json.h"
#include "engine/Resources.h"

namespace engine {

// ---- The file. It has names in place of indices and frames in place of seconds. What it leaves out is at rest.

namespace {

constexpr float FramesASecond = 12;
using Pair = std::array<float, 2>;

struct PictureRecord {
    std::string file;
    Pair pivot{}, size{};
    std::optional<int> order;
    float turn = 0;
};
BOOST_DESCRIBE_STRUCT(PictureRecord, (), (file, pivot, size, order, turn))

struct PartRecord {
    std::string parent;
    Pair place{};
    float turn = 0;
    bool upright = false;
    int order = 0;
    std::string show; // the name of one of its pictures; empty: the first; "off": none
    OrderedMap<std::string, PictureRecord> shows;
};
BOOST_DESCRIBE_STRUCT(PartRecord, (), (parent, place, turn, upright, order, show, shows))

struct PoseRecord {
    float x = 0, y = 0, turn = 0, sx = 1, sy = 1;
    std::optional<std::string> show;
    std::optional<int> order;
};
BOOST_DESCRIBE_STRUCT(PoseRecord, (), (x, y, turn, sx, sy, show, order))

struct KeyRecord {
    float at = 0;
    Ease ease = Ease::InOut;
    std::map<std::string, PoseRecord> parts;
};
BOOST_DESCRIBE_STRUCT(KeyRecord, (), (at, ease, parts))

struct EventRecord {
    float at = 0;
    std::string what, hides;
};
BOOST_DESCRIBE_STRUCT(EventRecord, (), (at, what, hides))

struct ActRecord {
    bool loop = false;
    float frames = 0;
    std::vector<EventRecord> events;
    std::vector<KeyRecord> keys;
};
BOOST_DESCRIBE_STRUCT(ActRecord, (), (loop, frames, events, keys))

struct TalkRecord {
    std::string part;
    std::vector<std::string> shows;
};
BOOST_DESCRIBE_STRUCT(TalkRecord, (), (part, shows))

struct FigureRecord {
    Pair size{};
    std::string idle;
    TalkRecord talk;
    OrderedMap<std::string, PartRecord> parts;
    OrderedMap<std::string, ActRecord> acts;
};
BOOST_DESCRIBE_STRUCT(FigureRecord, (), (size, idle, talk, parts, acts))

Vector2 Read(const Pair& pair) { return {pair[0], pair[1]}; }

template<class T> int IndexOf(const std::vector<T>& all, std::string_view name)
{
    auto found = std::find_if(all.begin(), all.end(), [&](auto& one) { return one.name == name; });
    return found == all.end() ? -1 : int(found - all.begin());
}

class Reader {
public:
    explicit Reader(const FigureRecord& record) : record(record)
    {
        data.size = Read(record.size);
        for(auto& [name, part] : record.parts) ReadPart(name, part);
        for(auto& [name, act] : record.acts) ReadAct(name, act);
        data.idle = data.FindAct(record.idle);
        data.mouth = record.talk.shows.empty() ? -1 : data.FindPart(record.talk.part);
        if(data.mouth < 0) return;
        auto& mouth = data.parts[std::size_t(data.mouth)].pictures;
        for(auto& picture : record.talk.shows) data.mouthPictures.push_back(IndexOf(mouth, picture));
    }
    FigureData data;

private:
    int Known(const std::string& part) const
    {
        int index = data.FindPart(part);
        if(index < 0) throw std::runtime_error(fmt::format("there is no {} yet", part));
        return index;
    }

    void ReadPart(const std::string& name, const PartRecord& said)
    {
        FigureData::Part part{name, said.parent.empty() ? -1 : Known(said.parent), Read(said.place), said.turn, said.upright, {}};
        for(auto& [picture, shown] : said.shows)
            part.pictures.push_back({picture, shown.file, Read(shown.pivot), Read(shown.size), shown.turn});
        data.parts.push_back(std::move(part));
        data.rest.push_back(ReadPose(data.parts.size() - 1, {}));
    }

    FigurePose ReadPose(std::size_t index, const PoseRecord& said) const
    {
        auto& part = record.parts.at(index).second;
        auto shown = said.show.value_or(part.show);
        FigurePose pose{said.x, said.y, said.turn, said.sx, said.sy, -1, part.order};
        if(!part.shows.empty()) pose.shows = shown.empty() ? 0 : IndexOf(data.parts[index].pictures, shown);
        if(pose.shows >= 0) pose.order = part.shows.at(std::size_t(pose.shows)).second.order.value_or(part.order);
        pose.order = said.order.value_or(pose.order);
        return pose;
    }

    void ReadAct(const std::string& name, const ActRecord& said)
    {
        FigureData::Act act{name, said.loop, said.frames / FramesASecond, {}, {}};
        for(auto& event : said.events)
            act.events.push_back({event.at / FramesASecond, event.what, event.hides.empty() ? -1 : Known(event.hides)});
        for(auto& key : said.keys) {
            auto& pose = act.keys.emplace_back(key.at / FramesASecond, key.ease, data.rest).pose;
            for(auto& [part, values] : key.parts) pose[std::size_t(Known(part))] = ReadPose(std::size_t(Known(part)), values);
        }
        if(act.keys.empty()) throw std::runtime_error(fmt::format("{} has no pose", name));
        data.acts.push_back(std::move(act));
    }

    const FigureRecord& record;
};

}

int FigureData::FindPart(std::string_view name) const { return IndexOf(parts, name); }
int FigureData::FindAct(std::string_view name) const { return IndexOf(acts, name); }

std::shared_ptr<const FigureData> FigureData::Find(const std::string& name)
{
    static std::map<std::string, std::shared_ptr<const FigureData>> all;
    auto& found = all[name];
    if(found) return found;
    found = std::make_shared<FigureData>();
    if(name.empty()) return found;
    try {
        auto text = Resources::Text("figures/" + name);
        if(text) found = std::make_shared<FigureData>(Reader(FromJson<FigureRecord>(*text)).data);
        else LogWarning("there is no figure {}", name);
    }
    catch(const std::exception& failure) { LogError("figures/{}.json: {}", name, failure.what()); }
    return found;
}

}
