#pragma once
#include "engine/Label.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;
class AvatarView;
struct UserData;

// Someone who got a bingo: his place, his face, his country, and where there is room for it, his name.
class TopUserItemView : public Component {
public:
    void Initialize(const UserData& user, int position);

private:
    Ref<AvatarView> person;
    Ref<Label> place;
    Ref<SceneObject> own; // the player himself stands out
    Optional<Label> name;
    BOOST_DESCRIBE_CLASS(TopUserItemView, (Component), (), (), (person, place, own, name))
};

// All who got a bingo in this round, by their places. The first ones fly in from where it is seen; later ones push the row
// on, so that the newest is in sight.
class TopUsers : public Component {
public:
    void AddUser(const UserData& user, int position);
    void Clear();

private:
    Ref<SceneObject> row, spawnPoint;
    Template<TopUserItemView> itemPrefab;
    int seen = 3;
    float itemWidth = 192;
    BOOST_DESCRIBE_CLASS(TopUsers, (Component), (), (), (row, spawnPoint, itemPrefab, seen, itemWidth))
};

}
