/*
 * Places an object for the current screen and shows the parts that belong to its layout.
 */
#include "round_ui/RoundPlace.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(RoundPlace);

void RoundPlace::Stand(const RoundFrame& frame)
{
    // Only places far from the centre move outwards: with 200 more units, x = -1100 becomes -1300,
    // but 500 stays.
    auto hold = [](float at, float nearEdge, float more) { return std::abs(at) < nearEdge ? at : at + std::copysign(more, at); };
    auto at = frame.IsNarrow ? narrow : wide;
    Owner().SetWorldPosition(Vector3(frame.Origin->LocalToWorld({hold(at.x, 600, frame.More.x), hold(at.y, 400, frame.More.y)})));
    Owner().SetScale(frame.IsNarrow ? narrowScale : wideScale);
    if(whenWide) whenWide->SetActive(!frame.IsNarrow);
    if(whenNarrow) whenNarrow->SetActive(frame.IsNarrow);
}

}
