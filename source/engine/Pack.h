#pragma once
#include "engine/Atlas.h"
#include "engine/Template.h"

namespace engine {

// A content pack: one archive with templates, sprites, clips and sounds, laid out like the resources folder. As long as it
// is open, what the game looks for by name and doesn't ship is found here, scenes too; its other templates stand under the
// pack's name: "snow/Portal". It is data from outside, and replaces nothing that ships.
class Pack : public Object {
public:
    // Read and checked on another thread. A damaged one fails. 0: only the archive's own sums count.
    static Task<Held<Pack>> Open(std::string name, Files::Path file, std::uint32_t crc = 0);
    static Task<Held<Pack>> Open(std::string name, std::string archive, std::uint32_t crc = 0);
    ~Pack() override;

    // An asset by its name: Load<SceneObject>("Portal") is a mould, Load<Atlas>("Flags") the sprites of that folder.
    template<class T> auto Load(const std::string& asset) const;

private:
    Mould FindTemplate(const std::string& asset) const;
    Ref<Atlas> FindAtlas(const std::string& asset) const;
    std::string name;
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
