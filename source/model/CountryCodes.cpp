/*
 * Parses a text resource into countries once, on first use, and searches that shared list from
 * start to end for each lookup; the flag helper works apart from it and asks the sprite which
 * pictures it has.
 */
#include "model/CountryCodes.h"
#include "engine/Resources.h"
#include "engine/Sprite.h"
#include <sstream>

namespace bingo {

// A line is the code, a separator, the name, and a last sign that ends it.
const std::vector<Country>& CountryCodes::Countries()
{
    static const auto countries = [] {
        std::vector<Country> all;
        std::istringstream lines(engine::Resources::Text("CountryCodes").value_or(""));
        // "DE;Germany." has 11 characters: the code is the first 2, the name the 7 from index 3.
        // Lines of 4 characters or fewer leave no name and are skipped.
        for(std::string line; std::getline(lines, line);)
            if(line.size() > 4) all.push_back({line.substr(0, 2), line.substr(3, line.size() - 4)});
        return all;
    }();
    return countries;
}

bool CountryCodes::IsSupported(const std::string& code)
{
    return !code.empty() && std::ranges::find(Countries(), code, &Country::Code) != Countries().end();
}

std::string CountryCodes::NameOf(const std::string& code)
{
    auto found = std::ranges::find(Countries(), code, &Country::Code);
    return found == Countries().end() ? "" : found->Name;
}

void FlagSpriteHelper::Apply(engine::Ref<engine::Sprite> sprite, const std::string& countryCode)
{
    if(!sprite) return;
    // Read before the picture changes and put back after it, so the flag keeps its dimensions.
    auto size = sprite->Size();
    sprite->SetPicture(sprite->HasPicture(countryCode) ? countryCode : CountryCodes::Unknown);
    sprite->SetSize(size);
}

}
