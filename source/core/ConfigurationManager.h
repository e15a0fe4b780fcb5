#pragma once
#include "engine/Json.h"
#include "engine/Resources.h"

namespace bingo {

// Settings that ship with the game as JSON, one record a file of Configuration/.
template<class T> class ConfigurationManager {
public:
    static T LoadConfiguration(const std::string& fileName)
    {
        auto text = LoadConfigurationData(fileName);
        try { return engine::FromJson<T>(text); }
        catch(const std::exception& failure) {
            std::throw_with_nested(std::runtime_error(fmt::format("Error deserializing configuration data: {}.", failure.what())));
        }
    }

    static std::string LoadConfigurationData(const std::string& fileName) // its ending doesn't matter
    {
        auto path = "Configuration/" + fileName.substr(0, fileName.rfind('.'));
        auto text = engine::Resources::Text(path);
        if(!text) throw std::runtime_error(fmt::format("Error reading configuration from resources. File name: {}.", path));
        return *text;
    }
};

}
