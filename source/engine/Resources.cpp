#include "engine/Resources.h"

namespace engine {

namespace { Files::Path layer; }

void Resources::SetLayer(Files::Path folder) { layer = std::move(folder); }

const Files::Path& Resources::Folder()
{
    static const auto folder = [] {
        std::error_code ignored;
        auto program = std::filesystem::read_symlink("/proc/self/exe", ignored);
        for(auto place = program.parent_path(); !place.empty(); place = place.parent_path()) {
            if(Files::Exists(place / "resources")) return place / "resources";
            if(place == place.parent_path()) break;
        }
        throw std::runtime_error("the game's folder \"resources\" isn't beside the program; install the game as a whole");
    }();
    return folder;
}

std::optional<Files::Path> Resources::Find(const std::string& path)
{
    if(!layer.empty() && Files::Exists(layer / path)) return layer / path;
    return Files::Exists(Folder() / path) ? std::optional(Folder() / path) : std::nullopt;
}

std::optional<std::string> Resources::Text(const std::string& path)
{
    for(auto ending : {".json", ".xml", ".txt"})
        if(auto file = Find(path + ending)) return Files::Read(*file);
    return {};
}

}
