#include "round_ui/TopUsers.h"
#include "content/AvatarView.h"
#include "engine/Class.h"
#include "engine/Tween.h"
#include "engine/World.h"
#include "round/Card.h"

namespace bingo {

REGISTER(TopUserItemView);
REGISTER(TopUsers);

namespace {
constexpr int Medals = 3, InLine = 2;
}

void TopUserItemView::Initialize(const UserData& user, int position)
{
    bool hasMedal = position <= Medals; // its number is on it
    row->SetPicture(hasMedal ? fmt::format("winner_{}", position) : "winner_other");
    place->SetText(hasMedal ? "" : std::to_string(position));
    name->SetText(user.IsPlayer ? "You" : user.Name);
    name->SetStyle(hasMedal ? "paper" : "night");
    person->Show(user.AvatarUrl, user.FrameUrl, user.Country, user.HasDefaultAvatar);
}

void TopUserItemView::Announce()
{
    SetActive(true);
    panel->SetAlpha(1);
    Owner().SetScale(0.4f);
    ScaleTween::Begin(Owner(), 0.3f, {0.8f, 0.8f, 1})->SetEase(Ease::Back);
    AlphaTween::Begin(Owner(), 0.4f, 0, 2.4f);
}

void TopUsers::AddUser(const UserData& user, int position)
{
    AddChild(itemPrefab, Ref(&grid->Owner()))->Initialize(user, position);
    grid->Reposition();
    view->ForgetBounds();
    int hidden = std::max(0, (position + InLine - 1) / InLine - lines);
    SpringPanel::Begin(view->Owner(), {0, float(hidden) * grid->CellHeight()}, 8);
}

void TopUsers::Clear()
{
    for(auto& item : grid->GetChildList()) item->Destroy();
    view->ForgetBounds();
    SpringPanel::Begin(view->Owner(), {}, SpringPanel::AtOnce);
}

}
