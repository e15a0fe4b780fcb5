#pragma once
#include "engine/Template.h"
#include "engine/Type.h"

namespace engine {

// A component class that templates can name. It registers itself in its own file, with REGISTER(Portal). Its member list says
// which fields data may set, and which operations buttons and clips may call.
struct Class {
    std::string_view name;
    const Members& members;
    Steps steps;
    Held<Component> (*make)();
    bool (*matches)(const Component& component); // it is of this class, or of one derived from it

    static const Class* Find(std::string_view name);
    static const Class* Of(const Component& component); // none when it isn't registered

    template<class T> static const Class& Register(std::string_view name);
    static const Class& Add(const std::type_info& type, const Class& made); // a name used twice is a failure
};

#define REGISTER(T) [[maybe_unused]] static const engine::Class& T##Class = engine::Class::Register<T>(#T);

// Calls the operation of that name on every component of the object that has it. Returns how many have it.
int Call(SceneObject& object, std::string_view operation, const Argument& argument = {});

// Makes the event call the component's operation of that name; false when it has none.
bool Wire(Event<>& event, Component& target, std::string_view operation);

// A component's field that data names: "alpha", or "Sprite.alpha" where several components have one.
struct FieldPlace {
    Component* component;
    const Type& type;
    void* value;
};
std::vector<FieldPlace> FindFields(const SceneObject& object, std::string_view name);

// A field that clips animate: found once by its name, then written every frame. "alpha", "Sprite.fillAmount", "colour.a",
// "Animator.enabled"; of the object itself "at", "at.x", "turn", "scale", "active". The component gets OnChanged, once a
// frame and only when a value is different.
class Field {
public:
    using Numbers = engine::Numbers;

    Field() = default;
    Field(SceneObject& object, std::string_view name); // empty when there is no such field
    explicit operator bool() const; // the field exists, and its object is alive

    int Count() const { return count; } // how many numbers it has, up to four; 0 for a text
    bool Glides() const; // it has values in between, unlike a switch or a text
    Numbers Get() const;
    void Set(const Numbers& numbers) const;
    Numbers Read(std::string_view text) const; // a value as templates write it: "cream", "0 206", "true"
    std::string Text() const;
    void SetText(const std::string& text) const;

private:
    enum class Kind : std::uint8_t { None, At, Turn, Scale, Active, Enabled, Member };
    void FindPart(std::string_view name);
    Numbers GetAll() const;

    Kind kind = Kind::None;
    std::uint8_t first = 0, count = 0; // which of the value's numbers the name means
    Ref<SceneObject> object;
    Ref<Component> component;
    const Type* type = nullptr;
    void* value = nullptr;
};

// ---------------------------------------------------------------------------------------------

template<class T> const Class& Class::Register(std::string_view name)
{
    static_assert(IsDescribed<T>, "a component lists what data may set: BOOST_DESCRIBE_CLASS(Portal, (engine::Component), (), (), ())");
    return Add(typeid(T), {name, MembersOf<T>(), StepsOf<T>(), [] { return Held<Component>(New<T>()); },
        [](const Component& component) { return dynamic_cast<const T*>(&component) != nullptr; }});
}

}
