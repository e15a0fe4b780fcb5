#pragma once
#include "engine/Atlas.h"
#include "engine/Template.h"

namespace engine {

// A content pack: one archive with templates, sprites, clips and sounds, laid out like the resources folder. As long as it
// is open, what the game looks for by name and doesn't ship is found here, scenes too; the templates at its top stand under
// the pack's name: "snow/Portal". It is data from outside, and replaces nothing that ships.
class Pack : public Object {
public:
    // Read, checked and unpacked on another thread. What is damaged fails. Without a checksum the archive's own ones count.
    static Task<Held<Pack>> Open(std::string name, Files::Path file, std::uint32_t crc = 0);
    static Task<Held<Pack>> OpenArchive(std::string name, std::string archive, std::uint32_t crc = 0);

    Pack(std::string name, Contents contents);
    ~Pack() override; // closes it; what was made of it stays with its holders

    // An asset by its name: Load<SceneObject>("Portal") is a mould, Load<Atlas>("Flags") the sprites of that folder.
    template<class T> auto Load(const std::string& asset) const;

private:
    Mould FindTemplate(const std::string& asset) const;
    Ref<Atlas> FindAtlas(const std::string& folder) const;

    const std::string name;
    const Contents contents;
    std::map<std::string, Held<Atlas>> atlases; // by the first folder
};

template<class T> auto Pack::Load(const std::string& asset) const
{
    if constexpr(std::is_same_v<T, Atlas>) return FindAtlas(asset);
    else {
        auto found = FindTemplate(asset);
        return found && PartOf<T>(Ref<SceneObject>(&found.Object())) ? Template<T>(found) : Template<T>();
    }
}

}
