/*
 * Fills a row with the bingo winners of a round. AddUser places each item by its position, counted
 * from 1, and shifts the row once the positions go beyond the visible ones, until Clear empties
 * it.
 */
#include "round_ui/TopUsers.h"
#include "content/AvatarView.h"
#include "core/FormatUtility.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "round/Card.h"

namespace bingo {

REGISTER(TopUserItemView);
REGISTER(TopUsers);

void TopUserItemView::Initialize(const UserData& user, int position)
{
    place->SetText(FormatUtility::PlaceNumber(position));
    if(name) name->SetText(user.IsPlayer ? "You" : user.Name);
    person->Show(user.AvatarUrl, user.FrameUrl, user.Country, user.HasDefaultAvatar);
    own->SetActive(user.IsPlayer);
}

void TopUsers::AddUser(const UserData& user, int position)
{
    constexpr float Seconds = 0.5f;
    auto item = AddChild(itemPrefab, row);
    item->Initialize(user, position);
    float x = float(position - 1) * itemWidth;
    auto from = row->WorldToLocal(Vector2(spawnPoint->WorldPosition()));
    // Early places slide in from the spawn point, later ones stand in their slot while the row
    // moves. With 3 seen and a width of 192, position 5 stands at 768 and the row goes to -384.
    item->Owner().SetPosition(position <= seen ? Vector3(from) : Vector3(x, 0));
    PositionTween::Begin(item->Owner(), Seconds, {x, 0})->SetEase(Ease::Out);
    PositionTween::Begin(*row, Seconds, {-float(std::max(0, position - seen)) * itemWidth, 0})->SetEase(Ease::Out);
}

void TopUsers::Clear()
{
    for(auto& item : row->Children()) item->Destroy();
    // Brings the row back to its start, or the next first place would appear shifted.
    PositionTween::Begin(*row, 0, {});
}

}
