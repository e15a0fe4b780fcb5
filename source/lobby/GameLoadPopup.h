#pragma once
#include "engine/Button.h"
#include "ui/PopupController.h"

namespace bingo {

class Game;

// A popup that leads into a room. What the room needs may still have to be downloaded: then the popup asks, shows how far
// the download has come, and lets the player in as soon as all is there.
class GameLoadPopupController : public AnimatedPopupController {
public:
    bool IsPlay() const { return isPlay; } // the answer: he goes in
    void OnPlayClick() { StartGameOrPreload(); }

protected:
    void Initialize(Ref<Game> newGame) { game = newGame; }
    void LetIn(); // once the room is open to the player: the way in, or the question whether it may be downloaded
    virtual void Play();
    virtual void ShowPlayButton(bool isShown) { playButton->SetActive(isShown); }

    Ref<Game> game;

private:
    void StartGameOrPreload();

    Ref<Button> playButton;
    bool isPlay = false;

    BOOST_DESCRIBE_CLASS(GameLoadPopupController, (AnimatedPopupController), (OnPlayClick), (), (playButton))
};

}
