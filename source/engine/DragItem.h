#pragma once
#include "engine/Collider.h"
#include "engine/Template.h"

namespace engine {

// Something that follows the finger and is let go over something else. The derived class decides what comes of it.
class DragItem : public Component, public TouchListener {
public:

    // The finger goes on with another item, without lifting. For an object that only gives out items.
    void HandOver(Ref<DragItem> other);

    bool WantsDrag(Vector2) override { return IsEnabled(); }
    void OnDragStart() override;
    void OnDrag(Vector2 way) override;
    void OnDragEnd() override;

protected:
    void OnDisabled() override; // an item that vanishes under the finger is dropped nowhere
    virtual void OnDragDropStart() {}
    virtual void OnDragDropRelease(Ref<SceneObject> /*surface, or nothing*/) {}
    virtual void OnDragDropEnd() {}

private:
    bool LetGo();

    bool dragged = false;
    BOOST_DESCRIBE_CLASS(DragItem, (Component), (), (), ())
};

}
