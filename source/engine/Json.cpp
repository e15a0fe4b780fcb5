#include "engine/Json.h"
#include <charconv>

namespace engine {

namespace json = boost::json;

Value ParseJson(std::string_view text)
{
    json::parse_options patient;
    patient.allow_comments = true;
    patient.allow_trailing_commas = true;
    patient.allow_invalid_utf8 = true; // so that what the game has written can always be read
    patient.max_depth = 64;
    boost::system::error_code failure;
    json::stream_parser parser({}, patient);
    if(text.starts_with("\xEF\xBB\xBF")) text.remove_prefix(3);
    auto read = parser.write_some(text.data(), text.size(), failure);
    if(!failure) parser.finish(failure);
    if(!failure && text.find_first_not_of(" \t\r\n", read) != std::string_view::npos) failure = json::error::extra_data;
    if(failure) {
        auto line = 1 + std::count(text.begin(), text.begin() + std::min(read, text.size()), '\n');
        throw JsonError(fmt::format("line {}: {}", line, failure.message()));
    }
    return parser.release();
}

const Value* FindMember(const Dictionary& object, std::string_view name)
{
    if(auto exact = object.if_contains(name)) return exact;
    for(auto& member : object)
        if(SameLetters(name, member.key())) return &member.value();
    return nullptr;
}

namespace {

template<class T> std::string Digits(T value)
{
    char text[64];
    auto end = std::to_chars(text, text + sizeof text, value).ptr;
    return {text, end};
}

template<class T> std::optional<T> Number(std::string_view text)
{
    while(!text.empty() && std::isspace((unsigned char)text.front())) text.remove_prefix(1);
    while(!text.empty() && std::isspace((unsigned char)text.back())) text.remove_suffix(1);
    if(text.starts_with('+')) text.remove_prefix(1);
    T value{};
    auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), value);
    return failure == std::errc() && end == text.data() + text.size() ? std::optional(value) : std::nullopt;
}

void Write(const Value& value, std::string& out, int indent)
{
    auto newLine = [&](int depth) { if(indent >= 0) out += '\n', out.append(std::size_t(depth) * 2, ' '); };
    auto inner = indent < 0 ? indent : indent + 1;
    switch(value.kind()) {
        case json::kind::object: {
            out += '{';
            bool first = true;
            for(auto& member : value.get_object()) {
                if(!std::exchange(first, false)) out += ',';
                newLine(inner);
                out += json::serialize(member.key());
                out += indent < 0 ? ":" : ": ";
                Write(member.value(), out, inner);
            }
            if(!first) newLine(indent);
            out += '}';
            break;
        }
        case json::kind::array: {
            out += '[';
            bool first = true;
            for(auto& entry : value.get_array()) {
                if(!std::exchange(first, false)) out += ',';
                newLine(inner);
                Write(entry, out, inner);
            }
            if(!first) newLine(indent);
            out += ']';
            break;
        }
        case json::kind::double_: {
            if(!std::isfinite(value.get_double())) throw JsonError("a number that JSON can't hold");
            auto digits = Digits(value.get_double());
            out += digits;
            if(digits.find_first_of(".e") == std::string::npos) out += ".0"; // so that it is read as the same kind of number
            break;
        }
        default: out += json::serialize(value);
    }
}

}

std::string WriteJson(const Value& value, bool indented)
{
    std::string out;
    Write(value, out, indented ? 0 : -1);
    return out;
}

// ---- Numbers

namespace {

Type::Wide ReadWhole(const Value& value)
{
    if(value.is_int64()) return value.get_int64();
    if(value.is_uint64()) return value.get_uint64();
    if(value.is_bool()) return value.get_bool();
    if(value.is_string()) {
        if(auto number = Number<std::int64_t>(value.get_string())) return *number;
        if(auto number = Number<std::uint64_t>(value.get_string())) return *number;
    }
    double number = ReadNumber(value);
    if(std::abs(number) < 1.8e19) return Type::Wide(number);
    throw JsonError(WriteJson(value) + " is out of range");
}

}

std::int64_t ReadInteger(const Value& value)
{
    std::int64_t number = 0;
    if(!TypeOf<std::int64_t>().SetWhole(&number, ReadWhole(value))) throw JsonError(WriteJson(value) + " is out of range");
    return number;
}

double ReadNumber(const Value& value)
{
    if(value.is_double()) return value.get_double();
    if(value.is_int64()) return double(value.get_int64());
    if(value.is_uint64()) return double(value.get_uint64());
    if(value.is_string()) if(auto number = Number<double>(value.get_string())) return *number;
    throw JsonError(WriteJson(value) + " is no number");
}

std::string EnumName(const Type& type, const void* value)
{
    auto number = std::int64_t(type.GetWhole(value));
    auto found = type.FindEnumerator(number);
    return found ? found->name : std::to_string(number);
}

// ---- Reading records

namespace {

struct JsonErrorAt : JsonError { // its path grows on the way out
    JsonErrorAt(std::string where, std::string why) : JsonError(where + ": " + why), where(std::move(where)), why(std::move(why)) {}
    std::string where, why;
};

template<class F> void At(const std::string& place, const F& step)
{
    try { step(); }
    catch(const JsonErrorAt& inner) { throw JsonErrorAt(place + (inner.where[0] == '[' ? "" : ".") + inner.where, inner.why); }
    catch(const std::exception& failure) { throw JsonErrorAt(place, failure.what()); }
}

void ReadEnumeration(const Value& json, const Type& type, void* value)
{
    auto named = json.is_string() ? type.FindEnumerator(json.get_string()) : nullptr;
    if(!type.SetWhole(value, named ? named->value : ReadWhole(json))) throw JsonError(WriteJson(json) + " is out of range");
}

void ReadRecord(const Value& json, const Type& type, void* value)
{
    if(!json.is_object()) throw JsonError("is no object");
    for(auto& field : type.members().fields) {
        auto found = FindMember(json.get_object(), field.name);
        if(found && !found->is_null()) At(field.name, [&] { ReadJson(*found, field.type(), static_cast<char*>(value) + field.offset); });
    }
}

void ReadList(const Value& json, const Type& type, void* value)
{
    if(!json.is_array()) throw JsonError("is no list");
    auto& entries = json.get_array();
    type.fill(value, entries.size(), [&](std::size_t i, void*, void* entry) {
        if(!entries[i].is_null()) At(fmt::format("[{}]", i), [&] { ReadJson(entries[i], type.inner(), entry); });
    });
}

void ReadMap(const Value& json, const Type& type, void* value)
{
    if(!json.is_object()) throw JsonError("is no object");
    auto& inner = type.inner();
    std::vector<const boost::json::key_value_pair*> entries;
    for(auto& entry : json.get_object())
        if(!entry.value().is_null() || inner.kind == Type::Kind::Custom) entries.push_back(&entry);
    type.fill(value, entries.size(), [&](std::size_t i, void* key, void* entry) {
        At(entries[i]->key(), [&] {
            ReadJson(Value(entries[i]->key()), type.key(), key);
            ReadJson(entries[i]->value(), inner, entry);
        });
    });
}

}

void ReadJson(const Value& json, const Type& type, void* value)
{
    switch(type.kind) {
        case Type::Kind::Bool: *static_cast<bool*>(value) = json.is_string() ? SameLetters(json.get_string(), "true") : ReadWhole(json) != 0; return;
        case Type::Kind::Whole: if(!type.SetWhole(value, ReadWhole(json))) throw JsonError(WriteJson(json) + " is out of range"); return;
        case Type::Kind::Real: return type.SetReal(value, ReadNumber(json));
        case Type::Kind::Text: *static_cast<std::string*>(value) = json.is_string() ? std::string(json.get_string()) : WriteJson(json); return;
        case Type::Kind::Enumeration: return ReadEnumeration(json, type, value);
        case Type::Kind::Colour: return type.SetText(value, json.as_string());
        case Type::Kind::Record: return ReadRecord(json, type, value);
        case Type::Kind::List: return ReadList(json, type, value);
        case Type::Kind::Map: return ReadMap(json, type, value);
        case Type::Kind::Maybe: return type.fill(value, !json.is_null(),
            [&](std::size_t, void*, void* inner) { ReadJson(json, type.inner(), inner); });
        case Type::Kind::Custom: return type.read(value, json);
        default: throw JsonError("what refers to the scene can't be stored");
    }
}

// ---- Writing records

namespace {

Value RecordAsJson(const Type& type, const void* value)
{
    Dictionary object;
    auto add = [&](const char* name, const Type& kind, const void* member) {
        auto written = JsonOf(kind, member);
        if(!written.is_null()) object[name] = std::move(written);
    };
    auto& members = type.members();
    auto start = static_cast<const char*>(value);
    for(auto& field : members.fields) add(field.name, field.type(), start + field.offset);
    for(auto& answer : members.answers)
        answer.ask(start + answer.offset, answer.key, [&](const Type& kind, const void* given) { add(answer.name, kind, given); });
    return object;
}

std::string KeyAsText(const Type& type, const void* key)
{
    if(type.kind == Type::Kind::Enumeration) return EnumName(type, key);
    auto written = JsonOf(type, key);
    return written.is_string() ? std::string(written.get_string()) : WriteJson(written);
}

}

Value JsonOf(const Type& type, const void* value)
{
    switch(type.kind) {
        case Type::Kind::Bool: return *static_cast<const bool*>(value);
        case Type::Kind::Enumeration: if(type.isByName) return Value(EnumName(type, value)); [[fallthrough]];
        case Type::Kind::Whole: {
            auto number = type.GetWhole(value);
            return number > std::numeric_limits<std::int64_t>::max() ? Value(std::uint64_t(number)) : Value(std::int64_t(number));
        }
        case Type::Kind::Real: {
            if(type.size == sizeof(double)) return type.GetReal(value);
            auto number = *static_cast<const float*>(value);
            return std::isfinite(number) ? *Number<double>(Digits(number)) : double(number); // so that 0.1f is written as 0.1
        }
        case Type::Kind::Text: return Value(*static_cast<const std::string*>(value));
        case Type::Kind::Colour: return Value(TextOf(*static_cast<const Colour*>(value)));
        case Type::Kind::Record: return RecordAsJson(type, value);
        case Type::Kind::List: {
            boost::json::array list;
            type.visit(value, [&](const void*, const void* entry) { list.push_back(JsonOf(type.inner(), entry)); });
            return list;
        }
        case Type::Kind::Map: {
            Dictionary object;
            type.visit(value, [&](const void* key, const void* entry) { object[KeyAsText(type.key(), key)] = JsonOf(type.inner(), entry); });
            return object;
        }
        case Type::Kind::Maybe: {
            Value held;
            type.visit(value, [&](const void*, const void* inner) { held = JsonOf(type.inner(), inner); });
            return held;
        }
        case Type::Kind::Custom: {
            Value written;
            type.write(value, written);
            return written;
        }
        default: throw JsonError("what refers to the scene can't be stored");
    }
}

}
