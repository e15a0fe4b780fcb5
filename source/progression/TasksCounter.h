#pragma once
#include "core/Singleton.h"
#include "model/PlayerField.h"
#include "round/BingoRound.h"
#include "round/ProgressData.h"

namespace bingo {

class Game;
class PopupController;
struct OfferFinishedEventArgs;

// Watches the rounds and the player's balances, and reports how much he has done for each kind of goal. Each goal then decides
// whether it counts.
class TasksCounter : public Singleton<TasksCounter> {
public:
    using Amounts = std::map<std::string, std::int64_t>; // by kind
    Event<const Amounts&, const std::string&> Counted;   // and the room's scene; empty outside of a room

    // A goal is completed only after the popup that tells of its cause: a round's rewards, a gift or purchase, or a new level.
    enum class Moment { RoundRewards, Balance, NewLevel };
    Event<Moment> MomentCame;

    void Initialize(); // needs the player
    void RememberBalances(); // what the player has now doesn't count

    static const std::vector<std::string>& Kinds();
    static bool IsKnown(const std::string& kind);
    static Moment MomentOf(const std::string& kind);

private:
    void OnRoundBegins(BingoRound& newRound, const Game& game);
    void OnCellProfited(int card, GridPosition at, const PowerUpData* powerUp, BingoRound::Why why);
    void OnCardBingo(int card, int place);
    void OnPowerUpWasUsed(PowerUpType type);
    void OnLootArrived(int card, IProgressData::Step won);
    void OnFinished(bool);
    void OnPlayerChanged(const PlayerFields&, bool isExternal);
    void OnPopupHidden(PopupController* popup);
    void OnOfferFinished(const OfferFinishedEventArgs&) { MomentCame(Moment::Balance); }
    void OnLevelLoaded();

    Amounts owned;
    int level = 0, levelVIP = 0;
    bool wasLevelShown = false;

    Ref<BingoRound> round; // the last one, with what was done in it
    std::string room, scene;
    std::vector<std::string> loots;
    bool hasOwnLoots = false, isPattern = false, powerUpWasUsed = false;
    int bingos = 0;

    BOOST_DESCRIBE_CLASS(TasksCounter, (Component), (), (), ())
};

}
