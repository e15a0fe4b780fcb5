#pragma once
#include "content/AvatarView.h"

namespace bingo {

class Player;
class PlayerTexturesCache;

// Shows the player himself, and follows what he chooses. If his picture can't be found any more, the guest's replaces it.
class PlayerView : public AvatarView {
protected:
    void OnCreated() override;

private:
    void Check();
    void OnAvatarMissing();

    Ref<Player> player;
    Ref<PlayerTexturesCache> cache;
    bool hasNewGuest = false;

    BOOST_DESCRIBE_CLASS(PlayerView, (AvatarView), (), (), ())
};

}
