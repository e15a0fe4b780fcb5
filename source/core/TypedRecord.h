/*
 * Lets records of several classes be stored and read back through a pointer to their Base.
 * Register notes a class under a name; writing finds the entry by the record's real type, reading
 * finds it by the name in the JSON. Both search the same list, so a class has to be registered
 * before its first record is written or read.
 */
#pragma once
#include "core/Logger.h"
#include "engine/Json.h"
#include <typeinfo>

namespace bingo {

// A record of one of several classes; its JSON says which: {"$type": "LevelUp", "Level": 7}. Only the classes that were
// registered for Base are ever made. A record of another one, or a broken one, is reported and reads as none.
template<class Base> class TypedRecord : public std::shared_ptr<Base> {
public:
    using std::shared_ptr<Base>::shared_ptr;
    TypedRecord(std::shared_ptr<Base> record) : std::shared_ptr<Base>(std::move(record)) {}

    template<std::derived_from<Base> T> static bool Register(const char* name)
    {
        classes.push_back({name, typeid(T), &engine::TypeOf<T>, [](const engine::Value& json) -> std::shared_ptr<Base> {
            auto record = std::make_shared<T>();
            engine::ReadJson(json, *record);
            return record;
        }});
        return true;
    }

private:
    struct Class {
        std::string name;
        const std::type_info& info;
        engine::Type::Getter type;
        std::shared_ptr<Base> (*read)(const engine::Value&);
    };
    // Each Base has a list of its own, so a class registered for one is unknown to another.
    static inline std::vector<Class> classes;

    friend void WriteOwnJson(const TypedRecord& record, engine::Value& json)
    {
        // An empty record leaves the JSON as it was handed in.
        if(!record) return;
        auto known = std::find_if(classes.begin(), classes.end(), [&](auto& one) { return one.info == typeid(*record); });
        if(known == classes.end()) throw engine::JsonError("a record of a class that isn't registered");
        engine::Dictionary typed{{"$type", known->name}};
        // The cast to void gives the address of the whole object, which the description of its
        // real class needs. The Base pointer may point elsewhere within it when a class has
        // several bases.
        auto fields = engine::JsonOf(known->type(), dynamic_cast<const void*>(record.get()));
        for(auto& field : fields.get_object()) typed.insert(field);
        json = std::move(typed);
    }

    friend void ReadOwnJson(const engine::Value& json, TypedRecord& record)
    {
        // Cleared first, so a failure below leaves none instead of the former record.
        record = nullptr;
        try {
            auto& name = json.as_object().at("$type").as_string();
            auto known = std::find_if(classes.begin(), classes.end(), [&](auto& one) { return one.name == name; });
            if(known == classes.end()) throw engine::JsonError(std::string(name) + " is no known record");
            record = known->read(json);
        }
        catch(const std::exception& failure) { Logger::LogErrorFormat("A stored record is left out: {0}", "ANALYTIC", {failure.what()}); }
    }
};

}
