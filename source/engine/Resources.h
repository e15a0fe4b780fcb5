#pragma once
#include "engine/Files.h"

namespace engine {

// What a file holds, wherever it lies: on the disk, or in an open content pack.
struct Content {
    Files::Path file;                              // in a pack, its name there
    std::shared_ptr<const std::string> bytes = {}; // only in a pack

    std::string Read() const { return bytes ? *bytes : Files::Read(file); }
    std::size_t Size() const;
    std::size_t Version() const; // changes with the name and the content
};
using Contents = std::map<std::string, Content>; // by their path

// What ships with the game, by its path in the folder.
class Resources {
public:
    // The path is like "sounds/Daubing.ogg". With `under` 1 it gives the file that the uppermost one hides.
    static std::optional<Content> Find(const std::string& path, int under = 0);
    static std::optional<std::string> Text(const std::string& path); // without an ending: "Configuration/TagConfig"

    static const Files::Path& Folder(); // beside the program, or where it was built
    // Folders that lie over the shipped one, the uppermost first: their files are taken before the shipped ones. An edition
    // of the game is such a folder; play scripts and tests bring their own scenes in one.
    static void SetLayers(std::vector<Files::Path> folders);

    // Files that none of these folders has are looked for in the open content packs.
    static void AddPack(const Contents& contents);
    static void RemovePack(const Contents& contents);
};

}
