/*
 * Parses a JSON text once, which must hold an object, and answers tag lookups with pointers into
 * it, null for an absent tag.
 */
#pragma once
#include "core/ITagConfigProvider.h"

// A tag configuration from a text.
struct Tags : bingo::ITagConfigProvider {
    explicit Tags(std::string_view json) : tags(engine::ParseJson(json).as_object()) {}
    const boost::json::value* FindTag(const std::string& tag) const override { return tags.if_contains(tag); }
    boost::json::object tags;
};
