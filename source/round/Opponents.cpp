/*
 * Fills the seats of a room with opponents and describes the player in the same form. Users known
 * from the server come first, and invented ones take the seats that are left. Real opponents keep
 * their country, avatar and frame, but get a name from the shuffled list here. Cards are left
 * empty.
 */
#include "round/Opponents.h"
#include "backend/PlayFabManager.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/MathUtility.h"
#include "engine/Format.h"
#include "model/CountryCodes.h"
#include "model/Looks.h"
#include "model/Player.h"

namespace bingo {

namespace {

const std::vector<std::string> names{"Hazel", "Bruno", "Mira", "Otis", "Poppy", "Felix", "Ida", "Juno", "Leo", "Nell", "Oskar", "Pia",
    "Quinn", "Rosa", "Theo", "Wanda", "Alma", "Basil", "Cleo", "Dora", "Emil", "Flora", "Gus", "Hugo", "Ivy", "Jasper", "Kira", "Lotte",
    "Milo", "Nora", "Olive", "Percy", "Ruby", "Silas", "Tilda", "Ulla", "Vera", "Wilma", "Yara", "Zeno"};

// One of the game's own avatars, but never the player's: he should see who has beaten him.
std::string GetOtherImage(const ImagesConfiguration& images)
{
    auto player = Player::Instance();
    auto own = player && player->IsInitialized() ? player->PersonalData().CurrentAvatar : "";
    // The loop below draws again until the image differs from the player's. It needs more than one
    // default image, because a single one would come up forever.
    auto image = images.GetDefaultImage();
    while(image == own && images.defaultImagesCount > 1) image = images.GetDefaultImage();
    return image;
}

// All frames are equally likely, and so is having none.
std::string GetRandomFrame(const FramesConfig& config)
{
    // An index equal to the size stands for no frame: with 4 frames, 0 to 3 pick one and 4 gives
    // none.
    auto index = std::size_t(MathUtility::GetRandom(0, int(config.Frames.size())));
    return index < config.Frames.size() ? config.AddressOf(config.Frames[index].FileName) : "";
}

}

std::vector<std::shared_ptr<UserData>> SeatOpponents(int count, const BingoConfig& config, bool allKnown)
{
    // This comes before the early return, so a round without opponents resets the number too.
    GameContext::CurrentGamePlayerCount = -1; // the number that the lobby showed is for one round only
    std::vector<std::shared_ptr<UserData>> seats;
    if(count <= 0) return seats;
    auto known = PlayFabManager::Instance() ? PlayFabManager::Instance()->LastUsers() : std::vector<User>();
    // With 3 seats and 5 known users, the first 3 stay. With allKnown all 5 are seated, and the
    // loop at the end adds nobody.
    if(!allKnown && known.size() > std::size_t(count)) known.resize(std::size_t(count));
    auto called = names;
    MathUtility::ShuffleNumbers(called);
    auto seat = [&](const User& user, bool hasDefaultAvatar) {
        // The number of seats taken so far picks the name, so names are distinct until all 40 are
        // used; the 41st seat starts over with 40 % 40 = 0.
        seats.push_back(std::make_shared<UserData>(UserData{called[seats.size() % called.size()], user.Country, user.Avatar, user.Frame,
            hasDefaultAvatar, false, {}}));
    };
    auto defaultImage = engine::Format(config.ImagesConfiguration.defaultImageUrlTemplate, {""});
    for(auto& user : known) seat(user, user.Avatar.find(defaultImage) != std::string::npos);
    // An invented opponent borrows the country of a random known user, so the mix of countries
    // resembles the real one. Without known users there is nothing to draw from.
    while(int(seats.size()) < count)
        seat({GetOtherImage(config.ImagesConfiguration),
            known.empty() ? CountryCodes::Unknown : MathUtility::SelectRandomValue(known).Country, GetRandomFrame(config.FramesConfig)}, true);
    return seats;
}

std::shared_ptr<UserData> SeatPlayer(Ref<Player> player, const BingoConfig& config)
{
    auto& personal = player->PersonalData();
    auto frame = config.FramesConfig.AddressOf(New<Looks>(config, player)->Frame());
    return std::make_shared<UserData>(UserData{personal.CurrentName, personal.CountryCode, personal.CurrentAvatar, frame, true, true, {}});
}

}
