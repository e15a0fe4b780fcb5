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

// A new player's first evening: the owl takes him into a room, through a round that can't go wrong, and back. He may decline
// before. Past the first level he isn't asked.
class TutorialController : public Singleton<TutorialController> {
public:
    void Initialize();

    Task<bool> ProcessAsync(CancelToken token); // in the lobby: offers it where it is needed; true when it has begun
    void StartTutorial();
    void SkipTutorial();

    bool IsActive() const { return lesson.has_value(); }
    static bool IsTeaching() { return Lesson::IsRunning(); } // this, or one of the later lessons
    Event<> Completed; // or skipped

    inline static bool MeetsNewcomers = false; // the game does; most tests and play scripts are about something else

private:
    static constexpr int SkipTutorialAfterLevel = 1;

    Task<> Play();
    void ShowFirstPortal();
    Task<> SayFarewell();
    const char* ReasonToSkip() const; // none: he is new here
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

Ref<MessagePopupController> ShowTutorialStartPopup(); // Ok: he would like to be shown around
Ref<MessagePopupController> ShowTutorialCompletePopup();

}
