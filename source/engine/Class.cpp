/*
 * Keeps a table of component classes, by name and by type, through which data reaches operations
 * and fields without knowing the C++ classes. Call and Wire find a component's class and pass its
 * address to an operation found by name. A Field resolves a dotted name once into a kind, a place
 * in memory and a range of numbers, on which its other methods rely.
 */
#include "engine/Class.h"
#include <typeindex>

namespace engine {

// ---- Classes

namespace {

struct Registry {
    std::unordered_map<std::string_view, Class> byName;
    std::unordered_map<std::type_index, const Class*> byType;
};
// A static inside a function is made on first use, so the REGISTER lines of different files can
// run in any order.
Registry& Registered()
{
    static auto& registry = *new Registry; // never destroyed, since classes are looked up to the very end
    return registry;
}

}

const Class& Class::Add(const std::type_info& type, const Class& made)
{
    auto& registry = Registered();
    auto [added, isNew] = registry.byName.emplace(made.name, made);
    if(!isNew) throw std::runtime_error(fmt::format("two classes register as {}", made.name));
    // An unordered_map never moves its elements when it grows, so this pointer and the returned
    // reference stay valid.
    registry.byType.emplace(type, &added->second);
    return added->second;
}

const Class* Class::Find(std::string_view name)
{
    auto found = Registered().byName.find(name);
    return found == Registered().byName.end() ? nullptr : &found->second;
}

// typeid gives the exact class, so an unregistered class derived from a registered one finds
// nothing.
const Class* Class::Of(const Component& component)
{
    auto found = Registered().byType.find(typeid(component));
    return found == Registered().byType.end() ? nullptr : found->second;
}

int Call(SceneObject& object, std::string_view operation, const Argument& argument)
{
    int reached = 0;
    // A copy, because an operation may change the object's components while the loop runs.
    std::vector<Ref<Component>> all(object.Components().begin(), object.Components().end());
    for(auto& component : all) {
        auto type = component ? Class::Of(*component) : nullptr;
        auto found = type ? type->members.FindOperation(operation) : nullptr;
        if(!found) continue;
        ++reached;
        Held<Component> kept = component;
        (*found)(dynamic_cast<void*>(component.Get()), argument);
    }
    return reached;
}

bool Wire(Event<>& event, Component& target, std::string_view operation)
{
    auto type = Class::Of(target);
    auto found = type ? type->members.FindOperation(operation) : nullptr;
    // The cast to void* gives the start of the whole object, from which field offsets are counted
    // too, not that of its Component part.
    if(found) event.Wire(&target, found->key, found, [found, self = dynamic_cast<void*>(&target)] { (*found)(self); });
    return found;
}

// ---- Fields

std::vector<FieldPlace> FindFields(const SceneObject& object, std::string_view name)
{
    auto dot = name.find('.');
    auto only = dot == std::string_view::npos ? nullptr : Class::Find(name.substr(0, dot));
    if(only) name.remove_prefix(dot + 1);
    std::vector<FieldPlace> found;
    for(auto& component : object.Components()) {
        auto type = Class::Of(*component);
        if(!type || (only && !only->matches(*component))) continue;
        if(auto field = type->members.Find(name))
            found.push_back({component.Get(), field->type(), static_cast<char*>(dynamic_cast<void*>(component.Get())) + field->offset});
    }
    return found;
}

Field::Field(SceneObject& object, std::string_view name) : object(&object)
{
    // Matches whole words: "at" and "at.x" fit, "attack" doesn't. These names are tried first, so
    // they hide component fields of the same name.
    auto is = [&](std::string_view own) { return name == own || (name.starts_with(own) && name[own.size()] == '.'); };
    auto own = [&](Kind which, int numbers) { kind = which, count = std::uint8_t(numbers); };
    if(is("at")) own(Kind::At, 3);
    else if(is("scale")) own(Kind::Scale, 3);
    else if(is("turn")) own(Kind::Turn, 1);
    else if(is("active")) own(Kind::Active, 1);
    if(kind != Kind::None) {
        if(auto dot = name.find('.'); dot != std::string_view::npos) FindPart(name.substr(dot + 1));
        return;
    }

    // "Sprite.colour.a": a class, a field, and what lies in it
    auto dot = name.find('.');
    auto only = dot == std::string_view::npos ? nullptr : Class::Find(name.substr(0, dot));
    auto rest = only ? name.substr(dot + 1) : name;
    if(rest == "enabled") {
        for(auto& one : object.Components())
            if(!component && (!only || only->matches(*one))) component = one, own(Kind::Enabled, 1);
        return;
    }
    auto end = std::min(rest.find('.'), rest.size());
    // For "Sprite.colour.a" rest is "colour.a" and end is 6, so the first 15 - 8 + 6 = 13 letters,
    // "Sprite.colour", are looked up. The loop below then resolves "a".
    auto found = FindFields(object, name.substr(0, name.size() - rest.size() + end));
    if(found.empty()) return;
    kind = Kind::Member;
    component = found[0].component;
    type = &found[0].type;
    value = found[0].value;
    count = std::uint8_t(type->CountNumbers());
    while(kind != Kind::None && end < rest.size()) {
        rest.remove_prefix(end + 1);
        end = std::min(rest.find('.'), rest.size());
        FindPart(rest.substr(0, end));
    }
}

// Goes one step into the value. A record leads on to its member, and type and place move along;
// otherwise a single letter picks one number, so "colour.a" gives first 3 and count 1. An unknown
// part makes the whole field empty.
void Field::FindPart(std::string_view name)
{
    if(type && type->kind == Type::Kind::Record) {
        auto field = type->members().Find(name);
        if(!field) kind = Kind::None;
        else type = &field->type(), value = static_cast<char*>(value) + field->offset, count = std::uint8_t(type->CountNumbers());
        return;
    }
    auto part = std::string_view(type ? "rgba" : "xyz").find(name);
    if(name.size() != 1 || part >= count) kind = Kind::None;
    else first = std::uint8_t(part), count = 1;
}

// The kinds before Enabled belong to the object itself and need no component, so the order of the
// enumeration matters.
Field::operator bool() const { return kind != Kind::None && object && (kind < Kind::Enabled || component); }

bool Field::Glides() const
{
    if(kind != Kind::Member) return kind < Kind::Active;
    return count && type->kind != Type::Kind::Bool && type->kind != Type::Kind::Enumeration;
}

Field::Numbers Field::GetAll() const
{
    auto three = [](Vector3 all) { return Numbers{all.x, all.y, all.z}; };
    switch(kind) {
        case Kind::At: return three(object->Position());
        case Kind::Scale: return three(object->Scale());
        case Kind::Turn: return {object->Turn()};
        case Kind::Active: return {float(object->IsActiveSelf())};
        case Kind::Enabled: return {float(component->IsEnabled())};
        case Kind::Member: return type->GetNumbers(value);
        default: return {};
    }
}

Field::Numbers Field::Get() const
{
    if(!*this) return {};
    auto all = GetAll();
    Numbers meant{};
    // The chosen numbers move to the front: for "colour.a" the alpha is at index 0, where Set
    // takes it from again.
    std::copy_n(all.begin() + first, count, meant.begin());
    return meant;
}

void Field::Set(const Numbers& numbers) const
{
    if(!*this || !count) return;
    // Numbers outside the named part are written back as they were, so "at.x" leaves y and z
    // alone.
    auto all = GetAll(), former = all;
    std::copy_n(numbers.begin(), count, all.begin() + first);
    if(all == former) return;
    switch(kind) {
        case Kind::At: return object->SetPosition({all[0], all[1], all[2]});
        case Kind::Scale: return object->SetScale({all[0], all[1], all[2]});
        case Kind::Turn: return object->SetTurn(all[0]);
        case Kind::Active: return object->SetActive(all[0] > .5f);
        case Kind::Enabled: return component->SetEnabled(all[0] > .5f);
        default: break;
    }
    type->SetNumbers(value, all);
    // Compares what was really stored: when the member reads back the same as before, the
    // component isn't told.
    if(GetAll() != former) component->FieldsChanged();
}

Field::Numbers Field::Read(std::string_view text) const
{
    // A part of a colour still has the type of the whole colour, but its text is a single number,
    // so it is read further down.
    if(kind == Kind::Member && !(type->kind == Type::Kind::Colour && count == 1)) {
        alignas(16) char scratch[64]{}; // room for any type that is made of numbers
        // Has to come before SetText, since the scratch memory holds no string that could be
        // assigned to.
        if(!count) throw std::runtime_error("a text has no numbers");
        type->SetText(scratch, text);
        return type->GetNumbers(scratch);
    }
    if(kind == Kind::Active || kind == Kind::Enabled) {
        bool on = false;
        TypeOf<bool>().SetText(&on, text);
        return {float(on)};
    }
    Vector3 numbers = kind == Kind::Scale ? Vector3(1, 1, 1) : Vector3();
    TypeOf<Vector3>().SetText(&numbers, text);
    // One number scales evenly: "0.8" gives 0.8 0.8 0.8. For "scale.x" count is 1 and the first
    // number is enough.
    if(kind == Kind::Scale && count > 1 && Words(text).size() == 1) return {numbers.x, numbers.x, numbers.x};
    return {numbers.x, numbers.y, numbers.z};
}

std::string Field::Text() const
{
    return *this && type && type->kind == Type::Kind::Text ? *static_cast<const std::string*>(value) : std::string();
}

void Field::SetText(const std::string& text) const
{
    if(!*this || !type || type->kind != Type::Kind::Text) return;
    auto& now = *static_cast<std::string*>(value);
    if(now == text) return;
    now = text;
    component->FieldsChanged();
}

}
