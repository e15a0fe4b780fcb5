#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"
#include "round/Card.h"

namespace bingo {

class AvatarView;

// A called ball in the colour of its column. A magic ball shows who has thrown it.
class BingoBall : public Component {
public:
    void SetData(const BallData& ball);

private:
    Ref<Label> number;
    Optional<Label> letter;
    Ref<AvatarView> caller;
    std::string magicPicture; // if empty, a magic ball looks like the others

    BOOST_DESCRIBE_CLASS(BingoBall, (Component), (), (), (number, letter, caller, magicPicture))
};

// The balls that were called: the newest one large, the others move along the rail.
class BallsView : public Component {
public:
    virtual void Clear();
    virtual void Lie(float left, float right, bool isSmall); // isSmall: the newest ball leaves the corner free
    virtual void CallNextNumber(const BallData& ball);

protected:
    void ShowNewest(const BallData& ball);
    static constexpr float Apart = 164;
    std::size_t mostBalls = 10; // besides the newest one

private:
    void DropOldest(); // when the rail is full

    Ref<SceneObject> rail, newest;
    Ref<Sprite> plate; // on which they roll
    Ref<BingoBall> newestBall;
    Template<BingoBall> ballPrefab;
    std::vector<Ref<BingoBall>> balls; // the newest first
    std::optional<BallData> last;
    float size = 1; // of the newest ball

    BOOST_DESCRIBE_CLASS(BallsView, (Component), (), (), (rail, newest, plate, newestBall, ballPrefab))
};

}
