#pragma once
#include "engine/Class.h"
#include <list>

// Templates as read from their files, with everything that they extend and change merged in. Only
// Template.cpp and TemplateMaker.cpp look in here.
namespace engine {

struct TemplatePlace { // "popups/error.xml:12"
    std::shared_ptr<const std::string> file;
    int line = 0;
    std::string Tell(const std::string& what) const; // "popups/error.xml:12: " and what
    [[noreturn]] void Fail(const std::string& what) const;
    std::string PathTo(std::string_view path) const; // "./card" lies beside this file, wherever that is
};

struct TemplateError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

struct ObjectPlan;

// The value of a field: a text, or one entry for each element of its name.
struct SettingPlan {
    struct Entry {
        std::string text;
        bool isAttribute = false;
        std::vector<SettingPlan> fields;          // of a record
        std::shared_ptr<const ObjectPlan> object; // a mould written out
        TemplatePlace place;
    };
    std::string name;
    std::vector<Entry> entries;
    TemplatePlace place;
};

struct ObjectPlan {
    std::string name;
    std::vector<const Class*> classes;
    std::vector<SettingPlan> settings; // of two for one field the later one counts
    std::list<ObjectPlan> children;
    TemplatePlace place;
    bool isExtension = false;
    // How many steps above this object the one stands that brought it with its template; 0: it is written in its own file.
    // From there on upwards it is found only by its path.
    int home = 0;

    // The nearest object below with that name or path; null when there is none. Two equally near ones are a failure.
    using Accept = std::function<bool(const ObjectPlan&)>;
    const ObjectPlan* Find(std::string_view path, const TemplatePlace& asker, const Accept& accept = {}, bool hiddenToo = false) const;
    ObjectPlan* Find(std::string_view path, const TemplatePlace& asker)
    {
        return const_cast<ObjectPlan*>(std::as_const(*this).Find(path, asker, {}));
    }
};

// Reads and merges the file of that path, with what it extends: `load` gives the others.
using LoadTemplate = std::function<const ObjectPlan&(const std::string& path, const TemplatePlace& asker)>;
ObjectPlan ReadTemplate(const std::string& path, const std::string& text, const LoadTemplate& load);

// A mould that is named by its path is made later: the maker notes what it has to be.
struct MouldPromise {
    std::string path;
    const Type* reference;
    TemplatePlace place;
};
// Points the reference to the object or its component; false when it doesn't fit. With a null `value` it only asks.
bool Refer(const Type& reference, void* value, SceneObject& object);
Held<SceneObject> MakeObject(const ObjectPlan& plan, std::vector<MouldPromise>& promises);

}
