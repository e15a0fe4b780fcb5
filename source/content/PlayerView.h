#pragma once
#include "content/AvatarView.h"

namespace bingo {

class Player;
class PlayerTexturesCache;

// The player himself. The view follows what he chooses; a picture that can't be found any more is replaced by his guest's.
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
