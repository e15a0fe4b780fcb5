/*
 * Reads clips from XML, caches them by name and plays them on an object. Reading settles all
 * times; a BoundClip then looks up the fields and turns the keys' texts into numbers. Begin fills
 * in the keys without a value and has to come before Sample, while End takes relative additions
 * back. RaiseCalls works apart from sampling, on a span of time. Errors in a file end up in
 * ReadMovement, which logs them.
 */
#include "engine/Clip.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Resources.h"
#include <pugixml.hpp>

namespace engine {

// ---- Files

namespace {

struct BadElement : std::runtime_error {
    BadElement(std::ptrdiff_t offset, const std::string& what) : std::runtime_error(what), offset(offset) {}
    std::ptrdiff_t offset;
};

}

bool ReadMovement(const std::string& path, const std::optional<std::string>& text, Callback<void(const pugi::xml_node&)> read)
{
    if(!text) {
        LogWarning("there is no {}.xml", path);
        return false;
    }
    try {
        pugi::xml_document document;
        auto result = document.load_buffer(text->data(), text->size());
        if(!result) throw BadElement(result.offset, result.description());
        read(document.document_element());
        return true;
    }
    catch(const BadElement& bad) {
        auto end = text->begin() + std::clamp<std::ptrdiff_t>(bad.offset, 0, std::ptrdiff_t(text->size()));
        LogError("{}.xml:{}: {}", path, 1 + std::count(text->begin(), end, '\n'), bad.what());
    }
    catch(const std::exception& failure) { LogError("{}.xml: {}", path, failure.what()); }
    return false;
}

void ForEachElement(const pugi::xml_node& parent, Callback<void(const pugi::xml_node&)> read)
{
    for(auto element : parent.children()) {
        if(element.type() != pugi::node_element) continue;
        try { read(element); }
        catch(const BadElement&) { throw; } // it comes from an inner element and knows its place
        catch(const std::exception& failure) { throw BadElement(element.offset_debug(), failure.what()); }
    }
}

// ---- Reading a clip

namespace {

std::vector<Ease> ReadEases(std::string_view text)
{
    std::vector<Ease> eases;
    for(auto word : Words(text)) TypeOf<Ease>().SetText(&eases.emplace_back(), word);
    if(eases.empty()) throw std::runtime_error("the ease is missing");
    return eases;
}

std::vector<Clip::Key> ReadKeys(std::string_view text, const std::vector<Ease>& eases)
{
    std::vector<Clip::Key> keys;
    for(std::size_t begin = 0; begin <= text.size();) {
        auto end = std::min(text.find(',', begin), text.size());
        auto entry = Trimmed(text.substr(begin, end - begin));
        begin = end + 1;
        auto time = entry.substr(0, entry.find_first_of(" \t\r\n")), value = Trimmed(entry.substr(time.size()));
        // No way leads to the first key, so the first ease belongs to the second key and the last
        // ease serves all that remain. With "out in" the second key takes "out", the third and
        // later ones "in".
        Clip::Key key{0, {}, eases[std::min(keys.size() - !keys.empty(), eases.size() - 1)]};
        TypeOf<float>().SetText(&key.time, time);
        // Sample divides by the time between two keys, so it must not be zero.
        if(!keys.empty() && key.time <= keys.back().time) throw std::runtime_error("a key comes after the one before it");
        if(!value.empty()) key.value = value;
        keys.push_back(std::move(key));
    }
    return keys;
}

constexpr float ShortestLoop = 0.01f; // seconds

Argument ReadArgument(const pugi::xml_node& call)
{
    if(auto text = call.attribute("text")) return std::string(text.value());
    if(auto number = call.attribute("number")) return number.as_int();
    return {};
}

}

Clip Clip::Read(const std::string& name, const pugi::xml_node& root)
{
    Clip clip;
    clip.name = name;
    clip.length = root.attribute("length").as_float();
    clip.loops = root.attribute("loop").as_bool();
    ForEachElement(root, [&](const pugi::xml_node& element) {
        std::string kind = element.name(), text(Trimmed(element.child_value()));
        if(kind == "go") return; // of an animator's state
        if(text.empty()) throw std::runtime_error(fmt::format("<{}> says nothing", kind));
        if(kind == "call") clip.calls.push_back({element.attribute("at").as_float(-1), text, ReadArgument(element)});
        else {
            auto keys = ReadKeys(text, ReadEases(element.attribute("ease").as_string("inout")));
            // A given length is only a lower bound: 0.2 with a last key at 0.35 becomes 0.35.
            clip.length = std::max(clip.length, keys.back().time);
            clip.tracks.push_back({element.attribute("of").value(), kind, std::move(keys), element.attribute("relative").as_bool()});
        }
    });
    for(auto& call : clip.calls) clip.length = std::max(clip.length, call.time);
    // RaiseCalls goes through a loop round by round, so a tiny length would cost a huge number of
    // steps.
    if(clip.loops && clip.length > 0) clip.length = std::max(clip.length, ShortestLoop);
    // Only now is the length final: with keys up to 0.35 and a call at 0.5, a call without a time,
    // marked by -1, lands at 0.5.
    for(auto& call : clip.calls) if(call.time < 0) call.time = clip.length;
    // Stable, so that calls at the same time keep the order of the file.
    std::stable_sort(clip.calls.begin(), clip.calls.end(), [](auto& a, auto& b) { return a.time < b.time; });
    return clip;
}

std::shared_ptr<const Clip> Clip::Read(const std::string& name, const std::optional<std::string>& text)
{
    std::shared_ptr<const Clip> clip;
    ReadMovement("clips/" + name, text, [&](const pugi::xml_node& root) { clip = std::make_shared<Clip>(Read(name, root)); });
    return clip;
}

std::shared_ptr<const Clip> Clip::Find(const std::string& name)
{
    static std::map<std::string, std::shared_ptr<const Clip>> clips;
    // A clip that can't be read stays in the map as null, so its file is tried and its error
    // logged only once.
    auto [found, isNew] = clips.try_emplace(name);
    if(isNew) found->second = Read(name, Resources::Text("clips/" + name));
    return found->second;
}

// ---- On an object

// A track that can't be played is left out: the rest of the movement goes on.
BoundClip::BoundClip(std::shared_ptr<const Clip> given, SceneObject& animated) : clip(std::move(given)), object(&animated)
{
    for(auto& track : clip->tracks) {
        auto target = track.object.empty() ? object : animated.Find(track.object);
        Field field = target ? Field(*target, track.field) : Field();
        if(!field) {
            auto what = track.object.empty() ? track.field : track.object + "'s " + track.field;
            LogWarning("the clip {} moves {}, which {} hasn't got", clip->name, what, animated.Name());
            continue;
        }
        Track bound{field, {}, field.Count() == 0, track.isRelative};
        try {
            for(auto& key : track.keys) {
                Numbers numbers = bound.isText || !key.value ? Numbers{} : field.Read(*key.value);
                bound.keys.push_back({key.time, numbers, key.value.value_or(""), !key.value, field.Glides() ? key.ease : Ease::Hold});
            }
            // Reached only when all keys could be read, so one bad value drops the whole track.
            tracks.push_back(std::move(bound));
        }
        catch(const std::exception& failure) { LogError("the clip {}, {}: {}", clip->name, track.field, failure.what()); }
    }
}

void BoundClip::Begin()
{
    for(auto& track : tracks)
        for(auto& key : track.keys) {
            if(!key.isOpen) continue;
            // The keys of a relative track are offsets, so an open one takes the present offset.
            // The field's whole value would count the object's own part twice.
            if(track.isText) key.text = track.field.Text();
            else key.numbers = track.isRelative ? track.added : track.field.Get();
        }
}

void BoundClip::Sample(float time)
{
    if(clip->loops && clip->length > 0) time = std::fmod(time, clip->length);
    for(auto& track : tracks) {
        if(!track.field) continue; // its object has gone
        // Finds the first key still ahead. Until the first key its value already applies, and
        // after the last one that value stays. Clip::Read gives each track at least one key, so
        // before refers to a real one.
        auto next = std::find_if(track.keys.begin(), track.keys.end(), [time](auto& key) { return time < key.time; });
        auto& before = next == track.keys.begin() ? *next : *std::prev(next);
        if(track.isText) {
            track.field.SetText(before.text);
            continue;
        }
        Numbers numbers = before.numbers;
        if(next != track.keys.begin() && next != track.keys.end()) {
            // With keys at 0 and 0.22, time 0.11 lies halfway, so the ease gets 0.5.
            float factor = Eased(next->ease, (time - before.time) / (next->time - before.time));
            for(std::size_t i = 0; i < numbers.size(); ++i) numbers[i] = Mix(before.numbers[i], next->numbers[i], factor);
        }
        Set(track, numbers);
    }
}

void BoundClip::Set(Track& track, Numbers numbers)
{
    if(!track.isRelative) return track.field.Set(numbers);
    Numbers own = track.field.Get(), added = numbers;
    // With 10 in the field, 2 of it added by this track, a new offset of 3 gives 3 + 10 - 2 = 11.
    // Had something else moved the field to 15, it would give 16.
    for(std::size_t i = 0; i < own.size(); ++i) numbers[i] += own[i] - track.added[i]; // what others have moved meanwhile stays
    track.added = added;
    track.field.Set(numbers);
}

// An offset of zero leaves the object's own value and resets added for the next Begin.
void BoundClip::End()
{
    for(auto& track : tracks) if(track.isRelative && track.field) Set(track, {});
}

void BoundClip::RaiseCalls(float after, float until, Callback<void(const Clip::Call&)> heard) const
{
    if(clip->calls.empty()) return;
    // Copies, because a call may destroy this BoundClip while the loop still needs both.
    auto data = clip;
    auto target = object;
    double round = data->loops ? data->length : 0; // a float would stop growing after some days
    // Starts with the round that holds the first time. With length 2, after 5 and until 6.5 the
    // rounds begin at 4 and 6, so a call at 0.5 is skipped at 4.5 and made at 6.5.
    for(double start = round > 0 ? std::floor(std::max(after, 0.f) / round) * round : 0; start <= until; start += round) {
        for(auto& call : data->calls) {
            double at = start + call.time;
            if(at <= after || at > until || !target) continue;
            Call(*target, call.operation, call.argument);
            heard(call);
        }
        if(round <= 0) break;
    }
}

}
