#include "engine/Pack.h"
#include "engine/Zip.h"

namespace engine {

Task<Held<Pack>> Pack::Open(std::string, Files::Path file, std::uint32_t) { throw std::runtime_error("the pack can't be opened: " + file.string()); }
Task<Held<Pack>> Pack::Open(std::string name, std::string, std::uint32_t) { throw std::runtime_error("the pack can't be opened: " + name); }
Pack::~Pack() = default;
Mould Pack::FindTemplate(const std::string&) const { return {}; }
Ref<Atlas> Pack::FindAtlas(const std::string&) const { return {}; }

}
