#include "engine/Resources.h"

namespace engine {

namespace {
std::vector<Files::Path> layers;
std::vector<const Contents*> packs;
}

std::size_t Content::Size() const { return bytes ? bytes->size() : std::size_t(std::filesystem::file_size(file)); }

std::size_t Content::Version() const
{
    if(bytes) return std::hash<std::string>()(file.string() + *bytes);
    auto changed = std::filesystem::last_write_time(file).time_since_epoch().count();
    return std::hash<std::string>()(fmt::format("{} {} {}", file.string(), Size(), changed));
}

void Resources::SetLayers(std::vector<Files::Path> folders) { layers = std::move(folders); }
void Resources::AddPack(const Contents& contents) { packs.push_back(&contents); }
void Resources::RemovePack(const Contents& contents) { std::erase(packs, &contents); }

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

std::optional<Content> Resources::Find(const std::string& path, int under)
{
    for(auto& layer : layers) if(Files::Exists(layer / path) && under-- == 0) return Content{layer / path};
    if(Files::Exists(Folder() / path) && under-- == 0) return Content{Folder() / path};
    for(auto pack : packs) if(auto found = pack->find(path); found != pack->end()) return found->second;
    return {};
}

std::optional<std::string> Resources::Text(const std::string& path)
{
    for(auto ending : {".json", ".xml", ".txt"})
        if(auto content = Find(path + ending)) return content->Read();
    return {};
}

}
