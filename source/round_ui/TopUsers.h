#pragma once
#include "engine/Grid.h"
#include "engine/Label.h"
#include "engine/Panel.h"
#include "engine/ScrollView.h"
#include "engine/Sprite.h"

namespace bingo {

using namespace engine;
class AvatarView;
struct UserData;

// Someone who got a bingo: his place, his name and his face.
class TopUserItemView : public Component {
public:
    void Initialize(const UserData& user, int position);
    void Announce(); // comes, stays a moment, and goes

private:
    Ref<Sprite> row;
    Ref<AvatarView> person;
    Optional<Panel> panel; // of one that is announced
    Ref<Label> name, place;
    BOOST_DESCRIBE_CLASS(TopUserItemView, (Component), (), (), (row, person, name, place, panel))
};

// All who got a bingo in this round, by their places. Who comes last is in sight.
class TopUsers : public Component {
public:
    void AddUser(const UserData& user, int position);
    void Clear();

private:
    Ref<ScrollView> view;
    Ref<Grid> grid;
    Template<TopUserItemView> itemPrefab;
    int lines = 3; // in sight
    BOOST_DESCRIBE_CLASS(TopUsers, (Component), (), (), (view, grid, itemPrefab, lines))
};

}
