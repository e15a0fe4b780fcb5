#pragma once
#include "content/PackDoor.h"
#include "lobby/Portal.h"
#include "ui/PopupController.h"

namespace bingo {

class Game;
enum class ScenarioLocation;

// A popup that leads into a room. If the room's packs are missing, the popup asks the player, shows
// the download, and then lets him in.
class GameLoadPopupController : public AnimatedPopupController {
public:
    bool IsPlay() const { return isPlay; } // the player enters the room
    int PlayersCount() const { return playersCount; } // shown as players in the room; the first round has as many
    void OnPlayClick() { download->Enter(); }
    int SetDepth(int depth) override;

protected:
    void Initialize(Ref<Game> game);
    bool LetIn(); // shows the play button; false: the room must be downloaded first
    virtual void Play();
    virtual void ShowPlayButton(bool isShown);
    virtual void OnDownloadStateChanged(PackDoor::State state);

    int playersCount = 0;
    Held<Game> game; // kept, because a new configuration can replace it

private:
    void OnOpened() { Play(); }

    Optional<Button> playButton;
    Ref<PackDoor> download;
    bool isPlay = false;

    BOOST_DESCRIBE_CLASS(GameLoadPopupController, (AnimatedPopupController), (OnPlayClick), (), (playButton, download))
};

// Only shows the download of a room that the player has already chosen. It starts and closes by itself.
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

// Before a special room: after the download, the player watches a video or joins the VIP club to enter.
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
