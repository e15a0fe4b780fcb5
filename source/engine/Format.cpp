#include "engine/Format.h"
#include "engine/Text.h"
#include <cwctype>

namespace engine {

namespace {

// How a number is written: "00", "0.##", "#,##0.0", or N, F and D with a count.
struct Pattern {
    int digits = 1, leastDecimals = 0, mostDecimals = 0;
    bool groups = false;

    static std::optional<Pattern> Read(std::string_view text)
    {
        static constexpr std::string_view Digits = "0123456789";
        char kind = char(std::toupper((unsigned char)text[0]));
        if(kind == 'N' || kind == 'F' || kind == 'D') {
            auto count = text.substr(1);
            if(count.size() > 1 || count.find_first_not_of(Digits) != std::string_view::npos) return {};
            int given = count.empty() ? -1 : count[0] - '0';
            if(kind == 'D') return Pattern{std::max(given, 1)};
            int decimals = given < 0 ? 2 : given;
            return Pattern{1, decimals, decimals, kind == 'N'};
        }
        if(text.size() > 32 || text.find_first_not_of("0#.,") != std::string_view::npos) return {};
        auto point = std::min(text.find('.'), text.size());
        auto whole = text.substr(0, point), decimals = text.substr(std::min(point + 1, text.size()));
        return Pattern{int(std::count(whole.begin(), whole.end(), '0')), int(std::count(decimals.begin(), decimals.end(), '0')),
            int(decimals.size()), whole.find(',') != std::string_view::npos};
    }

    std::string Write(std::string number) const // takes a number with all its decimals
    {
        bool isNegative = number[0] == '-';
        if(isNegative) number.erase(0, 1);
        auto point = std::min(number.find('.'), number.size());
        auto decimals = number.substr(std::min(point + 1, number.size()));
        number.resize(point);
        while(int(decimals.size()) > leastDecimals && decimals.back() == '0') decimals.pop_back();
        decimals.resize(std::max(decimals.size(), std::size_t(leastDecimals)), '0');

        if(int(number.size()) < digits) number.insert(0, std::size_t(digits) - number.size(), '0');
        if(groups) for(int i = int(number.size()) - 3; i > 0; i -= 3) number.insert(std::size_t(i), ",");
        return (isNegative ? "-" : "") + number + (decimals.empty() ? "" : "." + decimals);
    }
};

std::optional<std::string> Write(const FormatValue& value, std::string_view pattern)
{
    if(auto text = std::get_if<std::string>(&value)) return *text;
    if(auto moment = std::get_if<DateTime>(&value)) return moment->Format(pattern.empty() ? DateTime::General : pattern);
    auto whole = std::get_if<std::int64_t>(&value);
    if(pattern.empty()) return whole ? std::to_string(*whole) : fmt::format("{}", std::get<double>(value));
    auto read = Pattern::Read(pattern);
    if(!read) return {};
    if(whole) return read->Write(std::to_string(*whole));
    double number = std::get<double>(value);
    return std::isfinite(number) ? read->Write(fmt::format("{:.{}f}", number, read->mostDecimals)) : fmt::format("{}", number);
}

// "0:00}..." after an opening brace; takes it from the text.
std::optional<std::string> TakePlace(std::string_view& text, const std::vector<FormatValue>& values)
{
    auto end = text.find('}');
    if(end == std::string_view::npos) return {};
    auto place = text.substr(0, end);
    auto colon = std::min(place.find(':'), place.size());
    auto digits = place.substr(0, colon);
    if(digits.empty() || digits.size() > 3 || digits.find_first_not_of("0123456789") != std::string_view::npos) return {};
    auto index = std::size_t(std::stoi(std::string(digits)));
    if(index >= values.size()) return {};
    auto written = Write(values[index], place.substr(std::min(colon + 1, place.size())));
    if(written) text.remove_prefix(end + 1);
    return written;
}

}

std::string Format(std::string_view text, const std::vector<FormatValue>& values)
{
    std::string out;
    while(!text.empty()) {
        char sign = text.front();
        text.remove_prefix(1);
        bool isBrace = sign == '{' || sign == '}';
        if(isBrace && text.starts_with(sign)) text.remove_prefix(1); // "{{" stands for one
        else if(sign == '{') {
            if(auto written = TakePlace(text, values)) {
                out += *written;
                continue;
            }
        }
        out += sign;
    }
    return out;
}

// ---- UTF-8

namespace {

bool Begins(char byte) { return (byte & 0xC0) != 0x80; }
std::size_t Units(char first) { return (unsigned char)first >= 0xF0 ? 2 : Begins(first); }

constexpr std::string_view Spaces[] = {" ", "\t", "\n", "\v", "\f", "\r", "\u0085", "\u00A0", "\u1680", "\u2000", "\u2001", "\u2002", "\u2003",
    "\u2004", "\u2005", "\u2006", "\u2007", "\u2008", "\u2009", "\u200A", "\u2028", "\u2029", "\u202F", "\u205F", "\u3000"};

std::string Changed(std::string_view text, wint_t (*change)(wint_t, locale_t))
{
    static const auto everywhere = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr); // the same on every device
    auto characters = Characters(text);
    for(auto& character : characters) character = char32_t(change(wint_t(character), everywhere));
    return Utf8(characters);
}

}

std::size_t Utf16Length(std::string_view text)
{
    std::size_t length = 0;
    for(char byte : text) length += Units(byte);
    return length;
}

std::string_view Utf16Start(std::string_view text, std::size_t units)
{
    std::size_t end = 0;
    for(std::size_t used = 0; end < text.size(); ++end)
        if((used += Units(text[end])) > units && Begins(text[end])) break;
    return text.substr(0, end);
}

std::string_view Trimmed(std::string_view text)
{
    for(bool again = true; std::exchange(again, false);)
        for(auto space : Spaces) {
            if(text.starts_with(space)) text.remove_prefix(space.size()), again = true;
            if(text.ends_with(space)) text.remove_suffix(space.size()), again = true;
        }
    return text;
}

std::string LowerCase(std::string_view text) { return Changed(text, towlower_l); }
std::string UpperCase(std::string_view text) { return Changed(text, towupper_l); }

std::vector<std::string> Split(const std::string& text, const std::string& separator)
{
    std::vector<std::string> parts;
    for(std::size_t begin = 0; begin <= text.size();) {
        auto end = std::min(text.find(separator, begin), text.size());
        parts.push_back(text.substr(begin, end - begin));
        begin = end + separator.size();
    }
    return parts;
}

}
