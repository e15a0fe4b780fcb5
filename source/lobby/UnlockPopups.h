#pragma once
#include "lobby/GameLoadPopup.h"

namespace bingo {

class CuePopupController;
class MessagePopupController;

// The player's new level has opened a room: he can go there at once, or later.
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
    Ref<SceneObject> closeButton; // he goes there later

    BOOST_DESCRIBE_CLASS(UnlockLocationPopupController, (GameLoadPopupController), (), (), (booth, closeButton))
};
Ref<UnlockLocationPopupController> ShowUnlockedLocationPopup(Ref<Game> unlockedGame, PopupMode mode);

// The player spends keys on a room that isn't open to him yet, if he has them and says yes.
Task<bool> UnlockRoomWithKeys(Held<Game> game, int keysCountToUnlock, CancelToken token);

Ref<MessagePopupController> ShowUnlockRoomWithKeys(Ref<Game> game, int keysCountToUnlock);
Ref<CuePopupController> ShowUnlockSuccessful(Ref<Game> game);

}
