#pragma once
#include "core/Singleton.h"
#include "round/BingoRound.h"

namespace bingo {

class Game;
class GameController;
class MagicBallTutorial;
class MessagePopupController;
class Player;
class PopupController;

// A new player's first evening: the owl takes him into a room, through a round that can't go wrong, and back. He may go on
// alone at any time. Who has played a round already isn't asked again.
class TutorialController : public Singleton<TutorialController> {
public:
    void Initialize();

    Task<bool> ProcessAsync(CancelToken token); // in the lobby: offers it to who needs it; true when it has begun
    void StartTutorial();
    void SkipTutorial();

    bool IsActive() const { return isActive; }
    static bool IsTeaching() { return Instance() && Instance()->IsActive(); }
    Event<> Completed; // or skipped

    inline static bool MeetsNewcomers = false; // the game does; most tests and play scripts are about something else

private:
    static constexpr int SkipTutorialAfterLevel = 1;

    Task<> Play();
    bool KnowsTheGame() const;
    void End();
    void OnPopupShown(PopupController* popup);
    void OnGameInitialization(GameController& room, BingoRound::Setup& setup);
    void OnRoundBegins(BingoRound& round, const Game& game);
    Routine ShowCombinations();

    Ref<Player> player;
    Held<MagicBallTutorial> magicBallTutorial; // of the coming round
    bool isActive = false;

    BOOST_DESCRIBE_CLASS(TutorialController, (Component), (), (), ())
};

Ref<MessagePopupController> ShowTutorialStartPopup(); // Ok: he would like to be shown around
Ref<MessagePopupController> ShowTutorialCompletePopup();

}
