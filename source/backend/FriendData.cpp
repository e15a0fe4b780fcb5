/*
 * Turns what the game server knows of a player into friend data. The avatar address carries
 * country and frame as parameters, which are split off here, and names are brought to a length
 * that fits.
 */
#include "backend/FriendData.h"
#include "core/PresentationConfig.h"
#include "engine/Text.h"

namespace bingo {

User UserFromAvatarUrl(const std::string& url, const FramesConfig& frames)
{
    constexpr std::string_view CountryMark = "?c=", FrameMark = "&f=";
    auto mark = url.find(CountryMark);
    if(mark == std::string::npos) mark = url.find("&c=");
    if(mark == std::string::npos) return {};
    // For "a.png?c=DE&f=3" the mark is at 5, the country runs from 8 to 10 and the frame is "3".
    // Without a frame mark, the country reaches to the end.
    auto country = mark + CountryMark.size(), end = std::min(url.find(FrameMark, country), url.size());
    auto frame = end < url.size() ? url.substr(end + FrameMark.size()) : "";
    return {url.substr(0, mark), url.substr(country, end - country), frames.AddressOf(frame)};
}

FriendData FriendFromProfile(const engine::GameServer::PlayerProfile& profile, const FramesConfig& frames)
{
    FriendData friendData{UserFromAvatarUrl(profile.AvatarUrl, frames), profile.PlayerId, profile.DisplayName, "", 1, {}};
    if(auto level = profile.Statistics.find("Level"); level != profile.Statistics.end()) friendData.Level = level->second;
    return friendData;
}

std::string GetDisplayName(const std::string& name)
{
    constexpr std::size_t Shortest = 3, Longest = 25;
    // Counts characters, not bytes: "Al" becomes "Al_", and 30 characters become 24 and an
    // ellipsis.
    auto characters = engine::Characters(name);
    if(characters.size() < Shortest) characters.resize(Shortest, U'_');
    if(characters.size() > Longest) characters = characters.substr(0, Longest - 1) + U'…';
    return engine::Utf8(characters);
}

}
