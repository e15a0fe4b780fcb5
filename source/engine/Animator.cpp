#include "engine/Animator.h"
#include "engine/Clocks.h"
#include "engine/Resources.h"
#include <pugixml.hpp>

namespace engine {

REGISTER(Animator);

// ---- The controller

namespace {

AnimatorData::Way ReadWay(const pugi::xml_node& node)
{
    AnimatorData::Way way{node.attribute("to").value(), {}};
    std::string_view rest = node.attribute("when").value();
    while(!rest.empty()) {
        auto word = rest.substr(0, rest.find(' '));
        rest.remove_prefix(std::min(rest.size(), word.size() + 1));
        if(word.empty()) continue;
        AnimatorData::Condition condition;
        if((condition.negated = word.starts_with('!'))) word.remove_prefix(1);
        auto equals = word.find('=');
        if(equals != std::string_view::npos) condition.value = std::atoi(std::string(word.substr(equals + 1)).c_str());
        condition.parameter = word.substr(0, equals);
        way.conditions.push_back(std::move(condition));
    }
    return way;
}

}

std::shared_ptr<const AnimatorData> AnimatorData::Find(const std::string& name)
{
    static std::map<std::string, std::shared_ptr<const AnimatorData>> all;
    auto [found, isNew] = all.try_emplace(name);
    if(!isNew) return found->second;
    auto data = std::make_shared<AnimatorData>();
    pugi::xml_document document;
    auto result = document.load_file((Resources::Folder() / "animators" / (name + ".xml")).c_str());
    if(!result) LogWarning("the animator {} can't be read: {}", name, result.description());
    for(auto node : document.first_child().children()) {
        auto& ways = std::string_view(node.name()) == "any" ? data->any : data->states.emplace_back(State{node.attribute("name").value(), node.attribute("clip").value(), node.attribute("speed").as_float(1), {}}).ways;
        for(auto way : node.children("go")) ways.push_back(ReadWay(way));
    }
    return found->second = data;
}

bool AnimatorData::Knows(const std::string& parameter) const
{
    auto names = [&](auto& ways) {
        for(auto& way : ways)
            for(auto& condition : way.conditions) if(condition.parameter == parameter) return true;
        return false;
    };
    return names(any) || std::any_of(states.begin(), states.end(), [&](auto& state) { return names(state.ways); });
}

// ---- Parameters

bool Animator::Knows(const std::string& parameter)
{
    if(!data) data = AnimatorData::Find(controller);
    if(data->Knows(parameter)) return true;
    if(unknown.insert(parameter).second) LogInfo("the animator {} of {} doesn't know {}", controller, Name(), parameter);
    return false;
}

int Animator::GetInt(const std::string& parameter) const
{
    auto found = parameters.find(parameter);
    return found == parameters.end() ? 0 : found->second;
}

void Animator::Set(const std::string& parameter, int value)
{
    if(Knows(parameter)) parameters[parameter] = value;
}

void Animator::SetTrigger(const std::string& trigger)
{
    if(Knows(trigger)) triggers.insert(trigger);
}

// ---- States

void Animator::OnEnabled()
{
    if(!data) data = AnimatorData::Find(controller);
    Rebind();
}

void Animator::SetController(const std::string& name)
{
    controller = name;
    data = AnimatorData::Find(name);
    clips.clear();
    Rebind();
}

void Animator::Rebind()
{
    triggers.clear();
    if(!data->states.empty()) Enter(0);
}

void Animator::Play(const std::string& name)
{
    auto found = std::find_if(data->states.begin(), data->states.end(), [&](auto& one) { return one.name == name; });
    if(found != data->states.end()) Enter(std::size_t(found - data->states.begin()));
    else LogWarning("the animator {} has no state {}", controller, name);
}

float Animator::Length() const { return clip ? clip.Data().length : 0; }

void Animator::Enter(std::size_t next)
{
    state = next;
    time = 0;
    ++entries;
    auto& entered = data->states[state];
    clip = {};
    if(!entered.clip.empty()) {
        auto [found, isNew] = clips.try_emplace(entered.clip);
        if(isNew) if(auto known = Clip::Find(entered.clip)) found->second = BoundClip(known, Owner());
        clip = found->second;
    }
    if(clip) clip.Sample(0);
}

bool Animator::IsOpen(const AnimatorData::Way& way) const
{
    if(way.conditions.empty()) return time >= Length();
    return std::all_of(way.conditions.begin(), way.conditions.end(), [this](auto& condition) {
        bool holds = condition.value ? GetInt(condition.parameter) == *condition.value : GetBool(condition.parameter) || triggers.contains(condition.parameter);
        return holds != condition.negated;
    });
}

void Animator::TakeWays()
{
    for(int steps = 0; data && !data->states.empty() && steps < 8; ++steps) { // ways that lead in a circle end, too
        auto& ways = data->states[state].ways;
        auto open = std::find_if(data->any.begin(), data->any.end(), [this](auto& way) { return IsOpen(way); });
        if(open == data->any.end()) {
            open = std::find_if(ways.begin(), ways.end(), [this](auto& way) { return IsOpen(way); });
            if(open == ways.end()) return;
        }
        for(auto& condition : open->conditions) triggers.erase(condition.parameter);
        Play(open->to);
    }
}

Animator::State Animator::CurrentState()
{
    TakeWays();
    if(!data || data->states.empty()) return {};
    return {data->states[state].name, Length() > 0 ? time / Length() : 1, Length()};
}

void Animator::Animate()
{
    TakeWays();
    if(data->states.empty()) return AnswerEnded();
    float before = time;
    time += (unscaled ? clocks.UnscaledDelta() : clocks.Delta()) * speed * data->states[state].speed;
    if(!clip) return AnswerEnded();
    bool loops = clip.Data().loops;
    if(loops || before < Length()) {
        clip.Sample(loops ? std::fmod(time, std::max(Length(), 0.001f)) : std::min(time, Length()));
        Held<Animator> kept = this;
        auto playing = clip;
        playing.RaiseCalls(before == 0 ? -1 : before, time, [this](const Clip::Call& call) {
            std::erase_if(waiting, [&](const Waiting& one) { // the clip has called it: it isn't called a second time
                auto component = dynamic_cast<Component*>(one.target.Get());
                auto kind = component ? Class::Of(*component) : nullptr;
                auto operation = kind ? kind->members.FindOperation(call.operation) : nullptr;
                return operation && operation->key == one.operation;
            });
        });
        if(!IsAlive() || !HasOwner()) return;
    }
    AnswerEnded();
}

// ---- Who waits for an end

void Animator::Await(Ref<Object> target, std::array<char, 16> operation, std::function<void()> call)
{
    TakeWays();
    waiting.push_back({target, operation, std::move(call), entries});
}

void Animator::AnswerEnded()
{
    if(waiting.empty()) return;
    std::vector<Waiting> ended;
    bool atEnd = !clip || (!clip.Data().loops && time >= Length());
    std::erase_if(waiting, [&](Waiting& one) {
        bool isOver = one.entry != entries || atEnd;
        if(isOver) ended.push_back(std::move(one));
        return isOver;
    });
    for(auto& one : ended) if(one.target) one.call();
}

}
