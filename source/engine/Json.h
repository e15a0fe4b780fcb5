#pragma once
#include "engine/Type.h"

// Records as JSON, by their member lists: ToJson(record), FromJson<T>(text). A document keeps the order of its members.
// Reading is patient with what comes from outside: unknown members are passed over, absent and null ones keep the
// value that the record starts with, names may differ in case, numbers may stand as text. A value that makes no sense
// is a failure that says where: "offers[3].price: \"much\" is no number". Writing leaves out what has no value.

namespace engine {

struct JsonError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

template<class T> std::string ToJson(const T& value, bool indented = false);
template<class T> T FromJson(std::string_view text);

// ---- Documents
Value ParseJson(std::string_view text);
std::string WriteJson(const Value& value, bool indented = false);
const Value* FindMember(const Dictionary& object, std::string_view name); // exactly, else ignoring case
std::int64_t ReadInteger(const Value& value); // of any kind of number, and of text
double ReadNumber(const Value& value);

// ---- Between documents and records
template<class T> void ReadJson(const Value& json, T& value); // what the document lacks stays as it is
template<class T> Value JsonOf(const T& value);

// ---- Names of enumerators
template<class E> std::string EnumName(E value); // its number when it has none
template<class E> std::optional<E> EnumFromName(std::string_view name); // in any case of letters

// ---------------------------------------------------------------------------------------------

void ReadJson(const Value& json, const Type& type, void* value);
Value JsonOf(const Type& type, const void* value);
std::string EnumName(const Type& type, const void* value);

template<class T> void ReadJson(const Value& json, T& value) { ReadJson(json, TypeOf<T>(), &value); }
template<class T> Value JsonOf(const T& value) { return JsonOf(TypeOf<T>(), &value); }
template<class T> std::string ToJson(const T& value, bool indented) { return WriteJson(JsonOf(value), indented); }

template<class T> T FromJson(std::string_view text)
{
    T value{};
    ReadJson(ParseJson(text), value);
    return value;
}

template<class E> std::string EnumName(E value) { return EnumName(TypeOf<E>(), &value); }
template<class E> std::optional<E> EnumFromName(std::string_view name)
{
    auto found = TypeOf<E>().FindEnumerator(name);
    return found ? std::optional(E(found->value)) : std::nullopt;
}

}
