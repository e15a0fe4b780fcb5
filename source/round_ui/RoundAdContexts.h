#pragma once
#include "monetization/OffersManager.h"
#include "progression/QuestBoard.h"

namespace bingo {

class Game;

// On weak devices, the offer after a round has its own scene. These classes bring the player back from it. This one leads to
// his room, or to the lobby if he has chosen that, and then announces the room that his new level has unlocked.
class FinishRoundAdContext : public IAdContext {
public:
    FinishRoundAdContext(Ref<Game> unlockedGame, bool goesToLobby) : unlockedGame(unlockedGame.Get()), goesToLobby(goesToLobby) {}
    void Restore() override { BringBack().Forget(); }

private:
    Task<> BringBack();
    Held<Game> unlockedGame; // optional
    bool goesToLobby;
};

// Back to the quest: to its map, or to the room where the player was.
class QuestAdContext : public IAdContext {
public:
    QuestAdContext(RoomCoordinates room, bool needToLoadQuestLobby) : roomCoordinates(room), needToLoadQuestLobby(needToLoadQuestLobby) {}
    void Restore() override;

private:
    RoomCoordinates roomCoordinates;
    bool needToLoadQuestLobby;
};

}
