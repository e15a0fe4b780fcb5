#pragma once
#include "core/Singleton.h"

namespace bingo {

class BingoConfig;
class GameFlow;
class IAnalyticHelper;
class Player;
struct Managers;

// The quests: rooms with tasks, for some days. The configuration has none yet, so none is ever selected or played.
class QuestManager : public Singleton<QuestManager> {
public:
    void Initialize(const Managers& managers, Ref<Player> player, Ref<GameFlow> gameFlow, Ref<BingoConfig> config, Ref<IAnalyticHelper> analytic);
    void SetConfig(Ref<BingoConfig>) {}

    bool IsPlayingQuestGame() const { return false; }
    bool ProcessEndOfRound() { return false; } // true: the player goes back to the quest's lobby
    void LoadQuestLobby() {}

    BOOST_DESCRIBE_CLASS(QuestManager, (Component), (), (), ())
};

}
