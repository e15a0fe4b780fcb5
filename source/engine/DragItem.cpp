#include "engine/DragItem.h"
#include "engine/Screen.h"

namespace engine {

void DragItem::OnDragStart()
{
    dragged = true;
    if(auto collider = Get<Collider>()) collider->SetEnabled(false); // so that the finger finds what lies below it
    OnDragDropStart();
}

void DragItem::OnDrag(Vector2 way)
{
    if(dragged) Owner().SetWorldPosition(Owner().WorldPosition() + Vector3(way));
}

bool DragItem::LetGo()
{
    if(!std::exchange(dragged, false)) return false;
    if(auto collider = Get<Collider>()) collider->SetEnabled(true);
    return true;
}

void DragItem::OnDragEnd()
{
    auto surface = screen.ObjectAt(screen.TouchPosition());
    if(!LetGo()) return;
    Held<DragItem> kept = this;
    OnDragDropRelease(surface);
    OnDragDropEnd();
}

void DragItem::OnDisabled() { LetGo(); }

void DragItem::HandOver(Ref<DragItem> other)
{
    LetGo();
    screen.HandDragTo(&other->Owner());
    other->OnDragStart();
}

}
