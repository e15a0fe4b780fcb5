#pragma once
#include "engine/Label.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;

class Game;
class Player;

// A room's puzzle: its picture, with a cover over each piece that the player doesn't have yet. The picture may lie in a pack
// of the room's, and comes when that is there.
class PuzzleView : public Component {
public:
    void Initialize(const Game& game, const Player& player); // none of a closed room; with the count, where the template says it
    void Show(const Game& game, int mask);
    void AddPart(int mask); // its cover goes before the player's eyes
    Vector3 PlaceOf(int mask) const; // of a single piece, in the world

private:
    void ShowPicture();
    void OnPackLoaded(const std::string&) { ShowPicture(); }

    std::string pictureName;
    Ref<Sprite> picture;
    Ref<SceneObject> covers;
    Optional<Label> countPuzzlePartsUILabel;
    std::map<int, Ref<Sprite>> parts; // the covers that are still there, by their piece
    BOOST_DESCRIBE_CLASS(PuzzleView, (Component), (), (), (picture, covers, countPuzzlePartsUILabel))
};

}
