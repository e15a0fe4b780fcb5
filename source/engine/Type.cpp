/*
 * Reads and writes values whose C++ type is known only through a Type table: a `void*` is cast by
 * the table's kind, size and sign. SetText turns template text into a value and throws on what it
 * can't read, while GetNumbers and SetNumbers turn a value into up to four floats and back. Whole
 * numbers pass through GetWhole and SetWhole, and records through the offsets of their listed
 * fields. The pointer must lead to a value of the described type, as nothing here can check it.
 */
#include "engine/Type.h"
#include "engine/Resources.h"
#include <charconv>
#include <pugixml.hpp>

namespace engine {

namespace {

// Calls `use` with a zero of the matching integer type, whose type alone matters. Size and sign
// make one case number: a signed 4-byte number is 4 * 2 + 1 = 9. `use` must return the same type
// for all of them.
template<class F> auto WithWhole(const Type& type, const F& use)
{
    switch(type.size * 2 + type.isSigned) {
        case 2: return use(std::uint8_t());
        case 3: return use(std::int8_t());
        case 4: return use(std::uint16_t());
        case 5: return use(std::int16_t());
        case 8: return use(std::uint32_t());
        case 9: return use(std::int32_t());
        case 16: return use(std::uint64_t());
        default: return use(std::int64_t());
    }
}

double NumberFrom(std::string_view text)
{
    double number = 0;
    auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole text has to be used up, so "12px" fails. from_chars also accepts "inf" and "nan",
    // which the last check refuses.
    if(failure != std::errc() || end != text.data() + text.size() || !std::isfinite(number))
        throw std::runtime_error(fmt::format("\"{}\" is no number", text));
    return number;
}

}

// ---- Members

template<> int ArgumentAs(const Argument& argument)
{
    if(auto number = std::get_if<int>(&argument)) return *number;
    // Stays 0 for an empty argument or a text that doesn't start with a number; "12ab" gives 12.
    int number = 0;
    if(auto text = std::get_if<std::string>(&argument)) std::from_chars(text->data(), text->data() + text->size(), number);
    return number;
}

template<> std::string ArgumentAs(const Argument& argument)
{
    if(auto text = std::get_if<std::string>(&argument)) return *text;
    auto number = std::get_if<int>(&argument);
    return number ? std::to_string(*number) : "";
}

void Members::AddBase(const Members& base, std::ptrdiff_t offset)
{
    // A base can lie further inside the derived object, so its offsets are shifted: a field at 8
    // in a base at 16 ends up at 24. Entries are copied, and the base's own table stays as it is.
    auto take = [&](auto& to, auto& from) { for(auto entry : from) entry.offset += offset, to.push_back(entry); };
    take(fields, base.fields);
    take(operations, base.operations);
    take(answers, base.answers);
}

const Members::Field* Members::Find(std::string_view name) const
{
    // Searched from the back, because bases are added first: a derived class's field hides one of
    // the same name in its base.
    auto found = std::find_if(fields.rbegin(), fields.rend(), [&](auto& field) { return field.name == name; });
    return found == fields.rend() ? nullptr : &*found;
}

const Members::Operation* Members::FindOperation(std::string_view name) const
{
    auto found = std::find_if(operations.rbegin(), operations.rend(), [&](auto& operation) { return operation.name == name; });
    return found == operations.rend() ? nullptr : &*found;
}

// ---- Numbers

Type::Wide Type::GetWhole(const void* value) const
{
    // Widened to 128 bits, which hold the full range of both signed and unsigned 64-bit numbers.
    return WithWhole(*this, [&](auto sample) { return Wide(*static_cast<const decltype(sample)*>(value)); });
}

bool Type::SetWhole(void* value, Wide number) const
{
    return WithWhole(*this, [&](auto sample) {
        using Limits = std::numeric_limits<decltype(sample)>;
        // Compared while still wide, before the cast could wrap: 300 or -1 for an unsigned byte is
        // refused and the old value stays.
        if(number < Limits::min() || number > Limits::max()) return false;
        *static_cast<decltype(sample)*>(value) = decltype(sample)(number);
        return true;
    });
}

double Type::GetReal(const void* value) const
{
    return size == sizeof(float) ? *static_cast<const float*>(value) : *static_cast<const double*>(value);
}

void Type::SetReal(void* value, double number) const
{
    if(size == sizeof(float)) *static_cast<float*>(value) = float(number);
    else *static_cast<double*>(value) = number;
}

const Type::Enumerator* Type::FindEnumerator(std::string_view name) const
{
    // The first match wins; an enumeration without described enumerators has none, and so finds
    // nothing.
    auto found = std::find_if(enumerators.begin(), enumerators.end(), [&](auto& one) { return SameLetters(one.name, name); });
    return found == enumerators.end() ? nullptr : &*found;
}

const Type::Enumerator* Type::FindEnumerator(std::int64_t value) const
{
    auto found = std::find_if(enumerators.begin(), enumerators.end(), [&](auto& one) { return one.value == value; });
    return found == enumerators.end() ? nullptr : &*found;
}

// ---- Colours

std::string TextOf(Colour colour) { return fmt::format("#{:02x}{:02x}{:02x}{:02x}", colour.r, colour.g, colour.b, colour.a); }

std::optional<Colour> ColourFromText(std::string_view text)
{
    if(text.starts_with('#')) {
        std::uint32_t value = 0;
        auto [end, failure] = std::from_chars(text.data() + 1, text.data() + text.size(), value, 16);
        // The length check keeps out short forms such as "#fff", and the end check keeps out
        // letters that aren't hexadecimal.
        if((text.size() != 7 && text.size() != 9) || failure != std::errc() || end != text.data() + text.size()) return {};
        // Six digits get a full alpha: "#ffcc00" becomes ffcc00ff.
        if(text.size() == 7) value = value << 8 | 255;
        return Colour{std::uint8_t(value >> 24), std::uint8_t(value >> 16), std::uint8_t(value >> 8), std::uint8_t(value)};
    }
    // Read once, when a name is first looked up, and kept from then on. Shades have to be written
    // with "#", since a name would need the very palette that is being built. One that can't be
    // read throws from value().
    static const auto palette = [] {
        std::map<std::string, Colour, std::less<>> colours;
        pugi::xml_document document;
        document.load_string(Resources::Text("palette").value_or("").c_str());
        for(auto family : document.document_element().children())
            for(auto shade : family.attributes()) {
                std::string name = family.name(), part = shade.name();
                // The shade "face" goes by the family's name alone; others are appended with a
                // capital, so "dark" in "cream" becomes "creamDark".
                if(part != "face") name += char(std::toupper(part[0])) + part.substr(1);
                colours[name] = ColourFromText(shade.value()).value();
            }
        return colours;
    }();
    auto found = palette.find(text);
    return found == palette.end() ? std::nullopt : std::optional(found->second);
}

// ---- Texts and numbers

bool SameLetters(std::string_view a, std::string_view b)
{
    // Taken as unsigned char, because std::tolower is undefined for negative values other than
    // EOF.
    auto same = [](unsigned char x, unsigned char y) { return std::tolower(x) == std::tolower(y); };
    return std::equal(a.begin(), a.end(), b.begin(), b.end(), same);
}

std::vector<std::string_view> Words(std::string_view text)
{
    // The words are views into `text` and are valid only as long as its characters are.
    std::vector<std::string_view> words;
    for(std::size_t start = 0; (start = text.find_first_not_of(" \t\r\n", start)) != std::string_view::npos;) {
        // The last word has no blank after it; min turns that npos into the text's end.
        auto end = std::min(text.find_first_of(" \t\r\n", start), text.size());
        words.push_back(text.substr(start, end - start));
        start = end;
    }
    return words;
}

void Type::SetText(void* value, std::string_view text) const
{
    // Throws every time, so what follows a call to it runs only for good input.
    auto fail = [&](const char* what) { throw std::runtime_error(fmt::format("\"{}\" is no {}", text, what)); };
    switch(kind) {
        case Kind::Bool:
            if(text != "true" && text != "false") fail("true or false");
            *static_cast<bool*>(value) = text == "true";
            return;
        case Kind::Whole: {
            std::int64_t number = 0;
            auto [end, failure] = std::from_chars(text.data(), text.data() + text.size(), number);
            // SetWhole checks the range of the member itself, so "300" fails for an 8-bit number.
            if(failure != std::errc() || end != text.data() + text.size() || !SetWhole(value, number)) fail("whole number that fits");
            return;
        }
        case Kind::Real: return SetReal(value, NumberFrom(text));
        case Kind::Text: *static_cast<std::string*>(value) = text; return;
        case Kind::Enumeration: {
            auto found = FindEnumerator(text);
            if(!found) {
                std::string names;
                for(auto& one : enumerators) names += fmt::format("{}{}", names.empty() ? "" : ", ", one.name);
                throw std::runtime_error(fmt::format("\"{}\" is none of {}", text, names));
            }
            SetWhole(value, found->value);
            return;
        }
        case Kind::Colour: {
            auto colour = ColourFromText(text);
            if(!colour) fail("colour");
            *static_cast<Colour*>(value) = *colour;
            return;
        }
        case Kind::Record: { // "860 520", for those that are made of numbers
            auto words = Words(text);
            auto& fields = members().fields;
            // Fewer words than fields are accepted: "860 520" for a Rect sets x and y and leaves
            // width and height. When a later word is no number, the fields before it have already
            // been written.
            if(!CountNumbers() || words.empty() || words.size() > fields.size()) fail("row of as many numbers");
            for(std::size_t i = 0; i < words.size(); ++i)
                fields[i].type().SetReal(static_cast<char*>(value) + fields[i].offset, NumberFrom(words[i]));
            return;
        }
        case Kind::Custom: return read(value, Value(text));
        default: fail("value that can be written so");
    }
}

int Type::CountNumbers() const
{
    switch(kind) {
        case Kind::Bool: case Kind::Whole: case Kind::Real: case Kind::Enumeration: return 1;
        case Kind::Colour: return 4;
        case Kind::Record: {
            auto& fields = members().fields;
            bool allReal = std::all_of(fields.begin(), fields.end(), [](auto& field) { return field.type().kind == Kind::Real; });
            // Numbers has room for four, so a longer record, or one with a field that isn't real,
            // counts as 0 and can't be handled as numbers.
            return allReal && fields.size() <= 4 ? int(fields.size()) : 0;
        }
        default: return 0;
    }
}

Numbers Type::GetNumbers(const void* value) const
{
    Numbers numbers{};
    switch(kind) {
        case Kind::Bool: numbers[0] = *static_cast<const bool*>(value); break;
        // A float is exact for whole numbers only up to 2^24: 16777217 comes back as 16777216.
        case Kind::Whole: case Kind::Enumeration: numbers[0] = float(GetWhole(value)); break;
        case Kind::Real: numbers[0] = float(GetReal(value)); break;
        case Kind::Colour: {
            auto colour = *static_cast<const Colour*>(value);
            numbers = {colour.r / 255.f, colour.g / 255.f, colour.b / 255.f, colour.a / 255.f};
            break;
        }
        case Kind::Record: {
            auto number = numbers.begin();
            // Runs without a bound of its own, so it must only be called for records for which
            // CountNumbers isn't 0.
            for(auto& field : members().fields) *number++ = float(field.type().GetReal(static_cast<const char*>(value) + field.offset));
            break;
        }
        default: break;
    }
    return numbers;
}

void Type::SetNumbers(void* value, const Numbers& numbers) const
{
    switch(kind) {
        case Kind::Bool: *static_cast<bool*>(value) = numbers[0] > .5f; break;
        // The limit keeps llround within 64 bits and also skips NaN, which fails the comparison.
        // Halves round away from zero, so 2.5 becomes 3; a result that doesn't fit the member
        // leaves the old value.
        case Kind::Whole: case Kind::Enumeration: if(std::abs(numbers[0]) < 1e18f) SetWhole(value, std::llround(numbers[0])); break;
        case Kind::Real: SetReal(value, numbers[0]); break;
        case Kind::Colour: {
            // Adding a half rounds to the nearest step: 0.5 gives 128, and 1 gives 255.5, cut to
            // 255. Clamping comes first, as an eased value may lie outside 0 to 1.
            auto part = [](float number) { return std::uint8_t(std::clamp(number, 0.f, 1.f) * 255 + .5f); };
            *static_cast<Colour*>(value) = {part(numbers[0]), part(numbers[1]), part(numbers[2]), part(numbers[3])};
            break;
        }
        case Kind::Record: {
            auto number = numbers.begin();
            // Needs the same limit as GetNumbers: more than four fields would read past the end of
            // `numbers`.
            for(auto& field : members().fields) field.type().SetReal(static_cast<char*>(value) + field.offset, *number++);
            break;
        }
        default: break;
    }
}

}
