#pragma once
#include "core/TagConfigProvider.h"

namespace bingo {

// What every configuration must pass before it comes into force: all of it can be read, there are rooms to play in,
// and every offer finds its popup.
class BingoTagConfigChecker : public Object, public ITagConfigChecker {
public:
    std::optional<boost::json::object> CheckTagConfig(const std::string& text, std::string& error) const override;
    void Check(const ITagConfigProvider& provider) const; // a failure says what is wrong

private:
    void CheckRooms(const ITagConfigProvider& provider) const;
    void CheckOffers(const ITagConfigProvider& provider) const;
};

}
