/*
 * Turns a popup's key into the path of one of its templates, taken at random from the VIP or
 * Classic table, and lists all paths of both tables.
 */
#include "ui/PopupPathProvider.h"
#include "engine/Random.h"

namespace bingo {

std::string PopupPathProvider::GetPath(const std::string& popupName) const
{
    // The end of the VIP table stands for "not found" both in Classic mode and for a key without a
    // VIP entry, so both fall back to Classic. An empty VIP list doesn't: it throws below.
    auto found = CurrentMode == XPMode::VIP ? config.VIP.find(popupName) : config.VIP.end();
    if(found == config.VIP.end()) {
        found = config.Classic.find(popupName);
        if(found == config.Classic.end())
            throw std::out_of_range(fmt::format("The given key '{}' was not present in the dictionary.", popupName));
    }
    auto& paths = found->second;
    if(paths.empty()) throw std::out_of_range(fmt::format("The popup '{}' has no template.", popupName));
    return paths[engine::random.Range(0, int(paths.size()) - 1)];
}

std::vector<std::string> PopupPathProvider::AllPaths() const
{
    // The set drops a template that several keys or both tables share.
    std::set<std::string> all;
    for(auto table : {&config.Classic, &config.VIP})
        for(auto& [key, paths] : *table) all.insert(paths.begin(), paths.end());
    return {all.begin(), all.end()};
}

}
