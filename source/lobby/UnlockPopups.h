#pragma once
#include "lobby/GameLoadPopup.h"

namespace bingo {

class CuePopupController;
class MessagePopupController;

// Tells the player that his new level has unlocked a room. He can enter it at once.
class UnlockLocationPopupController : public GameLoadPopupController {
public:
    void Initialize(Ref<Game> game);
    void Show() override;

protected:
    void Play() override;
    void OnCloseClicked() override;
    void OnDownloadStateChanged(PackDoor::State state) override;

private:
    void OnStartLoading() { GameLoadPopupController::Play(); }

    Ref<RoomBooth> booth;
    Ref<SceneObject> closeButton; // closes the popup without entering

    BOOST_DESCRIBE_CLASS(UnlockLocationPopupController, (GameLoadPopupController), (), (), (booth, closeButton))
};
Ref<UnlockLocationPopupController> ShowUnlockedLocationPopup(Ref<Game> unlockedGame, PopupMode mode);

// Asks the player whether he wants to unlock a room with keys. True: it is unlocked now.
Task<bool> UnlockRoomWithKeys(Held<Game> game, int keysCountToUnlock, CancelToken token);

Ref<MessagePopupController> ShowUnlockRoomWithKeys(Ref<Game> game, int keysCountToUnlock);
Ref<CuePopupController> ShowUnlockSuccessful(Ref<Game> game);

}
