#pragma once
#include "engine/Type.h"

// Records as MessagePack, over their member lists: an array of the members in their order. A shorter one leaves the
// rest as the record starts, a longer one's end is passed over, and what has no value is nil.
namespace engine {

template<class T> std::string ToMessagePack(const T& value);
template<class T> std::optional<T> FromMessagePack(std::string_view bytes); // nothing when nothing was written; else a failure

// ---------------------------------------------------------------------------------------------

void WriteMessagePack(const Type& type, const void* value, std::string& out);
bool ReadMessagePack(std::string_view bytes, const Type& type, void* value); // false for nil

template<class T> std::string ToMessagePack(const T& value)
{
    std::string out;
    WriteMessagePack(TypeOf<T>(), &value, out);
    return out;
}

template<class T> std::optional<T> FromMessagePack(std::string_view bytes)
{
    T value{};
    return ReadMessagePack(bytes, TypeOf<T>(), &value) ? std::optional(std::move(value)) : std::nullopt;
}

}
