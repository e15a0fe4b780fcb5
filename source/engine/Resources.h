#pragma once
#include "engine/Files.h"

namespace engine {

// What ships with the game, by its path in the folder.
class Resources {
public:
    static std::optional<Files::Path> Find(const std::string& path); // "sounds/Daubing.ogg"
    static std::optional<std::string> Text(const std::string& path); // without an ending: "Configuration/TagConfig"

    static const Files::Path& Folder(); // beside the program, or where it was built
    // A folder that lies over it: what stands there is taken first. Play scripts and tests bring their own scenes.
    static void SetLayer(Files::Path folder);
};

}
