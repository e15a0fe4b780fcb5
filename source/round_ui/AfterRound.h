#pragma once
#include "engine/Task.h"
#include "model/StickerShop.h"
#include "round/RoundRewards.h"

namespace bingo {

class BingoRound;
class GameController;

// What follows a round that is over and paid: one popup after the other, until the player may choose his next cards. A
// feature that has something to tell him then has a row in the table of AfterRound.cpp; here it reads what has happened,
// and leaves word for the rows after it.
struct AfterRound : Object {
    Ref<GameController> Room;
    Ref<BingoRound> Round;
    RoundParams Params;
    Ref<const RoundRewards> Rewards;
    std::optional<OpenedStickerPack> StickerPack; // of his cards
    int OldLevel = 0;
    bool ShowsRoundOver = false;   // it ended without a win of his last card
    CancelToken Token;             // he has left the room

    bool WasX2Reward = false;      // an advertisement has doubled it
    bool LeadsToQuest = false;     // the quest's room is done
    bool GoesToLobby = false;      // as soon as he has seen all
    bool IsLeaving = false;        // he is on his way to another place already

    Task<> ShowResults(); // all that it has brought
    Task<> ShowWayOn();   // what is offered to him then, and the place that waits for him
    static bool IsShowing() { return isShowing; } // something of it: what else there is to tell waits for its row

private:
    struct Failure { const char *key, *text; };
    struct Step { Task<> (*Show)(Ref<AfterRound>); Failure failure; };
    static constexpr Failure NoRewards{"error_round_rewards", "Error showing round rewards:"}, NoMore{"error_additional_popups", "Error processing additional popups:"};
    static const std::vector<Step> results, wayOn;
    Task<> Show(const std::vector<Step>& steps);

    static inline bool isShowing = false;
};

}
