#pragma once
#include "core/ApplicationModes.h"
#include "engine/Object.h"

namespace bingo {

class GameFlow;
class Player;

// Facts about the player for his mails to the support, as plain text.
struct UserStatisticProvider {
    ApplicationModes modes;
    std::string cloudMessagingDeviceId, deviceUniqueIdentifier, playFabId;
    std::string playFabUserURL; // the player's page in the server's console, when that is known

    std::string GetSmallStatistic(engine::Ref<Player> player, engine::Ref<GameFlow> rooms) const;
};
std::string GetSmallUserStatistic(); // of the player himself

}
