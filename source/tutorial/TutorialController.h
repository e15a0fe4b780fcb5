#pragma once
#include "core/Singleton.h"
#include "round/BingoRound.h"
#include "tutorial/TutorialStep.h"

namespace bingo {

class Game;
class GameController;
class MagicBallTutorial;
class MessagePopupController;
class Player;
class PopupController;

// The first tutorial: the owl takes a new player into a room, through a round that can't go wrong, and back to the lobby.
// He is asked first, and may decline. After the first level, he isn't asked.
class TutorialController : public Singleton<TutorialController> {
public:
    void Initialize();

    Task<bool> ProcessAsync(CancelToken token); // in the lobby: offers it where it is needed; true when it has begun
    void StartTutorial();
    void SkipTutorial();

    bool IsActive() const { return lesson.has_value(); }
    static bool IsTeaching() { return Lesson::IsRunning(); } // this, or one of the later lessons
    Event<> Completed; // or skipped

    inline static bool MeetsNewcomers = false; // true in the game; most tests and play scripts do without the tutorial

private:
    static constexpr int SkipTutorialAfterLevel = 1;

    Task<> Play();
    void ShowFirstPortal();
    Task<> SayFarewell();
    const char* ReasonToSkip() const; // none: the player is new
    Task<bool> AskNewcomer(CancelToken token); // true: he wants to be shown the game
    void End();
    void OnPopupShown(PopupController* popup);
    void OnGameInitialization(GameController& room, BingoRound::Setup& setup);
    void OnRoundBegins(BingoRound& round, const Game& game);
    Routine ShowCombinations();

    Ref<Player> player;
    Held<MagicBallTutorial> magicBallTutorial; // of the coming round
    std::optional<Lesson> lesson; // while it runs

    BOOST_DESCRIBE_CLASS(TutorialController, (Component), (), (), ())
};

Ref<MessagePopupController> ShowTutorialStartPopup(); // OK starts the tutorial
Ref<MessagePopupController> ShowTutorialCompletePopup();

}
