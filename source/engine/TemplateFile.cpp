/*
 * Parses the XML of one template with pugixml and merges it with what it extends into a tree of
 * ObjectPlan. Reader walks the elements: ReadObject starts from a copy of the extended plan or
 * from an empty one, and Fill then lays attributes, fields and child objects over it in the order
 * of the file. Later settings win, so what the file says has to be added after what it inherits.
 * ObjectPlan::Find is the shared search by name, used here for <Change>, <Remove> and "content".
 * Each failure carries a file and line and is thrown as a TemplateError, which ends the read.
 */
#include "engine/TemplateFile.h"
#include <cstring>
#include <pugixml.hpp>

namespace engine {

namespace {

// Templates can come from downloads: what they may cost has a limit.
constexpr int MostObjects = 20'000, DeepestElement = 60;

// "Sprite" is an object, while "prizes" and "Sprite.colour" are fields. <Change> and <Remove> pass
// this test too, so Fill has to check for them first.
bool IsObject(std::string_view element) { return std::isupper((unsigned char)element[0]) && element.find('.') == std::string_view::npos; }

int CountObjects(const ObjectPlan& plan)
{
    int count = 1;
    for(auto& child : plan.children) count += CountObjects(child);
    return count;
}

// Direct children get 1, their children 2 and so on. An object that already has a home keeps it,
// since a template further in brought it.
void SetHome(ObjectPlan& plan, int steps)
{
    for(auto& child : plan.children) {
        if(!child.home) child.home = steps;
        SetHome(child, steps + 1);
    }
}

class Reader {
public:
    Reader(const std::string& path, const std::string& text, const LoadTemplate& load)
        : file(std::make_shared<std::string>(path + ".xml")), text(text), load(load) {}

    ObjectPlan Read()
    {
        pugi::xml_document document;
        auto result = document.load_buffer(text.data(), text.size(), pugi::parse_default | pugi::parse_trim_pcdata);
        if(!result) PlaceAt(result.offset).Fail(result.description());
        auto root = document.document_element();
        if(!IsObject(root.name())) PlaceOf(root).Fail(fmt::format("a template begins with an object, not with <{}>", root.name()));
        auto plan = ReadObject(root, true);
        // Without a name of its own the root is called after its file, even when the template that
        // it extends had a name: "popups/error.xml" gives "error". Without a slash rfind returns
        // npos, and npos + 1 is 0, so the name starts at the front.
        if(!root.attribute("name")) plan.name = file->substr(file->rfind('/') + 1, file->size() - 4 - (file->rfind('/') + 1));
        return plan;
    }

private:
    TemplatePlace PlaceAt(std::ptrdiff_t offset) const
    {
        auto end = text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(text.size()));
        return {file, 1 + int(std::count(text.begin(), end, '\n'))};
    }
    TemplatePlace PlaceOf(pugi::xml_node element) const { return PlaceAt(element.offset_debug()); }

    ObjectPlan ReadObject(pugi::xml_node element, bool isRoot)
    {
        auto place = PlaceOf(element);
        ObjectPlan plan;
        if(auto extends = element.attribute("extends")) {
            // The assignment copies the loaded plan, so the changes below don't reach the one that
            // other templates share.
            plan = load(place.PathTo(extends.value()), place);
            // The root of the loaded plan is left out here because the ++objects below counts it:
            // a frame of 5 objects adds 4 and then 1.
            objects += CountObjects(plan) - 1;
            plan.isExtension = true;
            // This has to come before Fill, so that objects which this file adds keep home 0 and
            // can be found by their bare name. For a root nothing is marked: what it inherits
            // counts as its own.
            if(!isRoot) SetHome(plan, 1);
        }
        else plan.name = element.name();
        plan.place = place;
        if(++objects > MostObjects) place.Fail("the template has too many objects");
        if(std::strcmp(element.name(), "Object")) AddClass(plan, element.name(), place);
        if(auto name = element.attribute("name")) plan.name = name.value();
        Fill(plan, element);
        return plan;
    }

    void AddClass(ObjectPlan& plan, std::string_view name, const TemplatePlace& place)
    {
        auto found = Class::Find(name);
        if(!found) place.Fail(fmt::format("there is no class {}", name));
        plan.classes.push_back(found);
    }

    // Reads what an element says of its object. <Change> adds to an object that is there already.
    void Fill(ObjectPlan& plan, pugi::xml_node element)
    {
        auto place = PlaceOf(element);
        // The depth is shared with ReadEntry, so objects and fields nested in each other add up.
        // It isn't restored on a failure, as the reader is given up then.
        if(++depth > DeepestElement) place.Fail("the elements lie too deep in each other");
        if(auto also = element.attribute("also")) for(auto name : Words(also.value())) AddClass(plan, name, place);
        for(auto attribute : element.attributes()) {
            std::string_view name = attribute.name();
            if(name != "name" && name != "also" && name != "extends")
                plan.settings.push_back({std::string(name), {{attribute.value(), true, {}, {}, place}}, place});
        }
        ReadFields(plan.settings, element);

        auto inside = &plan;
        // When a frame's content holds another "content", new children go into the innermost one.
        // Without any, they go directly below the object.
        if(plan.isExtension) while(auto content = inside->Find("content", place)) inside = content;
        for(auto child : element.children()) {
            // pugixml leaves out comments and blank text by default, so what arrives here is real
            // text.
            if(child.type() != pugi::node_element) PlaceOf(child).Fail("there is text between the objects");
            std::string_view name = child.name();
            // Elements are taken in order, so a change sees the objects written above it but not
            // those below. The search starts at the object itself and not in its "content".
            if(name == "Change") Fill(Named(plan, child), child);
            else if(name == "Remove") Remove(plan, &Named(plan, child));
            else if(IsObject(name)) inside->children.push_back(ReadObject(child, false));
        }
        --depth;
    }

    ObjectPlan& Named(ObjectPlan& plan, pugi::xml_node element)
    {
        auto place = PlaceOf(element);
        auto name = element.attribute("name").value();
        if(element.attribute("extends")) place.Fail("only a new object extends a template");
        auto found = plan.Find(name, place);
        if(!found) place.Fail(fmt::format("there is no \"{}\" to {}", name, element.name()[0] == 'C' ? "change" : "remove"));
        return *found;
    }

    static void Remove(ObjectPlan& plan, const ObjectPlan* gone)
    {
        // Compared by address, since several objects may share a name. `gone` points to nothing
        // once its object is erased, and is only compared after that.
        plan.children.remove_if([=](auto& child) { return &child == gone; });
        for(auto& child : plan.children) Remove(child, gone);
    }

    // Elements that are fields: each is one entry.
    void ReadFields(std::vector<SettingPlan>& settings, pugi::xml_node element)
    {
        // Only entries of this same element are gathered into one list. If the extended template
        // has two <prizes> and this one writes a single <prizes>, a new setting with one entry
        // follows the former and replaces it.
        auto former = settings.size();
        for(auto child : element.children()) {
            if(child.type() != pugi::node_element || IsObject(child.name())) continue;
            auto same = std::find_if(settings.begin() + std::ptrdiff_t(former), settings.end(),
                [&](auto& setting) { return setting.name == child.name(); });
            if(same == settings.end()) same = settings.insert(same, {child.name(), {}, PlaceOf(child)});
            same->entries.push_back(ReadEntry(child));
        }
    }

    SettingPlan::Entry ReadEntry(pugi::xml_node element)
    {
        SettingPlan::Entry entry;
        entry.place = PlaceOf(element);
        if(++depth > DeepestElement) entry.place.Fail("the elements lie too deep in each other");
        entry.text = element.child_value();
        // Unlike in Fill, no attribute is left out here, so a record can have a field called
        // "name" or "extends".
        for(auto attribute : element.attributes())
            entry.fields.push_back({attribute.name(), {{attribute.value(), true, {}, {}, entry.place}}, entry.place});
        ReadFields(entry.fields, element);
        for(auto child : element.children()) {
            if(child.type() != pugi::node_element || !IsObject(child.name())) continue;
            if(entry.object) PlaceOf(child).Fail("a field takes one object");
            // A mould is read as a root, so what it inherits is found by bare names inside it.
            entry.object = std::make_shared<ObjectPlan>(ReadObject(child, true));
        }
        --depth;
        return entry;
    }

    std::shared_ptr<const std::string> file;
    const std::string& text;
    const LoadTemplate& load;
    int depth = 0, objects = 0;
};

}

std::string TemplatePlace::Tell(const std::string& what) const { return fmt::format("{}:{}: {}", *file, line, what); }
void TemplatePlace::Fail(const std::string& what) const { throw TemplateError(Tell(what)); }

std::string TemplatePlace::PathTo(std::string_view path) const
{
    // In "popups/error.xml", "./card" becomes "popups/card". In a file without a folder it becomes
    // "card".
    return path.starts_with("./") ? file->substr(0, file->rfind('/') + 1) + std::string(path.substr(2)) : std::string(path);
}

// Searches level by level, so a nearer match wins and two on one level fail. The object itself is
// never the result.
const ObjectPlan* ObjectPlan::Find(std::string_view path, const TemplatePlace& asker, const Accept& accept, bool hiddenToo) const
{
    auto slash = path.find('/');
    if(slash != std::string_view::npos) {
        auto first = Find(path.substr(0, slash), asker, {}, hiddenToo);
        // Each part of a path may lie at any depth below the one before. Only the nearest match of
        // the first part is tried: if it lacks the rest, the result is null.
        return first ? first->Find(path.substr(slash + 1), asker, accept, hiddenToo) : nullptr;
    }
    std::vector<const ObjectPlan*> level{this}, next;
    for(int steps = 1; !level.empty(); ++steps, level.swap(next), next.clear()) {
        const ObjectPlan* found = nullptr;
        for(auto object : level)
            for(auto& child : object->children) {
                // Hidden objects are walked through as well, since something that can be found may
                // lie below them.
                next.push_back(&child);
                // A button's template brings a label directly below it, with home 1. Seen from the
                // button it is 1 step away and found; from the popup above it is 2 steps away and
                // hidden, but "confirm/label" still leads to it.
                bool isHidden = child.home && child.home < steps;
                if(child.name != path || (isHidden && !hiddenToo) || (accept && !accept(child))) continue;
                if(found) asker.Fail(fmt::format("there are two \"{}\" equally near below \"{}\"", path, name));
                found = &child;
            }
        if(found) return found;
    }
    return nullptr;
}

// The reader only borrows `text` and `load`, so it mustn't outlive this call. The places in the
// plan share ownership of the file name and stay valid.
ObjectPlan ReadTemplate(const std::string& path, const std::string& text, const LoadTemplate& load) { return Reader(path, text, load).Read(); }

}
