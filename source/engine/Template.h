#pragma once
#include "engine/SceneObject.h"

// A template is an XML file that says what objects there are and what their components' fields hold:
//
//   <MessagePopup also="Animator" extends="popups/frame" label="confirm/label">   a copy of the frame, with two more components
//       <Change name="title" text="Oh no"/>                                       of an object that the frame brought
//       <Sprite name="owl" at="-200 40" size="180 220" picture="owl"/>            what is new goes into the frame's "content"
//       <Button name="confirm" extends="widgets/button" click="OnConfirm"/>       calls the nearest component that has OnConfirm
//       <prizes count="5" icon="owl"/>                                            one entry of a list of records
//       <row><Label style="body"/></row>                                          a mould
//   </MessagePopup>
//
// A reference that isn't written leads to the nearest object below that has the field's name. What came with another
// template is named by its path. A field that several components have is written Sprite.colour.
namespace engine {

// A reference that data may leave out.
template<class T> class Optional : public Ref<T> {
public:
    using Ref<T>::Ref;
    Optional(const Ref<T>& other) : Ref<T>(other) {}
};

// An inert object, made from data: it can be asked questions and copied, and none of its hooks ever runs.
// Two moulds of one path are the same.
class Mould {
public:
    Mould() = default;
    explicit Mould(std::string path) : path(std::move(path)) {} // made when it is first followed
    explicit Mould(Held<SceneObject> object) : object(std::move(object)) {}
    static Mould None(const std::string& reason); // the text of the failure when it is followed

    explicit operator bool() const { return object || !path.empty(); }
    bool operator==(const Mould& other) const { return path == other.path && (!path.empty() || object == other.object); }
    const std::string& Path() const { return path; } // empty when it was written inside another template
    SceneObject& Object() const;

private:
    std::string path;
    mutable Held<SceneObject> object;
    std::shared_ptr<const std::string> reasonForNone;
};

// A mould whose object has the component T, and reads as that.
template<class T = SceneObject> class Template : public Mould {
public:
    using Target = T;
    using Mould::Mould;
    explicit Template(const Mould& mould) : Mould(mould) {}
    template<class U> requires std::convertible_to<U*, T*> Template(const Template<U>& other) : Mould(other) {}
    T* operator->() const { return &**this; }
    T& operator*() const
    {
        if constexpr(std::is_same_v<T, SceneObject>) return Object();
        else return *Object().template Get<T>();
    }
};

class Templates {
public:
    // A new inert object, from the file of that path: "popups/error". A failure names file and line.
    static Held<SceneObject> Make(const std::string& path);
    static bool Has(const std::string& path);
    static void Check(const std::string& path); // fails when anything is wrong with it or with the moulds that it names

    // Files ship in the resources. Content packs bring their own, under paths that begin with the pack's name and a slash:
    // the source gets the rest of the path. What has been made of a pack stays with its holders when the pack goes.
    using Source = std::function<std::optional<std::string>(const std::string& path)>;
    static void AddPack(const std::string& name, Source source);
    static void RemovePack(const std::string& name);
    static void Forget(); // all templates that were read; needed when the layers of the resources change
};

// Adds a copy of the mould's object to the scene. Its created hooks run inside the call.
Ref<SceneObject> Instantiate(const Mould& mould, Ref<SceneObject> parent = {});
template<class T> Ref<T> Instantiate(const Template<T>& mould, Ref<SceneObject> parent = {});

// The same, but at the parent's own place and on its layer.
Ref<SceneObject> AddChild(const Mould& mould, Ref<SceneObject> parent);
template<class T> Ref<T> AddChild(const Template<T>& mould, Ref<SceneObject> parent);

// Clones a live object with all below it. Fields that data can set are copied, and references inside the
// original lead to the copy's own objects.
Ref<SceneObject> Copy(const SceneObject& object, Ref<SceneObject> parent = {});
template<class T> Ref<T> Copy(const Ref<T>& component, Ref<SceneObject> parent = {}) { return Copy(component->Owner(), parent)->template Get<T>(); }

// ---------------------------------------------------------------------------------------------

template<class T> Ref<T> PartOf(const Ref<SceneObject>& object)
{
    if constexpr(std::is_same_v<T, SceneObject>) return object;
    else return object->template Get<T>();
}
template<class T> Ref<T> Instantiate(const Template<T>& mould, Ref<SceneObject> parent)
{
    return PartOf<T>(Instantiate(static_cast<const Mould&>(mould), parent));
}
template<class T> Ref<T> AddChild(const Template<T>& mould, Ref<SceneObject> parent)
{
    return PartOf<T>(AddChild(static_cast<const Mould&>(mould), parent));
}

}
