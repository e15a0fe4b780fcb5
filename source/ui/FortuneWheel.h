#pragma once
#include "core/RewardItems.h"
#include "engine/Figure.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;

class RewardView;

// A wheel that makes a reward larger. The popup around it decides what is won, and the wheel stops there. Then it shows the
// prize, and the button that takes it. Template: widgets/fortune_wheel.
class FortuneWheel : public Component {
public:
    void Show(const std::vector<std::string>& sectors); // the texts on the sectors; they repeat until the disc is full
    void Spin(int sector, const RewardItems& prize);    // once
    bool IsSpinning() const { return isSpinning; }
    Event<> Stopped; // and the prize is shown

protected:
    void OnCreated() override;

private:
    void Stop();

    Ref<SceneObject> disc, spinButton, invitation, prize;
    Ref<RewardView> prizeView;
    Ref<Figure> owl;
    Template<> sector;
    int sectorsCount = 1;
    bool isSpinning = false;

    BOOST_DESCRIBE_CLASS(FortuneWheel, (Component), (), (), (disc, spinButton, invitation, prize, prizeView, owl, sector))
};

}
