#include "engine/Class.h"
#include <typeindex>

namespace engine {

// ---- Members

template<> int ArgumentAs(const Argument& argument)
{
    if(auto number = std::get_if<int>(&argument)) return *number;
    auto text = std::get_if<std::string>(&argument);
    return text ? std::atoi(text->c_str()) : 0;
}

template<> std::string ArgumentAs(const Argument& argument)
{
    if(auto text = std::get_if<std::string>(&argument)) return *text;
    auto number = std::get_if<int>(&argument);
    return number ? std::to_string(*number) : "";
}

void Members::AddBase(const Members& base, std::ptrdiff_t offset)
{
    auto take = [&](auto& to, auto& from) { for(auto entry : from) entry.offset += offset, to.push_back(entry); };
    take(fields, base.fields);
    take(operations, base.operations);
    take(answers, base.answers);
}

const Members::Field* Members::Find(std::string_view name) const
{
    auto found = std::find_if(fields.rbegin(), fields.rend(), [&](auto& field) { return field.name == name; });
    return found == fields.rend() ? nullptr : &*found;
}

const Members::Operation* Members::FindOperation(std::string_view name) const
{
    auto found = std::find_if(operations.rbegin(), operations.rend(), [&](auto& operation) { return operation.name == name; });
    return found == operations.rend() ? nullptr : &*found;
}

// ---- Classes

namespace {

struct Registry {
    std::unordered_map<std::string_view, Class> byName;
    std::unordered_map<std::type_index, const Class*> byType;
    std::vector<const Class*> all;
};
Registry& Registered()
{
    static auto& registry = *new Registry; // classes register before anything else, and are asked to the very end
    return registry;
}

}

const Class& Class::Add(const std::type_info& type, const Class& made)
{
    auto& registry = Registered();
    auto [added, isNew] = registry.byName.emplace(made.name, made);
    if(!isNew) throw std::runtime_error(fmt::format("two classes register as {}", made.name));
    registry.byType.emplace(type, &added->second);
    registry.all.push_back(&added->second);
    return added->second;
}

const Class* Class::Find(std::string_view name)
{
    auto found = Registered().byName.find(name);
    return found == Registered().byName.end() ? nullptr : &found->second;
}

const Class* Class::Of(const Component& component)
{
    auto found = Registered().byType.find(typeid(component));
    return found == Registered().byType.end() ? nullptr : found->second;
}

const std::vector<const Class*>& Class::All() { return Registered().all; }

int Call(SceneObject& object, std::string_view operation, const Argument& argument)
{
    int reached = 0;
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

void SetField(SceneObject&, std::string_view field, std::string_view) { throw std::runtime_error(fmt::format("there is no field {}", field)); }

Field::Field(SceneObject&, std::string_view) {}
Field::operator bool() const { return kind != Kind::None && object; }
int Field::Count() const { return count; }
Field::Numbers Field::Get() const { return {}; }
void Field::Set(const Numbers&) {}
std::string Field::Text() const { return {}; }
void Field::SetText(const std::string&) {}
Field::Numbers Field::Read(std::string_view) const { return {}; }

}
