#pragma once
#include "engine/Template.h"
#include "engine/Widget.h"

namespace engine { class ScrollView; }

namespace bingo {

using namespace engine;

// An object that is used again and again, such as a row of a long list or a called ball.
class PoolableObject : public Component {
public:
    const Mould& Template() const { return made; } // what it was made from
    void SetTemplate(Mould value) { made = std::move(value); }
    bool FreeToUse() const { return isFree; }
    void Use();
    virtual void Free(); // hides it, but leaves it where it is

private:
    Mould made;
    bool isFree = true;
    BOOST_DESCRIBE_CLASS(PoolableObject, (Component), (), (), ())
};

// Keeps all objects that it has made, and makes a new one only when none of the same template is free.
template<class T> class Pool {
public:
    explicit Pool(std::size_t capacity = 0) { objects.reserve(capacity); }

    const std::vector<Ref<T>>& Objects() const { return objects; }

    Ref<T> GetObject(const Template<T>& mould, Ref<SceneObject> parent = {}) // in use, at the parent's origin
    {
        std::erase_if(objects, [](auto& object) { return !object || object->Owner().IsDestroyed(); }); // gone with their screen
        auto found = std::ranges::find_if(objects, [&](auto& object) { return object->FreeToUse() && object->Template() == mould; });
        Ref<T> taken = found == objects.end() ? objects.emplace_back(Create(mould, parent)) : *found;
        if(parent) {
            taken->Owner().SetParent(parent, SceneObject::Keep::World);
            taken->Owner().SetPosition({});
            taken->Owner().SetLayerBelow(parent->Layer());
        }
        taken->Use();
        return taken;
    }

    Ref<T> Create(const Template<T>& mould, Ref<SceneObject> parent = {})
    {
        Ref<T> made = parent ? AddChild(mould, parent) : Instantiate(mould);
        made->SetTemplate(mould);
        return made;
    }

    void Clear() { objects.clear(); }

private:
    std::vector<Ref<T>> objects;
};

// Helpers for the scroll views of long lists.
class UIScrollViewUtilities {
public:
    static void ResetScrollView(ScrollView& scrollView);
    static bool IsContentSizeBiggerViewSize(ScrollView& scrollView, bool invalidateBounds);
};

}
