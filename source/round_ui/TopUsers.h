#pragma once
#include "engine/Label.h"
#include "engine/Template.h"

namespace bingo {

using namespace engine;
class AvatarView;
struct UserData;

// Somebody who got a bingo: place, avatar, country, and in some templates the name.
class TopUserItemView : public Component {
public:
    void Initialize(const UserData& user, int position);

private:
    Ref<AvatarView> person;
    Ref<Label> place;
    Ref<SceneObject> own; // highlights the player himself
    Optional<Label> name;
    BOOST_DESCRIBE_CLASS(TopUserItemView, (Component), (), (), (person, place, own, name))
};

// Everybody who got a bingo in this round, by place. When the row is full, it moves on to show the newest one.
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
