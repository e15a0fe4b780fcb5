/*
 * Makes up a person from a number below Count. LooksOf gives name, country, face and frame, and
 * LevelOf the level; Profile and Data both build on these two, so they agree about a person. The
 * dice are seeded anew in each call, from the number and, for the figures in Data, also from the
 * seed, so the same inputs give the same person again. Find turns an id back into its number. The
 * config is held by reference and must outlive the object.
 */
#include "backend/SimulatedPlayers.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "engine/Codecs.h"
#include "engine/Format.h"
#include "model/CountryCodes.h"
#include "model/GameFlow.h"
#include "model/PuzzlesUtility.h"
#include <random>

namespace bingo {

namespace {

constexpr int NamesInCountry = 5;
struct Home {
    const char* country;
    std::array<const char*, NamesInCountry> names;
};
constexpr std::array homes{
    Home{"GB", {"Amelia", "Oliver", "Poppy", "Harry", "Florence"}}, Home{"US", {"Madison", "Tyler", "Savannah", "Mason", "Brooke"}},
    Home{"FR", {"Camille", "Hugo", "Manon", "Théo", "Élodie"}}, Home{"DE", {"Lena", "Jonas", "Frieda", "Moritz", "Katharina"}},
    Home{"ES", {"Lucía", "Álvaro", "Carmen", "Pablo", "Inés"}}, Home{"IT", {"Giulia", "Matteo", "Chiara", "Lorenzo", "Bianca"}},
    Home{"PL", {"Zofia", "Jakub", "Hania", "Piotr", "Kasia"}}, Home{"NL", {"Sanne", "Daan", "Fleur", "Bram", "Lotte"}},
    Home{"SE", {"Astrid", "Erik", "Saga", "Nils", "Maja"}}, Home{"NO", {"Ingrid", "Magnus", "Solveig", "Henrik", "Thea"}},
    Home{"FI", {"Aino", "Eero", "Helmi", "Onni", "Venla"}}, Home{"DK", {"Freja", "Mikkel", "Karla", "Rasmus", "Signe"}},
    Home{"PT", {"Beatriz", "Tiago", "Leonor", "Duarte", "Matilde"}}, Home{"BR", {"Larissa", "Thiago", "Juliana", "Rafael", "Camila"}},
    Home{"MX", {"Ximena", "Diego", "Valeria", "Emiliano", "Renata"}}, Home{"AR", {"Martina", "Santiago", "Julieta", "Facundo", "Delfina"}},
    Home{"CA", {"Charlotte", "Liam", "Avery", "Wyatt", "Maëlle"}}, Home{"AU", {"Matilda", "Jack", "Isla", "Cooper", "Ruby"}},
    Home{"IE", {"Aoife", "Cillian", "Saoirse", "Conor", "Niamh"}}, Home{"CZ", {"Tereza", "Ondřej", "Eliška", "Vojta", "Barbora"}},
    Home{"HU", {"Réka", "Bence", "Lili", "Máté", "Zsófi"}}, Home{"TR", {"Elif", "Emre", "Zeynep", "Kerem", "Defne"}},
    Home{"IN", {"Ananya", "Arjun", "Priya", "Rohan", "Diya"}}, Home{"JP", {"Yui", "Haruto", "Sakura", "Ren", "Hina"}},
};
// 24 countries with 5 names each make 120 people, so each number has its own pair of country and
// name. Another country needs a new Count, too.
static_assert(homes.size() * NamesInCountry == SimulatedPlayers::Count);

// Neighbours in the list come from all over the world.
const Home& HomeOf(int number) { return homes[std::size_t(number) % homes.size()]; }

// As people call themselves in a game: "Freja", "Freja K.", "Freja85".
std::string NameOf(int number)
{
    // The number must be from 0 to 119, or the index leaves the five names. Number 85 has place 85
    // % 24 = 13, Brazil, and name 85 / 24 = 3, "Rafael".
    std::string name = HomeOf(number).names[std::size_t(number) / homes.size()];
    // Three of seven people keep the plain name. The initial runs from A to W, the digits from 61
    // to 99. For 85, 85 % 7 is 1 and 425 % 23 is 11, which gives "Rafael L.".
    switch(number % 7) {
    case 1: case 4: return name + ' ' + char('A' + number * 5 % 23) + '.';
    case 2: return name + std::to_string(61 + number * 13 % 39);
    case 5: return LowerCase(name) + "_bingo";
    default: return name;
    }
}

// Both ends are included, and min must not be above max. The standard fixes the engine's numbers
// but not those of its distributions, so the plain remainder keeps results the same on every
// platform.
int Between(std::mt19937_64& dice, int min, int max) { return min + int(dice() % std::uint64_t(max - min + 1)); }

// Neighbours have different faces. Nobody has the player's own face, so that he can see who has beaten him.
PersonalDataFields LooksOf(int number, const BingoConfig& config, const std::string& playersFace)
{
    // Seeded by the number alone, so the frame doesn't change with the fair's seed.
    std::mt19937_64 dice{std::uint64_t(number)};
    PersonalDataFields personal;
    personal.CurrentName = NameOf(number);
    personal.CountryCode = HomeOf(number).country;
    auto& images = config.ImagesConfiguration;
    std::vector<std::string> faces;
    for(int i = 1; i <= images.defaultImagesCount; ++i)
        if(auto face = Format(images.defaultImageUrlTemplate, {i}); face != playersFace) faces.push_back(face);
    // The second term moves countrymen apart. With 12 faces, numbers 0, 24 and 48 would all get
    // face 0; so they get 0, 1 and 2.
    if(!faces.empty()) personal.CurrentAvatar = faces[(std::size_t(number) + std::size_t(number) / homes.size()) % faces.size()];
    auto& frames = config.FramesConfig.Frames;
    auto frame = std::size_t(Between(dice, 0, int(frames.size()))); // one more than there are: no frame
    personal.Frame = frame < frames.size() ? frames[frame].FileName : "";
    return personal;
}

}

std::string AvatarUrl(const PersonalData& personal)
{
    auto country = personal.CountryCode.empty() ? CountryCodes::Unknown : personal.CountryCode;
    // A picture address with a query of its own is continued with "&", as a second "?" wouldn't
    // start a new one.
    bool hasQuery = personal.CurrentAvatar.find('?') != std::string::npos;
    return personal.CurrentAvatar + (hasQuery ? "&c=" : "?c=") + country + "&f=" + personal.Frame;
}

// Depends on nothing but the number, which lets Find build its table once for all fairs.
std::string SimulatedPlayers::IdOf(int number) { return UpperCase(Sha256(fmt::format("simulated:{}", number)).substr(0, 16)); }

std::optional<int> SimulatedPlayers::Find(const std::string& playerId)
{
    // Built at the first call and kept. An id that isn't in it belongs to none of these people.
    static const auto numbers = [] {
        std::map<std::string, int> all;
        for(int number = 0; number < Count; ++number) all[IdOf(number)] = number;
        return all;
    }();
    auto found = numbers.find(playerId);
    return found == numbers.end() ? std::nullopt : std::optional(found->second);
}

// People of one level are neighbours, so that they sit together in a round.
int SimulatedPlayers::LevelOf(int number) const
{
    // Gives 15 groups of eight and levels from 5 below the player's to 9 above, but at least 1.
    // With seed 7 and player's level 10, number 20 is in group 2: (7 + 2) % 15 = 9, so the level
    // is 10 - 5 + 9 = 14.
    constexpr int OneLevel = 8, Levels = Count / OneLevel, Below = 5;
    return std::max(1, playersLevel - Below + int((seed + std::uint64_t(number / OneLevel)) % Levels));
}

GameServer::PlayerProfile SimulatedPlayers::Profile(int number) const
{
    PersonalData personal;
    personal.SetValues(LooksOf(number, config, playersFace));
    auto level = LevelOf(number);
    return {IdOf(number), personal.CurrentName, AvatarUrl(personal), {{"Level", level}, {"LevelMonthly", level}}, {}};
}

PlayerData SimulatedPlayers::Data(int number) const
{
    // The order of the rolls below matters: a new one in between changes all figures after it.
    std::mt19937_64 dice{seed * 31 + std::uint64_t(number)};
    PlayerData data;
    data.PersonalData.SetValues(LooksOf(number, config, playersFace));

    int level = LevelOf(number);
    data.Experience.Level = level;
    data.Experience.LevelVIP = std::max(1, level / Between(dice, 3, 8));
    auto progress = [&](int atLevel, XPMode mode) {
        // From 5 to 95 percent of what the next level needs, so the bar is neither empty nor full.
        // Multiplying before dividing keeps the precision: 40 percent of 250 is 10000 / 100 = 100.
        return std::int64_t(Between(dice, 5, 95)) * config.LevelsConfig.GetRequestExpForLevelUp(mode, atLevel) / 100;
    };
    data.Experience.Value = progress(level, XPMode::Classic);
    data.Experience.ValueVIP = progress(data.Experience.LevelVIP, XPMode::VIP);

    auto& statistic = data.Statistic;
    // Each figure follows from the one before, so they fit together. Level 10 with rolls of 8, 2
    // and 30 gives 80 rounds, 160 cards and 48 bingos.
    statistic.RoundsPlayed = level * Between(dice, 6, 14);
    statistic.CardsPlayed = statistic.RoundsPlayed * Between(dice, 2, 3);
    statistic.Bingo = statistic.CardsPlayed * Between(dice, 25, 55) / 100;
    statistic.SetLaunchDay(opening - TimeSpan::Days(Between(dice, 20, 900)));

    // Without a game flow the person has no puzzles. These rolls come last, so the number of open
    // games doesn't affect the figures above.
    if(GameContext::GameFlow)
        for(auto& game : GameContext::GameFlow->AllGames())
            // Often complete: a puzzle has only 12 pieces.
            if(game->Level() <= level) data.Puzzles[game->Name] = PuzzlesUtility::GetMaskByPuzzlesCount(Between(dice, 1, 14));
    return data;
}

}
