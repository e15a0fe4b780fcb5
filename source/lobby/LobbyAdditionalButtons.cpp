/*
 * Lays out the active children in a row. LateUpdate compares them with those of the last frame and
 * calls Reposition only when the list differs, so a changed width alone doesn't trigger it.
 */
#include "lobby/LobbyAdditionalButtons.h"
#include "engine/Class.h"

namespace bingo {

REGISTER(LobbyAdditionalButtons);

bool LobbyAdditionalButtons::IsThere(const SceneObject& door) const
{
    return door.IsActiveSelf()
        && (door.Get<Widget>() || std::ranges::any_of(door.Children(), &SceneObject::IsActiveSelf, &Held<SceneObject>::operator*));
}

void LobbyAdditionalButtons::LateUpdate()
{
    std::vector<const SceneObject*> there;
    for(auto& door : Owner().Children()) if(!(bar && door == &bar->Owner()) && IsThere(*door)) there.push_back(door.Get());
    if(there == shown) return;
    shown = std::move(there);
    Reposition();
}

void LobbyAdditionalButtons::Reposition()
{
    auto widthOf = [](const SceneObject& door) { auto widget = door.Get<Widget>(); return widget ? widget->Size().x : 0; };
    float broad = 0;
    int narrow = 0;
    for(auto door : shown)
        if(widthOf(*door) > apart) broad += widthOf(*door);
        else ++narrow;
    // The narrow buttons share what the broad ones leave: with a width of 1900, one button of 400
    // and ten narrow ones, each gets 150. The 1 avoids a division by zero.
    float each = std::min(apart, (width - broad) / float(std::max(narrow, 1))), all = broad + each * float(narrow);
    float begin = -all * OffsetOf(pivot).x, x = begin;
    for(auto& door : Owner().Children()) {
        if(std::ranges::find(shown, door.Get()) == shown.end()) continue;
        float own = widthOf(*door) > apart ? widthOf(*door) : each;
        // x runs along the left edges, so half of the share is added to reach the button's middle.
        door->SetPosition({x + own / 2, door->Position().y});
        x += own;
    }
    if(!bar) return;
    bar->SetSize({all + additionalBarWidth, bar->Size().y});
    bar->Owner().SetPosition({begin + all / 2, bar->Owner().Position().y});
}

}
