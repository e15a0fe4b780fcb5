#pragma once
#include "core/Singleton.h"
#include "model/PlayerField.h"
#include "round/BingoRound.h"
#include "round/ProgressData.h"

namespace bingo {

class Game;
class PopupController;
struct OfferFinishedEventArgs;

// What the player does, told in the kinds of goals that it counts for. It watches every round, and what he owns. Whether it
// counts for a certain goal, the goal decides.
class TasksCounter : public Singleton<TasksCounter> {
public:
    using Amounts = std::map<std::string, std::int64_t>; // by kind
    Event<const Amounts&, const std::string&> Counted;   // and the room's scene; none: he is outside

    // A goal is reached when what has brought it was shown to its end: a round's rewards, something that he has been given, a level.
    enum class Moment { RoundRewards, Balance, NewLevel };
    Event<Moment> MomentCame;

    void Initialize(); // there is a player
    void RememberBalances(); // what he has now was won before

    static const std::vector<std::string>& Kinds(); // that there are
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
    bool isOfQuest = false, isPattern = false, powerUpWasUsed = false;
    int bingos = 0;

    BOOST_DESCRIBE_CLASS(TasksCounter, (Component), (), (), ())
};

}
