#include "engine/Clip.h"
#include "engine/Json.h"
#include "engine/Resources.h"
#include <pugixml.hpp>

namespace engine {

namespace {

std::vector<std::string_view> Split(std::string_view text, char separator)
{
    std::vector<std::string_view> parts;
    for(std::size_t begin = 0; begin <= text.size();) {
        auto end = std::min(text.find(separator, begin), text.size());
        parts.push_back(text.substr(begin, end - begin));
        begin = end + 1;
    }
    return parts;
}

std::string_view Trimmed(std::string_view text)
{
    auto first = text.find_first_not_of(" \t\r\n");
    return first == std::string_view::npos ? "" : text.substr(first, text.find_last_not_of(" \t\r\n") + 1 - first);
}

Argument ArgumentOf(const pugi::xml_node& node)
{
    if(auto text = node.attribute("text")) return std::string(text.value());
    if(auto number = node.attribute("number")) return number.as_int();
    return {};
}

}

Clip Clip::Read(const std::string& name, const std::string& text)
{
    pugi::xml_document document;
    auto result = document.load_buffer(text.data(), text.size());
    auto fail = [&](std::ptrdiff_t offset, const std::string& why) {
        auto line = 1 + std::count(text.begin(), text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(text.size())), '\n');
        throw std::runtime_error(fmt::format("clips/{}.xml:{}: {}", name, line, why));
    };
    if(!result) fail(result.offset, result.description());

    Clip clip;
    clip.name = name;
    auto root = document.first_child();
    clip.length = root.attribute("length").as_float();
    clip.loops = root.attribute("loop").as_bool();
    for(auto node : root.children()) {
        if(node.type() != pugi::node_element) continue;
        if(std::string_view(node.name()) == "call") {
            clip.calls.push_back({node.attribute("at").as_float(clip.length), std::string(Trimmed(node.child_value())), ArgumentOf(node)});
            continue;
        }
        Track track{node.attribute("of").value(), node.name(), {}};
        auto ease = EnumFromName<Ease>(node.attribute("ease").as_string("inout"));
        if(!ease) fail(node.offset_debug(), "there is no such ease");
        for(auto key : Split(node.child_value(), ',')) {
            key = Trimmed(key);
            auto space = key.find(' ');
            char* end = nullptr;
            std::string time(key.substr(0, space));
            float at = std::strtof(time.c_str(), &end);
            if(space == std::string_view::npos || *end) fail(node.offset_debug(), "a key is a time and a value");
            track.keys.push_back({at, std::string(Trimmed(key.substr(space))), *ease});
            clip.length = std::max(clip.length, at);
        }
        clip.tracks.push_back(std::move(track));
    }
    std::stable_sort(clip.calls.begin(), clip.calls.end(), [](auto& a, auto& b) { return a.time < b.time; });
    return clip;
}

std::shared_ptr<const Clip> Clip::Find(const std::string& name)
{
    static std::map<std::string, std::shared_ptr<const Clip>> clips;
    auto [found, isNew] = clips.try_emplace(name);
    if(!isNew) return found->second;
    auto text = Files::TryRead(Resources::Folder() / "clips" / (name + ".xml"));
    if(text) found->second = std::make_shared<Clip>(Read(name, *text));
    else LogWarning("there is no clip {}", name);
    return found->second;
}

BoundClip::BoundClip(std::shared_ptr<const Clip> given, SceneObject& animated) : clip(std::move(given)), object(&animated)
{
    for(auto& track : clip->tracks) {
        auto target = track.object.empty() ? object : animated.Find(track.object);
        Field field = target ? Field(*target, track.field) : Field();
        if(!field) {
            LogWarning("the clip {} moves {}{}{}, which {} hasn't got", clip->name, track.object, track.object.empty() ? "" : "'s ", track.field, animated.Name());
            continue;
        }
        Track bound{field, {}, field.Count() == 0};
        for(auto& key : track.keys) bound.keys.push_back({key.time, bound.isText ? Field::Numbers{} : field.Read(key.value), bound.isText ? key.value : "", key.ease});
        tracks.push_back(std::move(bound));
    }
}

void BoundClip::Sample(float time) const
{
    for(auto& track : tracks) {
        if(!track.field) continue; // its object has gone
        std::size_t next = 0;
        while(next < track.keys.size() && track.keys[next].time <= time) ++next;
        auto& before = track.keys[next ? next - 1 : 0];
        if(track.isText) {
            track.field.SetText(before.text);
            continue;
        }
        Field::Numbers numbers = before.numbers;
        if(next && next < track.keys.size()) {
            auto& after = track.keys[next];
            float factor = Eased(after.ease, (time - before.time) / std::max(after.time - before.time, 1e-6f));
            for(std::size_t i = 0; i < numbers.size(); ++i) numbers[i] = Mix(before.numbers[i], after.numbers[i], factor);
        }
        track.field.Set(numbers);
    }
}

void BoundClip::RaiseCalls(float from, float to, const std::function<void(const Clip::Call&)>& raised) const
{
    if(clip->calls.empty()) return;
    auto data = clip;
    auto target = object;
    float round = data->loops && data->length > 0 ? data->length : 0;
    for(float start = round ? std::floor(std::max(from, 0.f) / round) * round : 0; start <= to; start += round) {
        for(auto& call : data->calls) {
            float at = start + call.time;
            if(at <= from || at > to || !target) continue;
            Call(*target, call.operation, call.argument);
            if(raised) raised(call);
        }
        if(!round) break;
    }
}

}
