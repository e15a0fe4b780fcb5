#pragma once
#include "engine/Event.h"
#include "engine/Math.h"

// Tables of types and their members. A class lists its members once, with BOOST_DESCRIBE_CLASS, _STRUCT or _ENUM. The tables
// are made from that list, and templates, clips, copies, JSON and MessagePack all work through them.
namespace engine {

class Mould;
template<class T> class Optional;
template<class T> class Template;

// A value whose kind is known only when it arrives: nothing, bool, whole number, number, text, list or map. Whole
// numbers are exact to 64 bits, and maps keep their order.
using Value = boost::json::value;
using Dictionary = boost::json::object;

// A map in the order in which its entries came.
template<class Key, class T> class OrderedMap : public std::vector<std::pair<Key, T>> {
public:
    using mapped_type = T;
    using std::vector<std::pair<Key, T>>::vector;

    const T* Find(const Key& key) const
    {
        for(auto& entry : *this) if(entry.first == key) return &entry.second;
        return nullptr;
    }
    T* Find(const Key& key) { return const_cast<T*>(std::as_const(*this).Find(key)); }
    T& operator[](const Key& key)
    {
        if(auto found = Find(key)) return *found;
        return this->emplace_back(key, T()).second;
    }
};

using Numbers = std::array<float, 4>;

// A reference to a function, valid only during the call that it is passed to.
template<class> class Callback;
template<class... Args> class Callback<void(Args...)> {
public:
    template<class F> Callback(const F& function)
        : function(&function), call([](const void* self, Args... args) { (*static_cast<const F*>(self))(args...); }) {}
    void operator()(Args... args) const { call(function, args...); }

private:
    const void* function;
    void (*call)(const void*, Args...);
};

struct Members;

// One type of value, as a table.
struct Type {
    enum class Kind : std::uint8_t { Bool, Whole, Real, Text, Enumeration, Colour, Record, List, Maybe, Map, Reference, Mould, Event, Custom };
    using Getter = const Type& (*)(); // a function, since a type can hold itself
    struct Enumerator { const char* name; std::int64_t value; };

    Kind kind{};
    std::uint8_t size = 0;              // bytes of a number
    bool isSigned = false;
    bool isByName = false;              // an enumeration that JSON holds by name
    bool mayMiss = false;               // a reference that data can leave out
    std::span<const Enumerator> enumerators = {};
    const Members& (*members)() = nullptr;
    Getter key = nullptr, inner = nullptr; // for lists, maps and other types that contain values

    // Entries of a list, map or optional value: seen one by one, or all made anew.
    using See = Callback<void(const void* key, const void* value)>;
    using Read = Callback<void(std::size_t index, void* key, void* value)>;
    void (*visit)(const void* all, See see) = nullptr;
    void (*fill)(void* all, std::size_t count, Read read) = nullptr;

    // References: `target` says where one leads. `refer` lets it lead to the object, if
    // that is of its class; else it returns false.
    Object* (*target)(const void* reference) = nullptr;
    bool (*refer)(void* reference, Object* object) = nullptr;

    // For types with a form of their own in JSON.
    void (*write)(const void* value, Value& to) = nullptr;
    void (*read)(void* value, const Value& from) = nullptr;

    // ---- Numbers and enumerations, wide enough for all of them
    using Wide = __int128;
    Wide GetWhole(const void* value) const;
    bool SetWhole(void* value, Wide number) const; // false when it doesn't fit, and nothing is set
    double GetReal(const void* value) const;
    void SetReal(void* value, double number) const;
    const Enumerator* FindEnumerator(std::string_view name) const; // in any case of letters
    const Enumerator* FindEnumerator(std::int64_t value) const;

    // ---- As templates write values: true, 12.5, "0 206", heading, cream, #rrggbbaa. What can't be read is a failure.
    void SetText(void* value, std::string_view text) const;

    // ---- As clips see them: up to four numbers. Those of a colour go from 0 to 1; a switch is on above one half.
    int CountNumbers() const;
    Numbers GetNumbers(const void* value) const;
    void SetNumbers(void* value, const Numbers& numbers) const;
};
template<class T> const Type& TypeOf();

std::vector<std::string_view> Words(std::string_view text);
bool SameLetters(std::string_view a, std::string_view b); // in any case
std::optional<Colour> ColourFromText(std::string_view text); // "#rrggbb", "#rrggbbaa", or a name of the palette
std::string TextOf(Colour colour);

// What a clip, a button or a device hands to an operation that it knows by name.
using Argument = std::variant<std::monostate, int, std::string>;
template<class T> T ArgumentAs(const Argument& argument);
template<> int ArgumentAs(const Argument& argument);
template<> std::string ArgumentAs(const Argument& argument);

// The members that a class or record lists, those of its bases first.
struct Members {
    struct Field {
        const char* name;
        Type::Getter type;
        std::ptrdiff_t offset;
        void (*copy)(void* to, const void* from); // only in components
    };
    struct Operation {
        using Key = std::array<char, sizeof(void (Object::*)())>;
        const char* name;
        void (*call)(void* object, const Key& key, const Argument& argument);
        Key key; // the operation as events know it
        std::ptrdiff_t offset = 0;
        void operator()(void* object, const Argument& argument = {}) const { call(static_cast<char*>(object) + offset, key, argument); }
    };
    // A const function of a record. Its answer is written among the fields, and never read.
    struct Answer {
        const char* name;
        void (*ask)(const void* object, const Operation::Key& key, Callback<void(const Type&, const void*)> take);
        Operation::Key key;
        std::ptrdiff_t offset = 0;
    };

    std::vector<Field> fields;
    std::vector<Operation> operations;
    std::vector<Answer> answers;

    const Field* Find(std::string_view name) const;
    const Operation* FindOperation(std::string_view name) const; // a derived class's before its base's
    void AddBase(const Members& base, std::ptrdiff_t offset);
};
template<class T, bool IsCopied = std::derived_from<T, Object>> const Members& MembersOf();

// ---------------------------------------------------------------------------------------------

BOOST_DESCRIBE_STRUCT(Vector2, (), (x, y))
BOOST_DESCRIBE_STRUCT(Vector3, (), (x, y, z))
BOOST_DESCRIBE_STRUCT(Rect, (), (x, y, width, height))

template<class T> concept IsDescribed = boost::describe::has_describe_members<T>::value;

// A type with a form of its own declares these two beside itself.
template<class T> concept OwnJson = std::is_class_v<T>
    && requires(const Value& in, T& out, Value& written) { ReadOwnJson(in, out); WriteOwnJson(out, written); };

// Specialise to true for an enumeration that is written by name. Both forms are read.
template<class E> inline constexpr bool JsonByName = false;

template<class T, template<class...> class Of> inline constexpr bool IsOf = false;
template<template<class...> class Of, class... Args> inline constexpr bool IsOf<Of<Args...>, Of> = true;

template<class List> inline constexpr int Enumerators = 0;
template<template<class...> class L, class... D> inline constexpr Type::Enumerator Enumerators<L<D...>>[] = {{D::name, std::int64_t(D::value)}...};

template<class T> constexpr Type MakeType()
{
    using Kind = Type::Kind;
    Type type{};
    if constexpr(std::is_same_v<T, bool>) type.kind = Kind::Bool;
    else if constexpr(std::is_arithmetic_v<T>) {
        type.kind = std::is_integral_v<T> ? Kind::Whole : Kind::Real;
        type.size = sizeof(T);
        type.isSigned = std::is_signed_v<T>;
    }
    else if constexpr(std::is_enum_v<T>) {
        type.kind = Kind::Enumeration;
        type.size = sizeof(T);
        type.isSigned = std::is_signed_v<std::underlying_type_t<T>>;
        type.isByName = JsonByName<T>;
        if constexpr(boost::describe::has_describe_enumerators<T>::value) type.enumerators = Enumerators<boost::describe::describe_enumerators<T>>;
    }
    else if constexpr(std::is_same_v<T, std::string>) type.kind = Kind::Text;
    else if constexpr(std::is_same_v<T, Colour>) type.kind = Kind::Colour;
    else if constexpr(std::is_same_v<T, Event<>>) type.kind = Kind::Event;
    else if constexpr(std::is_same_v<T, Value> || std::is_same_v<T, Dictionary> || std::is_same_v<T, boost::json::array>) {
        type.kind = Kind::Custom;
        type.write = [](const void* value, Value& to) { to = *static_cast<const T*>(value); };
        type.read = [](void* value, const Value& from) {
            if constexpr(std::is_same_v<T, Value>) *static_cast<T*>(value) = from;
            else if constexpr(std::is_same_v<T, Dictionary>) *static_cast<T*>(value) = from.as_object();
            else *static_cast<T*>(value) = from.as_array();
        };
    }
    else if constexpr(OwnJson<T>) {
        type.kind = Kind::Custom;
        type.write = [](const void* value, Value& to) { WriteOwnJson(*static_cast<const T*>(value), to); };
        type.read = [](void* value, const Value& from) { ReadOwnJson(from, *static_cast<T*>(value)); };
    }
    else if constexpr(IsDescribed<T>) {
        type.kind = Kind::Record;
        type.members = &MembersOf<T, false>;
    }
    else if constexpr(IsOf<T, Template>) {
        type.kind = Kind::Mould;
        type.inner = &TypeOf<Ref<typename T::Target>>;
    }
    else if constexpr(IsOf<T, Held>) { // a record of its own
        using Inner = std::remove_pointer_t<decltype(std::declval<T>().Get())>;
        type.kind = Kind::Maybe;
        type.inner = &TypeOf<Inner>;
        type.visit = [](const void* all, Type::See see) { if(auto& value = *static_cast<const T*>(all)) see(nullptr, value.Get()); };
        type.fill = [](void* all, std::size_t count, Type::Read read) {
            auto& value = *static_cast<T*>(all);
            value = count ? New<Inner>() : nullptr;
            if(count) read(0, nullptr, value.Get());
        };
    }
    else if constexpr(IsOf<T, Ref> || IsOf<T, Optional>) {
        using Target = std::remove_pointer_t<decltype(std::declval<T>().Get())>;
        type.kind = Kind::Reference;
        type.mayMiss = IsOf<T, Optional>;
        type.target = [](const void* reference) {
            auto target = static_cast<const T*>(reference)->Get();
            return target ? ObjectOf(target) : nullptr;
        };
        type.refer = [](void* reference, Object* object) {
            auto found = dynamic_cast<Target*>(object);
            if(found && reference) *static_cast<T*>(reference) = found;
            return bool(found);
        };
    }
    else if constexpr(requires(T value) { value.reset(); *value; }) { // optional, or an owning pointer
        using Inner = std::remove_cvref_t<decltype(*std::declval<T>())>;
        type.kind = Kind::Maybe;
        type.inner = &TypeOf<Inner>;
        type.visit = [](const void* all, Type::See see) { if(auto& value = *static_cast<const T*>(all)) see(nullptr, &*value); };
        type.fill = [](void* all, std::size_t count, Type::Read read) {
            auto& value = *static_cast<T*>(all);
            value.reset();
            if(!count) return;
            if constexpr(IsOf<T, std::optional>) value.emplace();
            else value.reset(new Inner);
            read(0, nullptr, &*value);
        };
    }
    else if constexpr(requires { typename T::mapped_type; }) {
        using Key = std::remove_const_t<typename T::value_type::first_type>;
        type.kind = Kind::Map;
        type.key = &TypeOf<Key>;
        type.inner = &TypeOf<typename T::mapped_type>;
        type.visit = [](const void* all, Type::See see) { for(auto& [key, value] : *static_cast<const T*>(all)) see(&key, &value); };
        type.fill = [](void* all, std::size_t count, Type::Read read) {
            auto& map = *static_cast<T*>(all);
            map.clear();
            for(std::size_t i = 0; i < count; ++i) {
                Key key{};
                typename T::mapped_type value{};
                read(i, &key, &value);
                map[key] = std::move(value);
            }
        };
    }
    else if constexpr(requires { typename T::value_type; std::declval<T>().begin(); }) {
        using Inner = T::value_type;
        type.kind = Kind::List;
        type.inner = &TypeOf<Inner>;
        type.visit = [](const void* all, Type::See see) { for(const Inner& value : *static_cast<const T*>(all)) see(nullptr, &value); };
        type.fill = [](void* all, std::size_t count, Type::Read read) {
            auto& list = *static_cast<T*>(all);
            if constexpr(requires { list.resize(count); { list[0] } -> std::same_as<Inner&>; }) {
                list.clear();
                list.resize(count);
                for(auto& value : list) read(std::size_t(&value - &list[0]), nullptr, &value);
            }
            else if constexpr(requires { list.fill({}); }) { // a fixed length: what is missing stays
                for(std::size_t i = 0; i < std::min(count, list.size()); ++i) read(i, nullptr, &list[i]);
            }
            else {
                list.clear();
                for(std::size_t i = 0; i < count; ++i) {
                    Inner value{};
                    read(i, nullptr, &value);
                    list.insert(list.end(), std::move(value));
                }
            }
        };
    }
    else static_assert(!sizeof(T), "data can't set a member of this type: take it out of the member list, or describe its type");
    return type;
}

template<class T> constexpr Type TypeTable = MakeType<T>();
template<class T> const Type& TypeOf() { return TypeTable<T>; }

// Components are copied field by field, records as a whole.
template<bool IsCopied, class C, class M> void AddMember(Members& members, const char* name, M C::* field)
{
    void (*copy)(void*, const void*) = nullptr;
    if constexpr(IsCopied) copy = [](void* to, const void* from) { *static_cast<M*>(to) = *static_cast<const M*>(from); };
    members.fields.push_back({name, &TypeOf<M>, std::bit_cast<std::ptrdiff_t>(field), copy});
}

template<class C, class... Args, class F> void AddOperation(Members& members, const char* name, F operation)
{
    static_assert(sizeof...(Args) < 2 && ((std::is_same_v<Args, int> || std::is_same_v<Args, std::string>) && ...),
        "an operation that data names takes nothing, a text or a whole number");
    members.operations.push_back({name, [](void* object, const Members::Operation::Key& key, const Argument& argument) {
        (void)(static_cast<C*>(object)->*std::bit_cast<F>(key))(ArgumentAs<Args>(argument)...);
    }, std::bit_cast<Members::Operation::Key>(operation)});
}

template<bool IsCopied, class C, class R, class... Args> void AddMember(Members& members, const char* name, R (C::*operation)(Args...))
{
    AddOperation<C, std::remove_cvref_t<Args>...>(members, name, operation);
}

template<bool IsCopied, class C, class R> void AddMember(Members& members, const char* name, R (C::*question)() const)
{
    if constexpr(IsCopied) AddOperation<C>(members, name, question);
    else members.answers.push_back({name, [](const void* object, const Members::Operation::Key& key, Callback<void(const Type&, const void*)> take) {
        const auto& answer = (static_cast<const C*>(object)->*std::bit_cast<R (C::*)() const>(key))();
        take(TypeOf<std::remove_cvref_t<R>>(), &answer);
    }, std::bit_cast<Members::Operation::Key>(question)});
}

template<bool IsCopied, class T, class Base> void AddBase(Members& members)
{
    if constexpr(IsDescribed<Base>) {
        auto somewhere = reinterpret_cast<T*>(0x10000);
        members.AddBase(MembersOf<Base, IsCopied>(), reinterpret_cast<char*>(static_cast<Base*>(somewhere)) - reinterpret_cast<char*>(somewhere));
    }
}

template<class T, bool IsCopied> const Members& MembersOf()
{
    static const Members all = [] {
        namespace describe = boost::describe;
        Members members;
        [&]<template<class...> class L, class... B>(L<B...>) {
            (AddBase<IsCopied, T, typename B::type>(members), ...);
        }(describe::describe_bases<T, describe::mod_any_access>());
        [&]<template<class...> class L, class... D>(L<D...>) {
            (AddMember<IsCopied>(members, D::name, D::pointer), ...);
        }(describe::describe_members<T, describe::mod_any_access | describe::mod_any_member>());
        return members;
    }();
    return all;
}

}
