#pragma once
#include "lobby/Portal.h"

namespace bingo {

class PackDoor;

// Shows beside a locked booth, for a moment, how to unlock the room.
class TooltipView : public Component {
public:
    Event<> UnlockClick;
    void Setup(int requiredLevel, int price);
    void OnUnlockClick() { UnlockClick(); }

private:
    Routine Leave();

    Ref<Label> tooltipLabel, tooltipUnlockKeyLabel;
    float duration = 5;

    BOOST_DESCRIBE_CLASS(TooltipView, (Component), (OnUnlockClick), (), (tooltipLabel, tooltipUnlockKeyLabel, duration))
};

// The other edition's booth. A tap enters an open room without a popup. A locked booth shows how to unlock it, and one whose
// room isn't on the device yet asks for the download.
class OrlentaPortal : public Portal {
public:
    void Setup(Ref<Game> game, int keysCountToUnlock) override;
    void ShowTooltip();

protected:
    void UpdateLock() override;

private:
    void OnUnlockClick();

    Ref<TooltipView> tooltip;
    Ref<PackDoor> download;

    BOOST_DESCRIBE_CLASS(OrlentaPortal, (Portal), (), (), (tooltip, download))
};

}
