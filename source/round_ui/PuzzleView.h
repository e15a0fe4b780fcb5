#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

class Game;
class Player;

// A room's puzzle: a picture, with a cover over each piece that the player doesn't have yet. Some
// pictures have to be downloaded first.
class PuzzleView : public Component {
public:
    void Initialize(const Game& game, const Player& player, bool isLocked); // a locked room has no pieces
    void Show(const Game& game, int mask);
    void AddPart(int mask); // removes its cover with an animation
    Vector3 PlaceOf(int mask) const; // of a single piece, in world coordinates

private:
    void ShowPicture();
    void OnPackLoaded(const std::string&) { ShowPicture(); }

    std::string pictureName;
    Ref<Sprite> picture;
    Ref<SceneObject> covers;
    Optional<Label> countPuzzlePartsUILabel;
    std::map<int, Ref<Sprite>> parts; // the remaining covers, by piece
    BOOST_DESCRIBE_CLASS(PuzzleView, (Component), (), (), (picture, covers, countPuzzlePartsUILabel))
};

}
