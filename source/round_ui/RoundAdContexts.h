#pragma once
#include "monetization/OffersManager.h"
#include "progression/QuestBoard.h"

namespace bingo {

class Game;

// On a weak device what is offered after a round has the screen to itself. These bring the player back from it: into his
// room, or to the lobby if he has chosen that, with word of the room that his new level has opened.
class FinishRoundAdContext : public IAdContext {
public:
    FinishRoundAdContext(Ref<Game> unlockedGame, bool goesToLobby) : unlockedGame(unlockedGame.Get()), goesToLobby(goesToLobby) {}
    void Restore() override { BringBack().Forget(); }

private:
    Task<> BringBack();
    Held<Game> unlockedGame; // may be none
    bool goesToLobby;
};

// Or into his quest: to its map, or straight on in the room where he was.
class QuestAdContext : public IAdContext {
public:
    QuestAdContext(RoomCoordinates room, bool needToLoadQuestLobby) : roomCoordinates(room), needToLoadQuestLobby(needToLoadQuestLobby) {}
    void Restore() override;

private:
    RoomCoordinates roomCoordinates;
    bool needToLoadQuestLobby;
};

}
