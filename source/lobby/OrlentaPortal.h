#pragma once
#include "lobby/Portal.h"

namespace bingo {

class PackDoor;

// What opens a closed room. It stands beside the booth for a moment.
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

// A booth without a room's door behind it: a tap on an open one leads straight in. A closed one says itself how it is opened,
// and one whose room isn't on the device yet asks for the download.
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
