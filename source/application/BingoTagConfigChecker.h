#pragma once
#include "core/TagConfigProvider.h"

namespace bingo {

// Checks a new configuration before it is used: it can be read completely, it has rooms to play in,
// and the popup of each offer exists.
class BingoTagConfigChecker : public Object, public ITagConfigChecker {
public:
    std::optional<boost::json::object> CheckTagConfig(const std::string& text, std::string& error) const override;
    void Check(const ITagConfigProvider& provider) const; // throws with a description of the mistake

private:
    void CheckRooms(const ITagConfigProvider& provider) const;
    void CheckOffers(const ITagConfigProvider& provider) const;
};

}
