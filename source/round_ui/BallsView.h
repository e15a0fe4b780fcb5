#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/Card.h"

namespace bingo {

// The balls that were called: the newest one large, the others move along the rail.
class BallsView : public Component {
public:
    void Clear();
    void SetCompact(bool value); // leaves the upper left corner free
    void CallNextNumber(const BallData& ball);

private:
    static void ShowCaller(SceneObject& caller, const BallData& ball);

    Ref<SceneObject> rail, newest, newestCaller;
    Ref<Sprite> newestBall;
    Ref<Label> newestLetter, newestNumber;
    Template<> ballPrefab;
    std::vector<Ref<SceneObject>> balls; // the newest first
    std::optional<BallData> last;
    float first = 0, size = 1; // place on the rail; of the newest ball
    std::size_t mostBalls = 10;

    BOOST_DESCRIBE_CLASS(BallsView, (Component), (), (), (rail, newest, newestCaller, newestBall, newestLetter, newestNumber, ballPrefab))
};

}
