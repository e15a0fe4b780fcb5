#include "engine/Json.h"
#include <charconv>

namespace engine {

namespace json = boost::json;

json::value ParseJson(std::string_view text)
{
    json::parse_options patient;
    patient.allow_comments = true;
    patient.allow_trailing_commas = true;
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

const json::value* FindMember(const json::object& object, std::string_view name)
{
    if(auto exact = object.if_contains(name)) return exact;
    auto same = [](char a, char b) { return std::tolower((unsigned char)a) == std::tolower((unsigned char)b); };
    for(auto& member : object)
        if(std::equal(name.begin(), name.end(), member.key().begin(), member.key().end(), same)) return &member.value();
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

void Write(const json::value& value, std::string& out, int indent)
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
            if(digits.find_first_of(".e") == std::string::npos) out += ".0"; // it stays a number of its kind
            break;
        }
        default: out += json::serialize(value);
    }
}

}

std::string WriteJson(const json::value& value, bool indented)
{
    std::string out;
    Write(value, out, indented ? 0 : -1);
    return out;
}

double ShortestDouble(float value) { return std::isfinite(value) ? *Number<double>(Digits(value)) : value; }

double ReadNumber(const json::value& value)
{
    if(value.is_double()) return value.get_double();
    if(value.is_int64()) return double(value.get_int64());
    if(value.is_uint64()) return double(value.get_uint64());
    if(value.is_string()) if(auto number = Number<double>(value.get_string())) return *number;
    throw JsonError(WriteJson(value) + " is no number");
}

std::int64_t ReadInteger(const json::value& value)
{
    if(value.is_int64()) return value.get_int64();
    if(value.is_uint64()) return std::int64_t(value.get_uint64());
    if(value.is_bool()) return value.get_bool();
    if(value.is_string()) if(auto number = Number<std::int64_t>(value.get_string())) return *number;
    double number = ReadNumber(value);
    if(std::abs(number) < 9.2e18) return std::int64_t(number);
    throw JsonError(WriteJson(value) + " is out of range");
}

}
