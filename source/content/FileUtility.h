#pragma once
#include "engine/Files.h"
#include "engine/Task.h"

namespace bingo {

class FileUtility {
public:
    // Beside the game. A failure is logged and reported, and reaches the caller.
    static engine::Task<> WriteAllBytesAsync(engine::Files::Path path, std::string bytes);
};

}
