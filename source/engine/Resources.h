#pragma once
#include "engine/Files.h"

namespace engine {

// What a file holds, wherever it lies: on the disk, or in an open content pack.
struct Content {
    Files::Path file;                              // in a pack, its name there
    std::shared_ptr<const std::string> bytes = {}; // of a pack

    std::string Read() const { return bytes ? *bytes : Files::Read(file); }
    std::size_t Size() const;
    std::size_t Version() const; // another number for another name or content
};
using Contents = std::map<std::string, Content>; // by their path

// What ships with the game, by its path in the folder.
class Resources {
public:
    static std::optional<Content> Find(const std::string& path, int under = 0); // "sounds/Daubing.ogg"; 1: what that one hides
    static std::optional<std::string> Text(const std::string& path); // without an ending: "Configuration/TagConfig"

    static const Files::Path& Folder(); // beside the program, or where it was built
    // Folders that lie over it, the uppermost first: what stands there is taken before what ships. An edition of the game is
    // such a folder; play scripts and tests bring their own scenes.
    static void SetLayers(std::vector<Files::Path> folders);

    // What neither has is looked for in the open content packs.
    static void AddPack(const Contents& contents);
    static void RemovePack(const Contents& contents);
};

}
