#pragma once
#include "engine/Widget.h"

namespace bingo {

using namespace engine;

// Screens are laid out for a phone, 2560 units wide. On a narrower screen, such as a tablet's, this makes the whole object
// smaller and keeps it at the given side.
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
