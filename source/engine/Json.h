#pragma once
#include "engine/Type.h"

// Records over their member lists: ToJson(record), FromJson<T>(text). A document keeps the order of its members.
// Reading is patient with what comes from outside: unknown members are passed over, absent and null ones keep the
// value that the record starts with, names may differ in case. A value of the wrong kind is a failure that says where.

namespace engine {

struct JsonError : std::runtime_error { using std::runtime_error::runtime_error; };

boost::json::value ParseJson(std::string_view text);
std::string WriteJson(const boost::json::value& value, bool indented = false);
const boost::json::value* FindMember(const boost::json::object& object, std::string_view name); // exactly, else ignoring case
double ShortestDouble(float value); // so that 0.1f is written as 0.1
std::int64_t ReadInteger(const boost::json::value& value); // of any kind of number, and of text
double ReadNumber(const boost::json::value& value);

template<class T> concept DescribedRecord = boost::describe::has_describe_members<T>::value && !std::is_enum_v<T>;
template<class T> concept DescribedEnum = std::is_enum_v<T> && boost::describe::has_describe_enumerators<T>::value;
template<class T> concept ListLike = requires(T t) { typename T::value_type; t.push_back(std::declval<typename T::value_type>()); } && !std::same_as<T, std::string>;
template<class T> concept MapLike = requires { typename T::key_type; typename T::mapped_type; };
template<class T> concept SetLike = requires { typename T::key_type; } && !MapLike<T>;

template<class T> using RecordMembers = boost::describe::describe_members<T, boost::describe::mod_any_access | boost::describe::mod_inherited>;

template<class E> std::string EnumName(E value)
{
    std::string name = std::to_string(std::int64_t(value));
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto one) { if(one.value == value) name = one.name; });
    return name;
}

template<class E> std::optional<E> EnumFromName(std::string_view name)
{
    std::optional<E> found;
    boost::mp11::mp_for_each<boost::describe::describe_enumerators<E>>([&](auto one) {
        if(!found && std::equal(name.begin(), name.end(), std::string_view(one.name).begin(), std::string_view(one.name).end(),
            [](char a, char b) { return std::tolower((unsigned char)a) == std::tolower((unsigned char)b); })) found = one.value;
    });
    return found;
}

// ---- Reading

template<class T> void ReadJson(const boost::json::value& json, T& value);

template<class Key> Key KeyFromText(const std::string& text)
{
    if constexpr(std::is_enum_v<Key>) {
        if constexpr(DescribedEnum<Key>) if(auto known = EnumFromName<Key>(text)) return *known;
        return Key(ReadInteger(boost::json::value(text)));
    }
    else if constexpr(std::is_integral_v<Key>) return Key(ReadInteger(boost::json::value(text)));
    else return Key(text);
}

template<class T> void ReadRecord(const boost::json::object& object, T& record)
{
    boost::mp11::mp_for_each<RecordMembers<T>>([&](auto member) {
        auto found = FindMember(object, member.name);
        if(!found || found->is_null()) return;
        try { ReadJson(*found, record.*member.pointer); }
        catch(const std::exception& failure) { throw JsonError(fmt::format("{}: {}", member.name, failure.what())); }
    });
}

template<class T> void ReadJson(const boost::json::value& json, T& value)
{
    if constexpr(OwnJson<T>) ReadOwnJson(json, value);
    else if constexpr(std::same_as<T, boost::json::value>) value = json;
    else if constexpr(std::same_as<T, boost::json::object>) value = json.as_object();
    else if constexpr(std::same_as<T, boost::json::array>) value = json.as_array();
    else if constexpr(std::same_as<T, bool>) value = json.is_bool() ? json.get_bool() : ReadInteger(json) != 0;
    else if constexpr(std::is_enum_v<T>) {
        std::optional<T> known;
        if constexpr(DescribedEnum<T>) if(json.is_string()) known = EnumFromName<T>(json.get_string());
        value = known ? *known : T(ReadInteger(json));
    }
    else if constexpr(std::is_integral_v<T>) {
        auto number = ReadInteger(json);
        if(!std::in_range<T>(number) && !std::same_as<T, std::uint64_t>) throw JsonError(fmt::format("{} is out of range", number));
        value = T(number);
    }
    else if constexpr(std::is_floating_point_v<T>) value = T(ReadNumber(json));
    else if constexpr(std::same_as<T, std::string>) value = json.is_string() ? std::string(json.get_string()) : WriteJson(json);
    else if constexpr(requires { value.reset(); *value; }) { // optional, or an owning pointer
        if(json.is_null()) return value.reset();
        using Inner = std::remove_cvref_t<decltype(*value)>;
        Inner inner{};
        ReadJson(json, inner);
        if constexpr(requires { value.emplace(std::move(inner)); }) value.emplace(std::move(inner));
        else value.reset(new Inner(std::move(inner)));
    }
    else if constexpr(MapLike<T>) {
        value.clear();
        for(auto& entry : json.as_object()) {
            if(entry.value().is_null() && !std::same_as<typename T::mapped_type, boost::json::value>) continue;
            ReadJson(entry.value(), value[KeyFromText<typename T::key_type>(std::string(entry.key()))]);
        }
    }
    else if constexpr(SetLike<T>) {
        value.clear();
        for(auto& entry : json.as_array()) {
            typename T::key_type key{};
            ReadJson(entry, key);
            value.insert(std::move(key));
        }
    }
    else if constexpr(ListLike<T>) {
        value.clear();
        std::size_t index = 0;
        for(auto& entry : json.as_array()) {
            typename T::value_type item{};
            try { if(!entry.is_null()) ReadJson(entry, item); }
            catch(const std::exception& failure) { throw JsonError(fmt::format("[{}] {}", index, failure.what())); }
            value.push_back(std::move(item));
            ++index;
        }
    }
    else if constexpr(requires { std::tuple_size<T>::value; }) {
        auto& array = json.as_array();
        for(std::size_t i = 0; i < value.size() && i < array.size(); ++i) ReadJson(array[i], value[i]);
    }
    else {
        static_assert(DescribedRecord<T>, "this type has no member list");
        if(!json.is_object()) throw JsonError("is no object");
        ReadRecord(json.get_object(), value);
    }
}

// ---- Writing

template<class T> boost::json::value JsonOf(const T& value)
{
    boost::json::value json;
    if constexpr(OwnJson<T>) WriteOwnJson(value, json);
    else if constexpr(std::is_enum_v<T>) {
        if constexpr(JsonByName<T>) json = EnumName(value);
        else json = std::int64_t(value);
    }
    else if constexpr(std::same_as<T, float>) json = ShortestDouble(value);
    else if constexpr(std::same_as<T, bool> || std::is_arithmetic_v<T> || std::same_as<T, boost::json::value> || std::same_as<T, boost::json::object> || std::same_as<T, boost::json::array>) json = value;
    else if constexpr(std::same_as<T, std::string>) json = boost::json::string(value);
    else if constexpr(requires { *value; bool(value); }) {
        if(value) json = JsonOf(*value);
    }
    else if constexpr(MapLike<T>) {
        auto& object = json.emplace_object();
        for(auto& [key, entry] : value) {
            if constexpr(std::is_enum_v<typename T::key_type>) object[EnumName(key)] = JsonOf(entry);
            else if constexpr(std::is_integral_v<typename T::key_type>) object[std::to_string(key)] = JsonOf(entry);
            else object[key] = JsonOf(entry);
        }
    }
    else if constexpr(requires { value.begin(); value.end(); }) {
        auto& array = json.emplace_array();
        for(auto& entry : value) array.push_back(JsonOf(entry));
    }
    else {
        static_assert(DescribedRecord<T>, "this type has no member list");
        auto& object = json.emplace_object();
        boost::mp11::mp_for_each<RecordMembers<T>>([&](auto member) {
            auto written = JsonOf(value.*member.pointer);
            if(!written.is_null()) object[member.name] = std::move(written);
        });
    }
    return json;
}

template<class T> std::string ToJson(const T& value, bool indented = false) { return WriteJson(JsonOf(value), indented); }

template<class T> T FromJson(std::string_view text)
{
    T value{};
    ReadJson(ParseJson(text), value);
    return value;
}

}
