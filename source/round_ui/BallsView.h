#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/Card.h"

namespace bingo {

// The balls that were called: the newest one large, the others move along the rail.
class BallsView : public Component {
public:
    static constexpr int MostBalls = 11;
    void Clear();
    void CallNextNumber(const BallData& ball);

private:
    Ref<SceneObject> rail, newest;
    Ref<Sprite> newestBall;
    Ref<Label> newestLetter, newestNumber;
    Template<> ballPrefab;
    std::vector<Ref<SceneObject>> balls; // the newest first
    std::optional<BallData> last;

    BOOST_DESCRIBE_CLASS(BallsView, (Component), (), (), (rail, newest, newestBall, newestLetter, newestNumber, ballPrefab))
};

}
