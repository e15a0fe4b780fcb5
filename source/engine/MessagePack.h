#pragma once
#include "engine/Type.h"

// Records as MessagePack, by their member lists: an array of the members in their order. In a shorter array the missing
// members keep the record's defaults; the rest of a longer one is ignored. An absent value is nil.
namespace engine {

template<class T> std::string ToMessagePack(const T& value);
template<class T> std::optional<T> FromMessagePack(std::string_view bytes); // nothing for nil; damaged bytes are a failure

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
