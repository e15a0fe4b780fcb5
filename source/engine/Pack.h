#pragma once
#include "engine/Atlas.h"
#include "engine/Template.h"

namespace engine {

// A content pack: one archive with templates, sprites, clips and sounds, laid out like the resources folder. While it is
// open, the game finds its contents by their names, scenes too. What ships with the game comes first, so a pack can't replace
// it. Templates at its top have the pack's name before theirs: "snow/Portal".
class Pack : public Object {
public:
    // Read, checked and unpacked on another thread. A damaged pack is a failure. Without
    // `crc`, the archive's own checksums count.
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
