#include "core/Configuration.h"
#include "engine/Files.h"
#include "engine/Json.h"
#include "engine/Resources.h"

namespace bingo {

const Configuration& Configuration::Instance()
{
    static const auto configuration = [] {
        auto text = engine::Resources::Text("Configuration/Configuration");
        if(!text) throw std::runtime_error("the game's settings (Configuration/Configuration) are missing; install the game as a whole");
        return engine::FromJson<Configuration>(*text);
    }();
    return configuration;
}

}
