#pragma once
#include "engine/Event.h"
#include "engine/Json.h"

namespace bingo {

// The tag configuration: the game's balance sheet, one value under each tag. Tags are matched exactly.
class ITagConfigProvider {
public:
    virtual ~ITagConfigProvider() = default;

    virtual const boost::json::value* FindTag(const std::string& tag) const = 0; // nothing when there is none

    template<class T> std::optional<T> TryGetObjectByTag(const std::string& tag) const
    {
        auto found = FindTag(tag);
        if(!found || found->is_null()) return {};
        T value{};
        try { engine::ReadJson(*found, value); }
        catch(const std::exception& failure) { throw engine::JsonError(tag + ": " + failure.what()); }
        return value;
    }
    template<class T> T GetObjectByTag(const std::string& tag) const { return TryGetObjectByTag<T>(tag).value_or(T()); }
    template<class T> T GetRequiredObjectByTag(const std::string& tag) const
    {
        auto found = TryGetObjectByTag<T>(tag);
        if(!found) throw std::runtime_error(tag + " not found in tagConfig");
        return std::move(*found);
    }

    // For the sections of the typed configuration: the tag is required, its type is the member's.
    template<class T> void Read(const std::string& tag, T& member) const { member = GetRequiredObjectByTag<T>(tag); }
};

}
