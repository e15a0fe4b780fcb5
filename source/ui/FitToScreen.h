#pragma once
#include "engine/Widget.h"

namespace bingo {

using namespace engine;

// Screens are laid out for a phone, 2560 units wide. On a narrower one, a tablet, its object gets smaller as a whole and
// keeps to the given side.
class FitToScreen : public Component {
public:
    static constexpr float LaidOutFor = 2560;

protected:
    void OnCreated() override;

private:
    void Fit();
    Pivot side = Pivot::Centre; // Top, Bottom or neither
    BOOST_DESCRIBE_CLASS(FitToScreen, (Component), (), (), (side))
};

}
