#pragma once
#include "content/PackDoor.h"
#include "lobby/Portal.h"
#include "ui/PopupController.h"

namespace bingo {

class Game;
enum class ScenarioLocation;

// A popup that leads into a room. What the room needs may still have to be downloaded: then the popup asks, shows how far
// the download has come, and lets the player in as soon as all is there.
class GameLoadPopupController : public AnimatedPopupController {
public:
    bool IsPlay() const { return isPlay; } // the answer: he goes in
    int PlayersCount() const { return playersCount; } // who are inside: the round is played with as many
    void OnPlayClick() { download->Enter(); }
    int SetDepth(int depth) override;

protected:
    void Initialize(Ref<Game> game);
    bool LetIn(); // here is the way in; false: first the player is asked whether the room may be downloaded
    virtual void Play();
    virtual void ShowPlayButton(bool isShown);
    virtual void OnDownloadStateChanged(PackDoor::State state);

    int playersCount = 0;
    Held<Game> game; // stays as it is shown, also when a new configuration brings others

private:
    void OnOpened() { Play(); }

    Optional<Button> playButton;
    Ref<PackDoor> download;
    bool isPlay = false;

    BOOST_DESCRIBE_CLASS(GameLoadPopupController, (AnimatedPopupController), (OnPlayClick), (), (playButton, download))
};

// Nothing but the way in, when the player has chosen already: it begins at once, and goes by itself.
class RoomLoadingPopupController : public GameLoadPopupController {
public:
    void Initialize(Ref<Game> game);

protected:
    void OnFirstFrame() override;

private:
    Ref<RoomBooth> booth;

    BOOST_DESCRIBE_CLASS(RoomLoadingPopupController, (GameLoadPopupController), (), (), (booth))
};
Ref<RoomLoadingPopupController> ShowRoomLoadingPopup(Ref<Game> game, PopupMode mode);

// On the way into a special room: when it is there, a video opens it, or the VIP club.
class WatchAdToPlayExoticPopupController : public RoomLoadingPopupController {
public:
    void OnWatchAdClick();
    void OnVipClick();

protected:
    void Play() override { watchAdButton->SetActive(true); }

private:
    Task<> ShowOffer(ScenarioLocation location);

    Ref<SceneObject> watchAdButton;

    BOOST_DESCRIBE_CLASS(WatchAdToPlayExoticPopupController, (RoomLoadingPopupController), (OnWatchAdClick, OnVipClick), (), (watchAdButton))
};
Ref<WatchAdToPlayExoticPopupController> ShowWatchAdToPlayExotic(Ref<Game> game, PopupMode mode);

}
