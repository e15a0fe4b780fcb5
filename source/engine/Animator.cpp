/*
 * Reads state machines from XML and plays them. The data is shared between animators, while each
 * animator has its own parameters, bound clips and list of waiting operations. In each frame
 * Animate first takes the open ways, then answers the operations whose movement is over, and only
 * then moves the clip on and raises its calls. A waiting operation is tied to a trigger until a
 * way takes it, and from then on to one entry into a state, counted by entries.
 */
#include "engine/Animator.h"
#include "engine/Clocks.h"
#include "engine/Resources.h"
#include <pugixml.hpp>

namespace engine {

REGISTER(Animator);

// ---- The controller

namespace {

template<class T> int IndexOf(const std::vector<T>& all, std::string_view name, const auto& nameOf)
{
    auto found = std::find_if(all.begin(), all.end(), [&](auto& one) { return nameOf(one) == name; });
    return found == all.end() ? -1 : int(found - all.begin());
}

AnimatorData::Way ReadWay(AnimatorData& data, const pugi::xml_node& element)
{
    AnimatorData::Way way{data.FindState(element.attribute("to").value()), {}};
    if(way.to < 0) throw std::runtime_error(fmt::format("there is no state {}", element.attribute("to").value()));
    for(auto word : Words(element.attribute("when").value())) {
        AnimatorData::Condition condition;
        if((condition.negated = word.starts_with('!'))) word.remove_prefix(1);
        if(auto equals = word.find('='); equals != std::string_view::npos) {
            // "count=3" compares with 3, while a bare "count" leaves the value empty and asks for
            // anything but 0. A leading "!" turns either round.
            condition.value.emplace();
            TypeOf<int>().SetText(&*condition.value, word.substr(equals + 1));
            word = word.substr(0, equals);
        }
        condition.parameter = data.FindParameter(word);
        // Parameters exist only through the conditions that name them, so one that no way asks for
        // has no index.
        if(condition.parameter < 0) condition.parameter = int(data.parameters.size()), data.parameters.emplace_back(word);
        way.conditions.push_back(condition);
    }
    return way;
}

void ReadAnimator(AnimatorData& data, const pugi::xml_node& root)
{
    ForEachElement(root, [&](const pugi::xml_node& element) {
        std::string_view kind = element.name();
        if(kind != "state" && kind != "any") throw std::runtime_error("an animator has <state> and <any>");
        if(kind == "any") return;
        AnimatorData::State state{element.attribute("name").value(), {}, element.attribute("speed").as_float(1), {}};
        auto own = Clip::Read(data.name + "/" + state.name, element);
        if(auto shared = element.attribute("clip")) state.clip = Clip::Find(shared.value());
        else if(!own.IsEmpty()) state.clip = std::make_shared<Clip>(std::move(own));
        data.states.push_back(std::move(state));
    });
    if(data.states.empty()) throw std::runtime_error("an animator has a state");
    // The ways need a second pass, because they name states that may stand further down, and
    // ReadWay throws when a state isn't known yet.
    ForEachElement(root, [&](const pugi::xml_node& element) {
        int state = data.FindState(element.attribute("name").value());
        auto& ways = state < 0 ? data.any : data.states[std::size_t(state)].ways;
        ForEachElement(element, [&](const pugi::xml_node& way) {
            if(std::string_view(way.name()) == "go") ways.push_back(ReadWay(data, way));
        });
    });
}

}

std::shared_ptr<const AnimatorData> AnimatorData::Read(const std::string& name, const std::optional<std::string>& text)
{
    auto data = std::make_shared<AnimatorData>();
    data->name = name;
    bool isRead = ReadMovement("animators/" + name, text, [&](const pugi::xml_node& root) { ReadAnimator(*data, root); });
    // A failure can come after some states were read. Without any states the animator never enters
    // one, and its state stays -1.
    if(!isRead) data->states.clear(), data->parameters.clear();
    return data;
}

std::shared_ptr<const AnimatorData> AnimatorData::Find(const std::string& name)
{
    // Kept for the whole run, failed reads included, so a broken file isn't read again.
    static std::map<std::string, std::shared_ptr<const AnimatorData>> all;
    auto& found = all[name];
    if(!found && name.empty()) found = std::make_shared<AnimatorData>(); // without a controller it stands still
    if(!found) found = Read(name, Resources::Text("animators/" + name));
    return found;
}

int AnimatorData::FindParameter(std::string_view name) const { return IndexOf(parameters, name, std::identity()); }
int AnimatorData::FindState(std::string_view name) const { return IndexOf(states, name, [](auto& state) -> auto& { return state.name; }); }

// ---- Parameters

const AnimatorData& Animator::Data()
{
    if(!data) SetController(AnimatorData::Find(controller));
    return *data;
}

int Animator::Set(std::string_view name, int value, bool isTrigger)
{
    int found = Data().FindParameter(name);
    if(found >= 0) {
        parameters[std::size_t(found)] = {value, isTrigger};
        return found;
    }
    static std::set<std::string> said;
    auto line = fmt::format("the animator {} doesn't know {}", data->name, name);
    if(said.insert(line).second) LogInfo("{}", line);
    return Unknown;
}

int Animator::GetInt(std::string_view name) const
{
    int found = data ? data->FindParameter(name) : -1;
    return found < 0 ? 0 : parameters[std::size_t(found)].value;
}

// ---- States

void Animator::OnEnabled()
{
    if(std::exchange(restarts, false)) Restart();
}

void Animator::OnDisabled()
{
    if(IsActive()) return; // only the component is disabled: it will go on from here
    restarts = true;
    waiting.clear();
}

void Animator::SetController(const std::string& name)
{
    controller = name;
    SetController(AnimatorData::Find(name));
}

void Animator::SetController(std::shared_ptr<const AnimatorData> value)
{
    if(clip) clip->End();
    clip = nullptr;
    // The former index would mean another state in the new data. The data must be set before
    // Rebind, whose call of Data would otherwise come back here.
    state = -1;
    data = std::move(value);
    parameters.assign(data->parameters.size(), {});
    Rebind();
}

void Animator::Rebind()
{
    if(clip) clip->End();
    // The pointer leads into clips, so it must go before they are cleared. Apart from here their
    // number doesn't change, which keeps it valid.
    clip = nullptr;
    clips.clear();
    clips.resize(Data().states.size());
    if(IsActive()) Restart();
}

void Animator::Restart()
{
    // A trigger set before the restart shouldn't open a way after it. Other parameters keep their
    // values.
    for(auto& parameter : parameters) if(parameter.isTrigger) parameter = {};
    if(!Data().states.empty()) Enter(0);
}

void Animator::Play(std::string_view name)
{
    int found = Data().FindState(name);
    if(found >= 0) Enter(found);
    else LogWarning("the animator {} has no state {}", data->name, name);
}

void Animator::Enter(int next)
{
    if(clip) clip->End();
    state = next;
    time = 0;
    // Below 0, so that a call at time 0 is still ahead, and even a clip of length 0 isn't at its
    // end before its calls were raised.
    called = -1;
    // Counts entries, not states, so that entering the same state again also ends the wait for the
    // former movement.
    ++entries;
    auto& entered = data->states[std::size_t(state)];
    auto& bound = clips[std::size_t(state)];
    if(!bound && entered.clip) bound.emplace(entered.clip, Owner());
    clip = bound ? &*bound : nullptr;
    if(!clip) return;
    clip->Begin();
    clip->Sample(0);
}

bool Animator::IsOpen(const AnimatorData::Way& way) const
{
    // Asks for called, not time: the way opens only when the calls up to the end have been raised.
    // A loop opens it after its first pass.
    if(way.conditions.empty()) return !clip || called >= Length();
    return std::all_of(way.conditions.begin(), way.conditions.end(), [this](auto& condition) {
        int value = parameters[std::size_t(condition.parameter)].value;
        return (condition.value ? value == *condition.value : value != 0) != condition.negated;
    });
}

const AnimatorData::Way* Animator::FindOpenWay() const
{
    auto isTrigger = [this](auto& condition) { return parameters[std::size_t(condition.parameter)].isTrigger; };
    for(auto& way : data->any) { // a way that stays open doesn't enter its state again
        // With a trigger that is set, a way may lead into the current state and start it again.
        // That can't go on in a circle, since TakeWay resets the trigger.
        bool isTriggered = std::any_of(way.conditions.begin(), way.conditions.end(), isTrigger);
        if((isTriggered || way.to != state) && IsOpen(way)) return &way;
    }
    auto& ways = data->states[std::size_t(state)].ways;
    auto open = std::find_if(ways.begin(), ways.end(), [this](auto& way) { return IsOpen(way); });
    return open == ways.end() ? nullptr : &*open;
}

bool Animator::TakeWay()
{
    auto way = state < 0 ? nullptr : FindOpenWay();
    if(!way) return false;
    for(auto& condition : way->conditions) {
        auto& parameter = parameters[std::size_t(condition.parameter)];
        if(!parameter.isTrigger) continue;
        parameter = {};
        // From here on the operation no longer waits for the trigger, but for the end of the state
        // that it leads to.
        for(auto& one : waiting) if(one.trigger == condition.parameter) one.trigger = Nothing;
    }
    Enter(way->to);
    return true;
}

void Animator::TakeWays()
{
    constexpr int MostSteps = 8; // in case ways lead in a circle
    for(int steps = 0; steps < MostSteps && TakeWay();) ++steps;
    // Only after the last step is it known which entry to wait for. If "show" leads from entry 4
    // to entry 5, the operation gets 5, and is over once entries is 6. An entry of 0 means that
    // none was given yet.
    for(auto& one : waiting) if(one.trigger == Nothing && !one.entry) one.entry = entries;
}

Animator::State Animator::CurrentState()
{
    TakeWays();
    if(state < 0) return {};
    return {data->states[std::size_t(state)].name, Length() > 0 ? time / Length() : 1, Length()};
}

void Animator::Animate()
{
    TakeWays();
    AnswerEnded();
    if(!IsAtEnd()) {
        time += (unscaled ? clocks.UnscaledDelta() : clocks.Delta()) * speed * data->states[std::size_t(state)].speed;
        // Stops exactly at the length, so that called reaches it and IsAtEnd becomes true. A
        // loop's time goes on growing.
        if(!clip->Data().loops) time = std::min(time, Length());
        clip->Sample(time);
        // A call may let go of the last other hold on this animator while RaiseCalls is still
        // running.
        Held<Animator> kept = this;
        // Moves called on before the calls are made. If one of them enters another state, the -1
        // set by Enter then stays.
        clip->RaiseCalls(std::exchange(called, time), time, [this](const Clip::Call& call) { HearCall(call); });
    }
}

// ---- Waiting for an end

bool Animator::Waiting::IsMeant(const Clip::Call& call) const
{
    auto component = dynamic_cast<Component*>(target.Get());
    auto type = component ? Class::Of(*component) : nullptr;
    // The clip knows an operation by its name, the waiting one by its member pointer. The target's
    // class translates the name, so that the two can be compared.
    auto found = type ? type->members.FindOperation(call.operation) : nullptr;
    return found && found->key == operation;
}

void Animator::Await(Waiting one)
{
    // No way would take an unknown trigger, and a disabled animator isn't expected to reach an
    // end, so the caller gets its answer now.
    if(one.trigger == Unknown || !IsActive() || !IsEnabled()) return one.call();
    waiting.push_back(std::move(one));
    TakeWays();
    AnswerEnded();
}

bool Animator::IsOver(const Waiting& one) const
{
    if(one.trigger == Nothing && one.entry != entries) return true;
    if(IsAtEnd()) return true; // also after a trigger that opens no way from here
    if(!clip->Data().loops) return false;
    auto& calls = clip->Data().calls; // a loop never ends, so only a call can answer
    return std::none_of(calls.begin(), calls.end(), [&](auto& call) { return one.IsMeant(call); });
}

void Animator::HearCall(const Clip::Call& call)
{
    // The operations are called only after erase_if is done, since they may call Fire or Then and
    // so add to waiting.
    std::vector<Waiting> elsewhere;
    std::erase_if(waiting, [&](Waiting& one) {
        if(!one.IsMeant(call)) return false;
        // A clip calls all components of its own object.
        bool hasHeard = &static_cast<Component&>(*one.target).Owner() == &Owner();
        if(!hasHeard) elsewhere.push_back(std::move(one));
        return true;
    });
    // An earlier call in this loop may have destroyed the target.
    for(auto& one : elsewhere) if(one.target) one.call();
}

void Animator::AnswerEnded()
{
    if(waiting.empty()) return;
    std::vector<Waiting> ended;
    std::erase_if(waiting, [&](Waiting& one) {
        if(!IsOver(one)) return false;
        // The trigger opened no way before the movement ended. It is reset, or it would open one
        // later, after its operation was already called.
        if(one.trigger >= 0) parameters[std::size_t(one.trigger)] = {};
        ended.push_back(std::move(one));
        return true;
    });
    for(auto& one : ended) if(one.target) one.call();
}

}
