/*
 * Turns records into MessagePack and back by walking their Type descriptions. WriteMessagePack
 * goes down through fields, keys and entries and appends to one string; a record becomes an array
 * of its fields in order, without names. ReadMessagePack first has IsWhole check the bytes,
 * because ReadValue and its helpers decode without looking for the end. They fill the value in
 * place, so a failure halfway leaves the earlier fields changed.
 */
#include "engine/MessagePack.h"
#include <msgpuck.h>

namespace engine {

namespace {

// The types come from the encoder alone, and type_identity_t lets the arguments convert to them.
// The encoder returns the end of what it wrote. A number takes at most 9 bytes, so 16 are enough.
template<class... Args> void Put(std::string& out, char* (*encode)(char*, Args...), std::type_identity_t<Args>... args)
{
    char bytes[16];
    out.append(bytes, encode(bytes, args...));
}

[[noreturn]] void Fail(const char* what) { throw std::runtime_error(fmt::format("the record holds something else where {} belongs", what)); }

// MessagePack puts the count before the entries, so they are visited once for counting and again
// for writing. For a Maybe the count tells empty from filled.
std::uint32_t CountOf(const Type& type, const void* value)
{
    std::uint32_t count = 0;
    type.visit(value, [&](const void*, const void*) { ++count; });
    return count;
}

// Each value takes at least one byte. So a count beyond the bytes that are left means damage.
bool IsWhole(std::string_view bytes)
{
    auto data = bytes.data(), end = data + bytes.size();
    // Here left counts the values still to come. In the bytes 92 01 02 the array raises it from 1
    // to 3, the step makes that 2, and the two numbers bring it to 0. Bytes after the value aren't
    // looked at.
    for(std::uint64_t left = 1; left > 0; --left) {
        if(left > std::uint64_t(end - data)) return false;
        auto kind = mp_typeof(*data);
        // Just the head is passed and the entries join the count, so deep nesting needs no
        // recursion here. A head cut short falls through to mp_check, which refuses it.
        if(kind == MP_ARRAY && mp_check_array(data, end) <= 0) left += mp_decode_array(&data);
        else if(kind == MP_MAP && mp_check_map(data, end) <= 0) left += std::uint64_t(2) * mp_decode_map(&data);
        else if(mp_check(&data, end)) return false;
    }
    return true;
}

void ReadValue(const char*& data, const Type& type, void* value);

// A Real field takes whole numbers too, but a whole or enumeration field takes no fractions, and
// SetWhole turns down what doesn't fit.
void ReadNumber(const char*& data, const Type& type, void* value)
{
    auto kind = mp_typeof(*data);
    if(type.kind == Type::Kind::Real && kind == MP_FLOAT) return type.SetReal(value, mp_decode_float(&data));
    if(type.kind == Type::Kind::Real && kind == MP_DOUBLE) return type.SetReal(value, mp_decode_double(&data));
    if(kind != MP_UINT && kind != MP_INT) Fail("a number");
    auto number = kind == MP_UINT ? Type::Wide(mp_decode_uint(&data)) : Type::Wide(mp_decode_int(&data));
    if(type.kind == Type::Kind::Real) type.SetReal(value, double(number));
    else if(!type.SetWhole(value, number)) Fail("a number of that size");
}

void ReadRecord(const char*& data, const Type& type, void* value)
{
    if(mp_typeof(*data) != MP_ARRAY) Fail("a record");
    auto& fields = type.members().fields;
    auto count = mp_decode_array(&data);
    // Fields go by position. With three fields, an array of two leaves the third as it was, and a
    // fourth entry is passed over. So a new field belongs at the end.
    for(std::uint32_t i = 0; i < count; ++i) {
        if(i < fields.size()) ReadValue(data, fields[i].type(), static_cast<char*>(value) + fields[i].offset);
        else mp_next(&data);
    }
}

void ReadValue(const char*& data, const Type& type, void* value)
{
    auto kind = mp_typeof(*data);
    if(kind == MP_NIL) {
        mp_decode_nil(&data);
        // Nil stands for no entries where the type has a fill, and for an empty text; anything
        // else keeps its value.
        if(type.fill) type.fill(value, 0, [](std::size_t, void*, void*) {});
        else if(type.kind == Type::Kind::Text) static_cast<std::string*>(value)->clear();
        return;
    }
    switch(type.kind) {
        case Type::Kind::Bool:
            if(kind != MP_BOOL) Fail("true or false");
            *static_cast<bool*>(value) = mp_decode_bool(&data);
            return;
        case Type::Kind::Whole: case Type::Kind::Real: case Type::Kind::Enumeration: return ReadNumber(data, type, value);
        case Type::Kind::Text: {
            if(kind != MP_STR) Fail("a text");
            std::uint32_t length = 0;
            auto text = mp_decode_str(&data, &length);
            static_cast<std::string*>(value)->assign(text, length);
            return;
        }
        case Type::Kind::Record: return ReadRecord(data, type, value);
        case Type::Kind::List:
            if(kind != MP_ARRAY) Fail("a list");
            // Each call moves data on by one entry, so fill has to ask for them in order.
            return type.fill(value, mp_decode_array(&data), [&](std::size_t, void*, void* entry) { ReadValue(data, type.inner(), entry); });
        case Type::Kind::Map:
            if(kind != MP_MAP) Fail("a map");
            return type.fill(value, mp_decode_map(&data), [&](std::size_t, void* key, void* entry) {
                ReadValue(data, type.key(), key);
                ReadValue(data, type.inner(), entry);
            });
        case Type::Kind::Maybe: return type.fill(value, 1, [&](std::size_t, void*, void* inner) { ReadValue(data, type.inner(), inner); });
        default: throw std::logic_error("MessagePack can't hold a field of this type");
    }
}

}

void WriteMessagePack(const Type& type, const void* value, std::string& out)
{
    switch(type.kind) {
        case Type::Kind::Bool: return Put(out, mp_encode_bool, *static_cast<const bool*>(value));
        case Type::Kind::Whole: case Type::Kind::Enumeration: {
            auto number = type.GetWhole(value);
            // mp_encode_int takes negative numbers only, so the others go through mp_encode_uint.
            return number < 0 ? Put(out, mp_encode_int, std::int64_t(number)) : Put(out, mp_encode_uint, std::uint64_t(number));
        }
        case Type::Kind::Real:
            if(type.size == sizeof(float)) return Put(out, mp_encode_float, *static_cast<const float*>(value));
            return Put(out, mp_encode_double, *static_cast<const double*>(value));
        case Type::Kind::Text: {
            auto& text = *static_cast<const std::string*>(value);
            Put(out, mp_encode_strl, std::uint32_t(text.size()));
            out += text;
            return;
        }
        case Type::Kind::Record: {
            auto& fields = type.members().fields;
            Put(out, mp_encode_array, std::uint32_t(fields.size()));
            for(auto& field : fields) WriteMessagePack(field.type(), static_cast<const char*>(value) + field.offset, out);
            return;
        }
        case Type::Kind::List:
            Put(out, mp_encode_array, CountOf(type, value));
            return type.visit(value, [&](const void*, const void* entry) { WriteMessagePack(type.inner(), entry, out); });
        case Type::Kind::Map:
            Put(out, mp_encode_map, CountOf(type, value));
            return type.visit(value, [&](const void* key, const void* entry) {
                WriteMessagePack(type.key(), key, out);
                WriteMessagePack(type.inner(), entry, out);
            });
        case Type::Kind::Maybe:
            if(!CountOf(type, value)) return Put(out, mp_encode_nil);
            return type.visit(value, [&](const void*, const void* inner) { WriteMessagePack(type.inner(), inner, out); });
        default: throw std::logic_error("MessagePack can't hold a field of this type");
    }
}

bool ReadMessagePack(std::string_view bytes, const Type& type, void* value)
{
    auto data = bytes.data();
    if(!IsWhole(bytes)) throw std::runtime_error("the bytes are no whole MessagePack value");
    // Nil in place of the whole value is reported with false, and the value stays untouched.
    if(mp_typeof(*data) == MP_NIL) return false;
    ReadValue(data, type, value);
    return true;
}

}
