#include "services/TellingService.h"
#include "engine/Files.h"

namespace engine {

void Notebook::Tell(const std::string& kind, const std::string& name, const boost::json::object& values)
{
    if(!file.is_open()) {
        auto folder = Files::DataFolder() / "told";
        std::error_code failure; // a notebook that can't be kept is no reason to stop
        std::filesystem::create_directories(folder, failure);
        file.open(folder / (service + ".txt"), std::ios::trunc);
    }
    if(file.tellp() > LargestFile) return;
    file << kind << ' ' << name;
    if(!values.empty()) file << ' ' << WriteJson(values);
    file << std::endl; // it is read while the game runs, and after a crash
}

}
