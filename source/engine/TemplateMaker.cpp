/*
 * Turns the plan of an object tree into live scene objects with components and fields. A Maker
 * walks the plan twice: the first walk creates the objects and notes the plan of each, the second
 * converts written values and looks up references among those objects. Meanwhile a stack holds the
 * plans from the root down to the object at work, and searches for names start from it. Templates
 * named only by a path go to the caller as promises. Failures carry the place in the data that
 * caused them.
 */
#include "engine/Camera.h"
#include "engine/TemplateFile.h"

namespace engine {

namespace {

// First all objects are made, then their fields are set and bound, so that everything can refer to everything.
class Maker {
public:
    explicit Maker(std::vector<MouldPromise>& promises) : promises(promises) {}

    Held<SceneObject> Make(const ObjectPlan& plan)
    {
        auto root = MakeObject(plan, {});
        SetUp(plan);
        return root;
    }

private:
    Held<SceneObject> MakeObject(const ObjectPlan& plan, Ref<SceneObject> parent)
    {
        auto object = New<SceneObject>(plan.name);
        made[&plan] = object;
        // The parent's layer is taken over before the object's own settings are read, so a written
        // "layer" wins and is passed on to the children.
        if(parent) {
            object->SetParent(parent);
            object->SetLayer(parent->Layer());
        }
        for(auto& setting : plan.settings)
            Guarded(setting.place, [&] { SetOwn(*object, setting); });
        for(auto& [type, component] : MakeComponents(plan)) object->Add(component, type->steps);
        for(auto& child : plan.children) MakeObject(child, object);
        return object;
    }

    // A class replaces one that it is derived from, and is left out where a derived one is there already.
    static std::vector<std::pair<const Class*, Held<Component>>> MakeComponents(const ObjectPlan& plan)
    {
        // With B derived from A, the classes A, B give one B: A is made first, then B takes its
        // place in the list. B, A give one B too, since A matches the B that is there.
        std::vector<std::pair<const Class*, Held<Component>>> all;
        for(auto type : plan.classes) {
            if(std::any_of(all.begin(), all.end(), [&](auto& former) { return type->matches(*former.second); })) continue;
            auto component = type->make();
            auto base = std::find_if(all.begin(), all.end(), [&](auto& former) { return former.first->matches(*component); });
            if(base == all.end()) all.emplace_back(type, component);
            else *base = {type, component};
        }
        return all;
    }

    // Answers false for names that aren't the object's own; SetUp deals with those. The names here
    // must agree with IsOwn, or SetUp would look for a field.
    static bool SetOwn(SceneObject& object, const SettingPlan& setting)
    {
        auto& text = setting.entries[0].text;
        auto read = [&]<class T>(T value) { return TypeOf<T>().SetText(&value, text), value; };
        if(setting.name == "at") object.SetPosition(read(Vector3()));
        else if(setting.name == "turn") object.SetTurn(read(0.f));
        else if(setting.name == "scale") {
            if(Words(text).size() == 1) object.SetScale(read(0.f));
            else object.SetScale(read(Vector3(1, 1, 1)));
        }
        else if(setting.name == "layer") object.SetLayer(Layers::Index(text));
        else if(setting.name == "active") object.SetActive(read(true));
        else return false;
        return true;
    }

    // ---- Fields

    void SetUp(const ObjectPlan& plan)
    {
        above.push_back(&plan);
        auto& object = *made.at(&plan);
        // Keyed by the address of the field, so that "speed" and "Class.speed" meet in one entry,
        // where the later setting wins.
        std::unordered_map<void*, const SettingPlan*> set;
        for(auto& setting : plan.settings) {
            if(IsOwn(setting.name) || SetEnabled(object, setting)) continue;
            auto found = FindFields(object, setting.name);
            if(found.empty()) setting.place.Fail(fmt::format("no component of \"{}\" has a field {}", plan.name, setting.name));
            if(found.size() > 1)
                setting.place.Fail(fmt::format("several components of \"{0}\" have a field {1}: write Class.{1}", plan.name, setting.name));
            set[found[0].value] = &setting;
        }
        for(auto& component : object.Components()) {
            // dynamic_cast to void* gives the start of the complete object, whichever base the
            // pointer is to. The offsets of the fields count from there.
            auto start = static_cast<char*>(dynamic_cast<void*>(component.Get()));
            for(auto& field : Class::Of(*component)->members.fields) {
                auto written = set.find(start + field.offset);
                if(written == set.end()) BindByName(field.type(), start + field.offset, field.name, plan.place);
                else Set(field.type(), start + field.offset, written->second->entries);
            }
        }
        for(auto& child : plan.children) SetUp(child);
        above.pop_back();
    }

    static bool IsOwn(std::string_view name) { return name == "at" || name == "turn" || name == "scale" || name == "layer" || name == "active"; }

    static bool SetEnabled(SceneObject& object, const SettingPlan& setting)
    {
        std::string_view name = setting.name;
        if(name != "enabled" && !name.ends_with(".enabled")) return false;
        auto only = name == "enabled" ? nullptr : Class::Find(name.substr(0, name.size() - 8));
        for(auto& component : object.Components()) {
            // A bare "enabled" is accepted only where the object has a single component. With
            // several, all are passed over and the failure below asks for the class.
            if(only ? !only->matches(*component) : object.Components().size() > 1) continue;
            bool on = true;
            Guarded(setting.place, [&] { TypeOf<bool>().SetText(&on, setting.entries[0].text); });
            component->SetEnabled(on);
            return true;
        }
        setting.place.Fail(fmt::format("say which component of \"{}\" it is: Class.enabled", object.Name()));
    }

    void Set(const Type& type, void* value, std::span<const SettingPlan::Entry> entries)
    {
        using Kind = Type::Kind;
        auto& entry = entries[0];
        if(type.kind == Kind::List) return SetList(type, value, entries);
        if(entries.size() > 1) entries[1].place.Fail("the field takes one value");
        switch(type.kind) {
            case Kind::Record:
                if(!entry.text.empty()) break;
                return SetRecord(type, value, entry);
            // A count of 1 makes the inner value exist, and the same entries are then set on it.
            case Kind::Maybe: return type.fill(value, 1, [&](std::size_t, void*, void* inner) { Set(type.inner(), inner, entries); });
            case Kind::Reference: return Bind(type, value, entry.text, entry.place);
            case Kind::Event:
                for(auto name : Words(entry.text)) Wire(*static_cast<Event<>*>(value), name, entry.place);
                return;
            case Kind::Mould: return SetMould(type, *static_cast<Mould*>(value), entry);
            default: break;
        }
        Guarded(entry.place, [&] { type.SetText(value, entry.text); });
    }

    void SetList(const Type& type, void* value, std::span<const SettingPlan::Entry> entries)
    {
        // A lone attribute holds the whole list: "a b c" becomes three entries. They are stored
        // outside the branch because entries points into them until the fill is over.
        std::vector<SettingPlan::Entry> words;
        if(entries.size() == 1 && entries[0].isAttribute) {
            for(auto word : Words(entries[0].text)) words.push_back({std::string(word), true, {}, {}, entries[0].place});
            entries = words;
        }
        type.fill(value, entries.size(), [&](std::size_t i, void*, void* inner) { Set(type.inner(), inner, entries.subspan(i, 1)); });
    }

    void SetRecord(const Type& type, void* value, const SettingPlan::Entry& entry)
    {
        auto& members = type.members();
        for(auto& setting : entry.fields)
            if(!members.Find(setting.name)) setting.place.Fail(fmt::format("the record has no field {}", setting.name));
        for(auto& field : members.fields) {
            // If a name is written twice in a record, the first one counts.
            auto written = std::find_if(entry.fields.begin(), entry.fields.end(), [&](auto& setting) { return setting.name == field.name; });
            auto place = static_cast<char*>(value) + field.offset;
            if(written == entry.fields.end()) BindByName(field.type(), place, field.name, entry.place);
            else Set(field.type(), place, written->entries);
        }
    }

    void SetMould(const Type& type, Mould& mould, const SettingPlan::Entry& entry)
    {
        // The path is resolved against the place it is written in. No object is made from it here,
        // so the promise notes the wanted class and the place for later.
        if(!entry.object) {
            mould = Mould(entry.place.PathTo(entry.text));
            if(mould) promises.push_back({mould.Path(), &type.inner(), entry.place});
            return;
        }
        // A template written in place gets a Maker of its own, so its names are looked up among
        // its own objects. Without engine:: the member function would be found instead.
        mould = Mould(engine::MakeObject(*entry.object, promises));
        if(!Refer(type.inner(), nullptr, mould.Object())) entry.place.Fail("the object isn't of the class that the field takes");
    }

    // ---- References

    // Searches below the asking object, then the object itself, then the same from its parent on.
    void Bind(const Type& type, void* value, std::string_view name, const TemplatePlace& place)
    {
        // Refer with a null value only asks whether the object or one of its components fits;
        // nothing is bound yet.
        auto fits = [&](const ObjectPlan& plan) { return Refer(type, nullptr, *made.at(&plan)); };
        // The nearest fitting object wins. A scope of the right name that doesn't fit is passed
        // over, and the search goes on outwards.
        for(auto scope = above.rbegin(); scope != above.rend(); ++scope) {
            auto found = (*scope)->Find(name, place, fits);
            if(!found && (*scope)->name == name && fits(**scope)) found = *scope;
            if(found) return void(Refer(type, value, *made.at(found)));
        }
        FailToBind(name, place, fits);
    }

    // A reference that data leaves out is found by the field's own name.
    void BindByName(const Type& type, void* value, std::string_view name, const TemplatePlace& place)
    {
        auto fits = [&](const ObjectPlan& plan) { return Refer(type, nullptr, *made.at(&plan)); };
        if(type.kind == Type::Kind::Reference) {
            // Unlike in Bind, only what lies below the asking object counts. A reference that may
            // miss is left alone when nothing is found.
            if(auto found = above.back()->Find(name, place, fits)) Refer(type, value, *made.at(found));
            else if(!type.mayMiss) FailToBind(name, place, fits);
        }
        else if(type.kind == Type::Kind::List && type.inner().kind == Type::Kind::Reference) {
            auto& inner = type.inner();
            // The list is named after the object that holds its elements. If "buttons" has three
            // children and one lacks the class, the field buttons gets the other two, in their
            // order.
            auto holder = above.back()->Find(name, place);
            if(!holder && !inner.mayMiss) FailToBind(name, place, {});
            std::vector<const ObjectPlan*> all;
            auto isPart = [&](const ObjectPlan& plan) { return Refer(inner, nullptr, *made.at(&plan)); };
            if(holder) for(auto& child : holder->children) if(isPart(child)) all.push_back(&child);
            type.fill(value, all.size(), [&](std::size_t i, void*, void* reference) { Refer(inner, reference, *made.at(all[i])); });
        }
        else if(type.kind == Type::Kind::Mould) {
            auto& mould = *static_cast<Mould*>(value);
            // A missing template doesn't fail here; the empty mould carries the message instead.
            // One that is set already stays.
            if(!mould) mould = Mould::None(place.Tell(fmt::format("\"{}\" needs a template as its {}", above.back()->name, name)));
        }
        else if(type.kind == Type::Kind::Record)
            for(auto& field : type.members().fields) BindByName(field.type(), static_cast<char*>(value) + field.offset, field.name, place);
    }

    // Picks the message by searching again from the root: first inside other templates too, then
    // for the name without asking for the class. An empty fits, which lists pass, skips the second
    // search.
    [[noreturn]] void FailToBind(std::string_view name, const TemplatePlace& place, const ObjectPlan::Accept& fits)
    {
        auto& asker = above.back()->name;
        if(above.front()->Find(name, place, fits, true))
            place.Fail(fmt::format("\"{}\" of \"{}\" lies inside another template: write the path to it", name, asker));
        if(fits && above.front()->Find(name, place))
            place.Fail(fmt::format("the \"{}\" of \"{}\" hasn't the component that the field takes", name, asker));
        place.Fail(fmt::format("\"{}\" needs a \"{}\", and there is none", asker, name));
    }

    // Asks the asking object's components, then those of each ancestor, and stops at the first
    // that knows the operation. Siblings aren't asked.
    void Wire(Event<>& event, std::string_view name, const TemplatePlace& place)
    {
        for(auto scope = above.rbegin(); scope != above.rend(); ++scope)
            for(auto& component : made.at(*scope)->Components())
                if(engine::Wire(event, *component, name)) return;
        place.Fail(fmt::format("no component from here outwards has an operation {}", name));
    }

    template<class F> static void Guarded(const TemplatePlace& place, const F& step)
    {
        // Conversion errors know no place and get this one. A TemplateError passes unchanged, so
        // the innermost place is kept.
        try { step(); }
        catch(const TemplateError&) { throw; }
        catch(const std::exception& failure) { place.Fail(failure.what()); }
    }

    std::vector<MouldPromise>& promises;
    // Looked up by address: the plans must not move while this maker works.
    std::unordered_map<const ObjectPlan*, Held<SceneObject>> made;
    std::vector<const ObjectPlan*> above; // the asking object last
};

}

// Tries the object itself, then its components in order. The first that the reference accepts is
// bound, even if others would fit.
bool Refer(const Type& reference, void* value, SceneObject& object)
{
    auto& components = object.Components();
    return reference.refer(value, &object)
        || std::any_of(components.begin(), components.end(), [&](auto& one) { return reference.refer(value, one.Get()); });
}

Held<SceneObject> MakeObject(const ObjectPlan& plan, std::vector<MouldPromise>& promises) { return Maker(promises).Make(plan); }

}
