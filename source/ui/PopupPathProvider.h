#pragma once
#include "core/XPMode.h"
#include "engine/Common.h"

namespace bingo {

// The shipped resource "Popups": the templates for each popup's key. If there are several, one is chosen at random each time.
struct PopupsPathConfig {
    std::map<std::string, std::vector<std::string>> Classic, VIP;
};
BOOST_DESCRIBE_STRUCT(PopupsPathConfig, (), (Classic, VIP))

class PopupPathProvider {
public:
    explicit PopupPathProvider(PopupsPathConfig config = {}) : config(std::move(config)) {}

    std::string GetPath(const std::string& popupName) const; // in VIP mode, the VIP template if there is one
    std::vector<std::string> AllPaths() const;

    XPMode CurrentMode = XPMode::Classic;

private:
    PopupsPathConfig config;
};

}
