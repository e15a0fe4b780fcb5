#pragma once
#include "engine/Files.h"

namespace engine {

// What ships with the game. A text is asked for by its path without an ending, "Configuration/TagConfig".
class Resources {
public:
    static const Files::Path& Folder(); // beside the program, or where it was built
    static std::optional<std::string> Text(const std::string& path);
};

}
