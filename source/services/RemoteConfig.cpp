/*
 * Serves configuration values from a local JSON file in two stages: a fetch fills one map, and an
 * activation copies it to the map that lookups read. A fetch alone therefore changes nothing that
 * the game sees, and an activation before it leaves the game with no values.
 */
#include "services/RemoteConfig.h"
#include "engine/Files.h"
#include "engine/Json.h"

namespace engine {

namespace { Files::Path ValuesFile() { return Files::DataFolder() / "remote-config.json"; } }

bool LocalRemoteConfig::IsProvided() const { return Files::Exists(ValuesFile()); }

Task<> LocalRemoteConfig::Fetch()
{
    co_await NextFrame(); // an answer never comes inside the call
    // Emptied before the file is read: if the file has gone, nothing counts as fetched, and the
    // next activation drops the old values.
    fetched.clear();
    auto text = Files::TryRead(ValuesFile());
    if(!text) co_return;
    auto document = ParseJson(*text);
    for(auto& member : document.as_object()) // values are texts; structured ones may stand there as they are
        fetched[std::string(member.key())] = member.value().is_string() ? std::string(member.value().get_string()) : WriteJson(member.value());
}

Task<> LocalRemoteConfig::Activate()
{
    co_await NextFrame();
    active = fetched;
}

std::vector<std::string> LocalRemoteConfig::Keys() const
{
    std::vector<std::string> keys;
    for(auto& [key, text] : active) keys.push_back(key);
    return keys;
}

std::string LocalRemoteConfig::Text(const std::string& key) const
{
    auto found = active.find(key);
    return found == active.end() ? "" : found->second;
}

}
