#pragma once
#include "engine/Sprite.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

// The tabs over a panel. The selected one joins the panel's frame, the others stand behind it.
class Tabs : public Component {
public:
    Event<int> Shown;
    void Show(int tab);
    void OnTabClick();

private:
    std::vector<Ref<Sprite>> buttons;
    BOOST_DESCRIBE_CLASS(Tabs, (Component), (OnTabClick), (), (buttons))
};

}
