#pragma once
#include "engine/Task.h"
#include "model/StickerShop.h"
#include "round/RoundRewards.h"

namespace bingo {

class BingoRound;
class GameController;

// Shows the popups after a round, one after the other, until the player can choose his next cards. The rewards are paid by
// then. Each feature with a popup has a row in the tables of AfterRound.cpp. The rows share the members of this struct: what
// has happened in the round, and what the rows before have changed.
struct AfterRound : Object {
    Ref<GameController> Room;
    Ref<BingoRound> Round;
    RoundParams Params;
    Ref<const RoundRewards> Rewards;
    std::optional<OpenedStickerPack> StickerPack; // that the cards have brought
    int OldLevel = 0;
    bool ShowsRoundOver = false;   // "Round over" is shown first
    CancelToken Token;             // cancelled when the player leaves the room

    bool WasX2Reward = false;      // an advertisement has doubled the rewards
    bool LeadsToQuest = false;     // to the quest's map, because its room is done
    bool GoesToLobby = false;      // after the last popup
    bool IsLeaving = false;        // another scene is loading, so no more popups come

    Task<> ShowResults(); // rewards and news of the round
    Task<> ShowWayOn();   // an offer, and then the next place
    static bool IsShowing() { return isShowing; } // other popups wait while this is true

private:
    struct Failure { const char *key, *text; };
    struct Step { Task<> (*Show)(Ref<AfterRound>); Failure failure; };
    static constexpr Failure NoRewards{"error_round_rewards", "Error showing round rewards:"},
        NoMore{"error_additional_popups", "Error processing additional popups:"};
    static const std::vector<Step> results, wayOn;
    Task<> Show(const std::vector<Step>& steps);

    static inline bool isShowing = false;
};

}
