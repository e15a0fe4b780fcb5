#pragma once
#include "core/XPMode.h"
#include "engine/Common.h"

namespace bingo {

// The shipped resource "Popups": which templates a popup's key can open. Of several, one is drawn each time.
struct PopupsPathConfig {
    std::map<std::string, std::vector<std::string>> Classic, VIP;
};
BOOST_DESCRIBE_STRUCT(PopupsPathConfig, (), (Classic, VIP))

class PopupPathProvider {
public:
    explicit PopupPathProvider(PopupsPathConfig config = {}) : config(std::move(config)) {}

    std::string GetPath(const std::string& popupName) const; // VIP's own look first, while that mode is on
    std::vector<std::string> AllPaths() const;

    XPMode CurrentMode = XPMode::Classic;

private:
    PopupsPathConfig config;
};

}
