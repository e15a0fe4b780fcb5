/*
 * Turns template paths into objects in three stages: the text of a file becomes a plan, the plan
 * becomes one inert mould, and each use takes a copy of the mould. Plans and moulds stay in one
 * static library until their pack is removed or Forget is called. Reading a plan can ask PlanOf
 * for the templates that it extends, so the library also holds the stack of paths being read. A
 * copy is made in two passes, first the whole tree and then the fields, because a reference may
 * lead to an object that comes later in the tree.
 */
#include "engine/Template.h"
#include "engine/Files.h"
#include "engine/Log.h"
#include "engine/Resources.h"
#include "engine/TemplateFile.h"
#include "engine/World.h"

namespace engine {

// ---- Files

namespace {

// The size limit is 4,194,304 bytes. The chain is measured before a path joins it, so 31 reads can
// be nested and the 32nd fails.
constexpr std::size_t LargestFile = 4 << 20, LongestChain = 30; // templates of packs are data from outside

struct Library {
    // The key is the path plus one '^' for each read of the same path that was under way. A
    // std::map never moves its elements, so the references that PlanOf returns outlast later
    // insertions.
    std::map<std::string, ObjectPlan> plans;
    std::map<std::string, Held<SceneObject>> moulds;
    std::map<std::string, Templates::Source> packs;
    std::vector<std::string> loading;
};
Library& Loaded()
{
    static auto& library = *new Library; // never destroyed, since the scene's last objects may still need it
    return library;
}

bool IsSafe(const std::string& path)
{
    return !path.empty() && path[0] != '/' && path.find("..") == std::string::npos && path.find('\\') == std::string::npos;
}

// A path whose first part names a pack goes to that pack alone, without falling back to the
// resources. A pack has no layers, so it has nothing to give when `under` isn't 0.
std::optional<std::string> ReadFile(const std::string& path, int under = 0)
{
    if(!IsSafe(path)) return {};
    auto& packs = Loaded().packs;
    auto slash = path.find('/');
    auto pack = packs.find(path.substr(0, slash));
    if(pack != packs.end() && slash != std::string::npos) return under ? std::nullopt : pack->second(path.substr(slash + 1));
    auto content = Resources::Find(path + ".xml", under);
    return content ? std::optional(content->Read()) : std::nullopt;
}

const ObjectPlan& PlanOf(const std::string& path, const TemplatePlace& asker)
{
    auto& library = Loaded();
    // While "popups/error" is being read, a request for the same path gets under = 1 and the key
    // "popups/error^", and the search moves one layer down. A circle of templates ends the same
    // way: at some depth no layer is left and the read fails.
    auto under = int(std::ranges::count(library.loading, path)); // a layer's template may extend the one that it hides
    auto key = path + std::string(std::size_t(under), '^');
    auto known = library.plans.find(key);
    if(known != library.plans.end()) return known->second;
    auto fail = [&](const std::string& what) {
        // MouldOf and Check ask with an empty place, which has no file to name.
        if(asker.file) asker.Fail(what);
        throw TemplateError(what);
    };
    if(library.loading.size() > LongestChain) fail(fmt::format("too many templates extend each other up to {}", path));
    auto text = ReadFile(path, under);
    if(!text) fail(under ? fmt::format("the template {} extends itself", path) : fmt::format("there is no template {}", path));
    if(text->size() > LargestFile) fail(fmt::format("the template {} is too large", path));

    struct Loading {
        explicit Loading(const std::string& path) { Loaded().loading.push_back(path); }
        // The path has to leave the stack after a failure too, or the next request for it would
        // look one layer too low.
        ~Loading() { Loaded().loading.pop_back(); }
    } loading(path);
    // The template is read before anything is stored, so a failed read leaves no plan behind and
    // is tried again next time.
    return library.plans.emplace(key, ReadTemplate(path, *text, PlanOf)).first->second;
}

// The one inert object of a path that all copies are taken from.
const Held<SceneObject>& MouldOf(const std::string& path)
{
    auto& known = Loaded().moulds[path];
    std::vector<MouldPromise> later;
    // If this throws, an empty entry stays in the map and the next call tries again. The promises
    // are dropped, since a mould named by its path is made when it is first followed.
    if(!known) known = MakeObject(PlanOf(path, {}), later);
    return known;
}

template<class T> void ForgetPack(std::map<std::string, T>& all, const std::string& name)
{
    // The slash keeps a pack "ab" from taking the entries of "abc/card" with it.
    std::erase_if(all, [&](auto& entry) { return entry.first.starts_with(name + "/"); });
}

}

Mould Mould::None(const std::string& reason)
{
    Mould none;
    none.reasonForNone = std::make_shared<const std::string>(reason);
    return none;
}

SceneObject& Mould::Object() const
{
    if(!*this && reasonForNone) throw TemplateError(*reasonForNone);
    // The mould keeps its own hold on the object, so one that was followed before Forget goes on
    // with the former object.
    if(!object) object = MouldOf(path);
    return *object;
}

// This doesn't parse the file, so a template with errors in it counts as there.
bool Templates::Has(const std::string& path) { return Loaded().plans.count(path) || ReadFile(path); }

void Templates::Check(const std::string& path)
{
    std::set<std::string> seen;
    std::vector<MouldPromise> promises;
    MakeObject(PlanOf(path, {}), promises);
    // The list grows while it is walked, hence the index and the copied promise: a reference into
    // the vector could dangle after MakeObject adds to it.
    for(std::size_t i = 0; i < promises.size(); ++i) {
        auto promise = promises[i];
        auto& plan = PlanOf(promise.path, promise.place);
        std::vector<MouldPromise> none;
        // Promises of a path are followed up only the first time, so two moulds that name each
        // other don't keep the loop going. The object is still made each time, because every field
        // may ask for another class.
        auto object = MakeObject(plan, seen.insert(promise.path).second ? promises : none);
        if(!Refer(*promise.reference, nullptr, *object)) promise.place.Fail(fmt::format("{} isn't of the class that the field takes", promise.path));
    }
}

void Templates::AddPack(const std::string& name, Source source)
{
    // This drops what was read under the same name before, or the new source would be hidden by
    // old plans and moulds.
    RemovePack(name);
    Loaded().packs[name] = std::move(source);
}

void Templates::RemovePack(const std::string& name)
{
    ForgetPack(Loaded().plans, name);
    ForgetPack(Loaded().moulds, name);
    Loaded().packs.erase(name);
}

void Templates::Forget()
{
    Loaded().plans.clear();
    Loaded().moulds.clear();
}

// ---- Copies

namespace {

// Whether a value can hold references or wired operations, which a copy has to turn to its own objects.
bool Refers(const Type& type)
{
    static std::unordered_map<const Type*, bool> known;
    auto [entry, isNew] = known.emplace(&type, false); // for a type that contains itself, its other parts decide
    if(!isNew) return entry->second;
    // What a mould holds doesn't count, so Turn never goes into it.
    bool refers = type.kind == Type::Kind::Reference || type.kind == Type::Kind::Event
        || (type.inner && type.kind != Type::Kind::Mould && Refers(type.inner()));
    if(type.members) for(auto& field : type.members().fields) refers = refers || Refers(field.type());
    // Looked up again, as the recursion may have added entries and a rehash makes `entry` invalid.
    return known[&type] = refers;
}

class Copier {
public:
    Held<SceneObject> Copy(const SceneObject& object)
    {
        auto made = CopyObject(object, nullptr);
        // By now `copies` knows the whole tree, so a field of the first component can be turned to
        // the last child.
        for(auto& [from, to] : components) CopyFields(*from, *to);
        return made;
    }

private:
    Held<SceneObject> CopyObject(const SceneObject& object, SceneObject* parent)
    {
        auto copy = New<SceneObject>(object.Name());
        copies[&object] = copy.Get();
        if(parent) copy->SetParent(parent);
        copy->SetPosition(object.Position());
        copy->SetTurn(object.Turn());
        copy->SetScale(object.Scale());
        copy->SetLayer(object.Layer());
        copy->SetActive(object.IsActiveSelf());
        for(auto& component : object.Components()) {
            auto type = Class::Of(*component);
            if(!type) {
                // The skipped component isn't in `copies`, so references to it go on leading to
                // the original.
                LogWarning("a copy of {} lacks a component whose class isn't registered", object.Name());
                continue;
            }
            auto made = type->make();
            made->SetEnabled(component->IsEnabled());
            copies[component.Get()] = made.Get();
            components.emplace_back(component.Get(), made.Get());
            copy->Add(made, type->steps);
        }
        for(auto& child : object.Children())
            if(!child->IsDestroyed()) CopyObject(*child, copy.Get());
        return copy;
    }

    void CopyFields(const Component& from, Component& to)
    {
        // Field offsets count from the start of the complete object. dynamic_cast to void finds
        // that address even where the Component base lies further in.
        auto source = static_cast<const char*>(dynamic_cast<const void*>(&from));
        auto target = static_cast<char*>(dynamic_cast<void*>(&to));
        for(auto& field : Class::Of(from)->members.fields) {
            field.copy(target + field.offset, source + field.offset);
            if(Refers(field.type())) Turn(field.type(), target + field.offset);
        }
    }

    // What referred to something that was copied now refers to the copy.
    void Turn(const Type& type, void* value)
    {
        switch(type.kind) {
            case Type::Kind::Reference: {
                // A target outside the copied tree isn't found, and the reference keeps the value
                // that was just copied.
                auto copy = copies.find(type.target(value));
                if(copy != copies.end()) type.refer(value, copy->second);
                break;
            }
            case Type::Kind::Event: {
                // The wires are moved out first, so that the event starts empty and is filled anew
                // while the former ones are walked. A click wired to the original popup's
                // OnConfirm gets the copied popup's OnConfirm, found by its name.
                auto former = std::exchange(*static_cast<Event<>*>(value), {});
                former.ForEachWire([&](Object* target, const void* operation) {
                    auto copy = copies.find(target);
                    auto component = dynamic_cast<Component*>(copy == copies.end() ? target : copy->second);
                    Wire(*static_cast<Event<>*>(value), *component, static_cast<const Members::Operation*>(operation)->name);
                });
                break;
            }
            case Type::Kind::Record:
                for(auto& field : type.members().fields)
                    if(Refers(field.type())) Turn(field.type(), static_cast<char*>(value) + field.offset);
                break;
            default:
                // Containers come here, and each inner value is turned in place. The const_cast is
                // allowed because `value` itself isn't const.
                type.visit(value, [&](const void*, const void* inner) { Turn(type.inner(), const_cast<void*>(inner)); });
        }
    }

    std::unordered_map<const Object*, Object*> copies;
    std::vector<std::pair<const Component*, Component*>> components;
};

}

// The copy isn't entered into the world; that is left to the caller.
Held<SceneObject> Templates::Make(const std::string& path) { return Copier().Copy(*MouldOf(path)); }

Ref<SceneObject> Copy(const SceneObject& object, Ref<SceneObject> parent) { return world.Enter(Copier().Copy(object), parent); }
Ref<SceneObject> Instantiate(const Mould& mould, Ref<SceneObject> parent) { return Copy(mould.Object(), parent); }

// The parent must not be null, as its layer is read. Place and layer are set before the object
// enters the world, so its created hooks find them settled.
Ref<SceneObject> AddChild(const Mould& mould, Ref<SceneObject> parent)
{
    auto made = Copier().Copy(mould.Object());
    made->SetPosition({});
    made->SetTurn(0);
    made->SetScale(1);
    made->SetLayerBelow(parent->Layer());
    return world.Enter(made, parent);
}

}
