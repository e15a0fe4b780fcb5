#pragma once
#include "core/ApplicationModes.h"
#include "core/Singleton.h"

namespace bingo {

class BingoConfig;
class GameFlow;
class Player;
struct Managers;

// The club with rooms of its own. While the catalogue has no lobby for it, there is no club and nobody is in it.
class VIPManager : public Singleton<VIPManager> {
public:
    void Initialize(const Managers& managers, Ref<Player> player, PlayfabMode mode, Ref<BingoConfig> config, Ref<GameFlow> gameFlow);

    bool IsGameSupportVIP() const { return false; }
    bool InVIPClub() const { return false; }

    BOOST_DESCRIBE_CLASS(VIPManager, (Component), (), (), ())
};

}
