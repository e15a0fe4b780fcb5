/*
 * Serves fixed texts by key from one resource, which GetString parses when it first needs it and
 * then keeps. Read cuts the resource into lines and each line at its equals signs, using TakePiece
 * for both.
 */
#include "core/Localisation.h"
#include "engine/Format.h"
#include "engine/Resources.h"

namespace bingo {

namespace {

// The next piece up to the sign, or nothing at the end; empty ones are passed over.
std::string_view TakePiece(std::string_view& text, char sign)
{
    // With nothing but signs left, the search gives npos; the min turns that into the whole
    // length, so the view ends up empty.
    text.remove_prefix(std::min(text.find_first_not_of(sign), text.size()));
    auto piece = text.substr(0, text.find(sign));
    text.remove_prefix(std::min(piece.size() + 1, text.size()));
    return piece;
}

}

std::map<std::string, std::string> Localisation::Read(std::string_view text)
{
    std::map<std::string, std::string> strings;
    while(!text.empty()) {
        auto line = TakePiece(text, '\n');
        // The slashes count anywhere in a line, so a text that contains them is dropped whole.
        if(line.find("//") != std::string_view::npos) continue; // a comment
        auto key = TakePiece(line, '=');
        std::vector<std::string_view> pieces;
        while(!line.empty()) if(auto piece = TakePiece(line, '='); !piece.empty()) pieces.push_back(piece);
        if(pieces.empty()) continue;

        // Restores equals signs inside the text: "a=b=c" gives key "a" and text "b=c".
        auto joined = fmt::format("{}", fmt::join(pieces, "="));
        std::string value(engine::Trimmed(joined));
        for(std::size_t at; (at = value.find("\\n")) != std::string::npos;) value.replace(at, 2, "\n");
        // Of two lines with the same key, the first one stays.
        strings.try_emplace(std::string(engine::Trimmed(key)), value);
    }
    return strings;
}

std::string Localisation::GetString(const std::string& key)
{
    static std::map<std::string, std::string> strings;
    if(strings.empty()) strings = Read(engine::Resources::Text("Localization/eng").value_or(""));
    auto found = strings.find(key);
    return found == strings.end() ? "" : found->second;
}

}
