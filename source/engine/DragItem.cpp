#include "engine/DragItem.h"
#include "engine/Screen.h"

namespace engine {

void DragItem::OnDragStart()
{
    dragged = true;
    if(auto collider = Get<Collider>()) collider->SetEnabled(false); // the finger looks through it
    OnDragDropStart();
}

void DragItem::OnDrag(Vector2 way)
{
    if(dragged) Owner().SetWorldPosition(Owner().WorldPosition() + Vector3(way));
}

void DragItem::OnDragEnd()
{
    if(!std::exchange(dragged, false)) return;
    auto surface = screen.ObjectAt(screen.TouchPosition());
    if(auto collider = Get<Collider>()) collider->SetEnabled(true);
    Held<DragItem> kept = this;
    OnDragDropRelease(surface);
    OnDragDropEnd();
}

void DragItem::HandOver(Ref<DragItem> other)
{
    dragged = false;
    if(auto collider = Get<Collider>()) collider->SetEnabled(true);
    screen.HandDragTo(&other->Owner());
    other->OnDragStart();
}

}
