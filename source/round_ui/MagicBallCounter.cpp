#include "round_ui/MagicBallCounter.h"
#include "core/AudioManager.h"
#include "engine/Class.h"
#include "engine/Panel.h"
#include "engine/Screen.h"
#include "engine/Tween.h"
#include "model/Player.h"
#include "round_ui/CardView.h"

namespace bingo {

REGISTER(MagicBallFlyItem);
REGISTER(DragItemCreator);
REGISTER(MagicBallsCounter);

// ---- The ball

void MagicBallFlyItem::OnDisabled()
{
    DragItem::OnDisabled();
    Vanish();
}

void MagicBallFlyItem::OnDragDropStart()
{
    Owner().SetScale(0.7f);
    ScaleTween::Begin(Owner(), 0.2f, {1, 1, 1})->SetEase(Ease::Back);
}

void MagicBallFlyItem::OnDrag(Vector2) { Owner().SetWorldPosition(screen.TouchPosition()); }

void MagicBallFlyItem::PlayDropOnCellAnimation(SceneObject& cell)
{
    isDroppedOnCell = true;
    Owner().SetParent(&cell, SceneObject::Keep::World);
    PositionTween::Begin(Owner(), dropOnCellTweenDuration, {})->SetEase(Ease::Out);
    ScaleTween::Begin(Owner(), dropOnCellTweenDuration, Owner().Scale() * 0.8f);
    // From now on, the cell shows the ball.
    AlphaTween::Begin(Owner(), 0.15f, 0, dropOnCellTweenDuration)->Finished.Add(this, &MagicBallFlyItem::Vanish);
}

void MagicBallFlyItem::FlyHome()
{
    ScaleTween::Begin(Owner(), 0.3f, {0.7f, 0.7f, 1});
    auto flight = PositionTween::Begin(Owner(), 0.3f, home);
    flight->SetEase(Ease::InOut);
    flight->Finished.Add(this, &MagicBallFlyItem::Vanish);
}

void DragItemCreator::OnDragDropStart()
{
    auto item = CreateItem();
    HandOver(item);
    ItemCreated(item);
}

// ---- The counter

void MagicBallsCounter::OnCreated()
{
    Player::Instance()->EntitiesChanged.Add(this, &MagicBallsCounter::OnEntitiesChanged);
    dragItemCreator->ItemCreated.Add(this, &MagicBallsCounter::OnItemCreated);
    hintGroup->SetActive(false);
    ShowCount();
}

void MagicBallsCounter::OnEntitiesChanged(const PlayerFields& fields, bool)
{
    if(fields.Contains(PlayerField::MagicBalls)) ShowCount();
}

void MagicBallsCounter::SetRoundActive(bool value)
{
    isRoundActive = value;
    hintGroup->SetActive(false);
    ShowCount();
}

void MagicBallsCounter::ShowCount()
{
    auto count = Player::Instance()->MagicBalls();
    counterLabel->SetText(std::to_string(count));
    dragItemCreator->SetEnabled(isRoundActive && count > 0);
}

void MagicBallsCounter::OnHintClick()
{
    AudioManager::PlaySound("StandardButtonClick");
    hint->SetText(Player::Instance()->MagicBalls() > 0 ? "Drag a ball onto any number!" : "Daily gifts bring you magic balls!");
    hintGroup->SetActive(true);
    hintGroup->SetScale(0.6f);
    ScaleTween::Begin(*hintGroup, 0.25f, {1, 1, 1})->SetEase(Ease::Back);
    hintGroup->Get<Panel>()->SetAlpha(1);
    AlphaTween::Begin(*hintGroup, 0.3f, 0, 3);
}

void MagicBallsCounter::OnItemCreated(Ref<MagicBallFlyItem> item)
{
    hintGroup->SetActive(false);
    item->DragDropFinished.Add(this, &MagicBallsCounter::OnDragDropFinished);
}

void MagicBallsCounter::OnDragDropFinished(MagicBallFlyItem* ball, Ref<SceneObject> surface)
{
    released = ball;
    releasedAt = ball->Owner().WorldPosition();
    if(auto cell = surface ? surface->Get<BingoCardCellUIController>() : nullptr) cell->ProcessMagicBallDrop();
    released = nullptr;
    if(!ball->IsDroppedOnCell()) ball->FlyHome();
}

void MagicBallsCounter::LandOn(SceneObject& cell)
{
    if(!released) return;
    auto ball = released;
    if(ball->IsDroppedOnCell()) {
        ball = dragItemCreator->CreateItem();
        ball->Owner().SetWorldPosition(releasedAt);
    }
    ball->PlayDropOnCellAnimation(cell);
}

}
