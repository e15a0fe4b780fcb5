#include "ui/PopupPathProvider.h"
#include "engine/Random.h"

namespace bingo {

std::string PopupPathProvider::GetPath(const std::string& popupName) const
{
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

std::vector<std::string> PopupPathProvider::AllKeys() const
{
    std::set<std::string> keys;
    for(auto table : {&config.Classic, &config.VIP})
        for(auto& [key, paths] : *table) keys.insert(key);
    return {keys.begin(), keys.end()};
}

}
