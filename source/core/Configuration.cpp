/*
 * Loads the shipped settings once and looks up service keys anew on each call, from the
 * environment first and then from settings.json.
 */
#include "core/Configuration.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Resources.h"

namespace bingo {

engine::ServiceProject FirebaseConfig::Reveal() const { return {ApiKey.Reveal(), AppId.Reveal(), ProjectId, SenderId, StorageBucket}; }

const Configuration& Configuration::Instance()
{
    // If loading throws, the static stays uninitialised and the next call tries again.
    static const auto configuration = [] {
        auto text = engine::Resources::Text("Configuration/Configuration");
        if(!text) throw std::runtime_error("the game's settings (Configuration/Configuration) are missing; install the game as a whole");
        return engine::FromJson<Configuration>(*text);
    }();
    return configuration;
}

std::string Configuration::ServiceKey(const std::string& name)
{
    // The name is appended as it stands. A variable that is set but empty still wins over the
    // file.
    if(auto value = std::getenv(("NIGHT_FAIR_" + name).c_str())) return value;
    auto settings = engine::Files::TryRead(engine::Files::DataFolder() / "settings.json");
    if(!settings) return "";
    try {
        auto keys = engine::FromJson<std::map<std::string, std::string>>(*settings);
        auto found = keys.find(name);
        return found == keys.end() ? "" : found->second;
    }
    catch(const std::exception&) { // what it says may quote a key
        engine::LogWarning("settings.json can't be read, so no service has its key");
        return "";
    }
}

bool Configuration::IsServiceOn(const std::string& name)
{
    auto key = ServiceKey(name);
    // A key decides before servicesOff does: anything but exactly "off" switches the service on.
    // Without a key it is on unless listed there.
    return key.empty() ? std::ranges::find(Instance().servicesOff, name) == Instance().servicesOff.end() : key != "off";
}

}
