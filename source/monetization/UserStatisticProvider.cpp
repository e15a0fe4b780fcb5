/*
 * Writes a plain text report on the application, the device and the player. GetSmallUserStatistic
 * gathers the ids from the running services and passes them, with the player and the rooms, to
 * GetSmallStatistic, which puts the text together with the help of the two Describe functions.
 */
#include "monetization/UserStatisticProvider.h"
#include "backend/PlayFabManager.h"
#include "core/Application.h"
#include "core/GameContext.h"
#include "engine/Json.h"
#include "engine/Platform.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "system/CloudMessagingManager.h"
#include "system/EMail.h"

namespace bingo {

std::string GetSmallUserStatistic()
{
    // Application and PlayFabManager must exist by now, as both are used without a check.
    UserStatisticProvider who{.modes = Application::Instance()->Mode(), .cloudMessagingDeviceId = CloudMessagingManager::DeviceId(),
        .deviceUniqueIdentifier = engine::Platform::DeviceId(), .playFabId = PlayFabManager::Instance()->PlayFabId(),
        .playFabUserURL = EMail::PlayerPage()};
    return who.GetSmallStatistic(Player::Instance(), GameContext::GameFlow);
}

namespace {

std::string Describe(const ApplicationModes& modes)
{
    std::string text = modes.main == ApplicationMode::Light ? "Light" : modes.main == ApplicationMode::Full ? "Full" : "WithoutConsent";
    // Only what is switched off or reduced is added: full mode without friends reads "Full,
    // Friends off".
    if(modes.playfabMode == PlayfabMode::Disabled) text += ", PlayFab off";
    if(modes.notificationsMode == NotificationsMode::Disabled) text += ", Notifications off";
    if(modes.friendsMode == FriendsMode::Disabled) text += ", Friends off";
    if(modes.offersMode != OffersMode::Full) text += modes.offersMode == OffersMode::Light ? ", Offers light" : ", Offers off";
    return text;
}

std::string NamesUpTo(int level, const GameFlow::Games_& games)
{
    // The limit is inclusive: at level 5, a room of level 5 is listed.
    std::string names;
    for(auto& game : games)
        if(game->Level() <= level) names += (names.empty() ? "" : ", ") + game->Name;
    return names;
}

std::string Describe(Player& player, engine::Ref<GameFlow> rooms)
{
    auto& statistic = player.Statistic();
    auto& experience = player.Experience();
    std::string text = fmt::format("Player created: {}({} days ago), Level: {}, LevelVIP: {}, Coins: {}, Bingo Chips: {}, Boosters: ",
        statistic.GetLaunchDayTime().Format("dd.MM.yyyy"), statistic.GetDays(), experience.Level, experience.LevelVIP, player.Coins(),
        player.Bingo());
    // The comma starts empty and is exchanged only when a count isn't 0, so the powerups left out
    // don't leave stray commas.
    for(const char* comma = ""; auto& [type, count] : player.Powerups())
        if(count) text += fmt::format("{}{} - {}", std::exchange(comma, ", "), EnumName(type), count);
    if(!rooms) return text;
    // Each list has its own measure: VIP rooms go by LevelVIP, the others by Level.
    return text + ",\n Portals: " + NamesUpTo(experience.Level, rooms->Games())
        + ",\n Portals VIP: " + NamesUpTo(experience.LevelVIP, rooms->GamesVIP());
}

}

std::string UserStatisticProvider::GetSmallStatistic(engine::Ref<Player> player, engine::Ref<GameFlow> rooms) const
{
    std::string text = "Application: " + Describe(modes) + "\nUserInfo: \nCloudMessagingDeviceId: " + cloudMessagingDeviceId
        + "\nDeviceUniqueIdentifier: " + deviceUniqueIdentifier + "\nPlayFabId: " + playFabId + "\n";
    if(!playFabUserURL.empty()) text += "PlayFabUserURL: " + playFabUserURL + "\n";
    // A player that isn't initialised yet is reported like a missing one, and nothing more is read
    // from it.
    return text + (player && player->IsInitialized() ? Describe(*player, rooms) : "player == null");
}

}
