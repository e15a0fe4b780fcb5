#pragma once
#include "engine/Files.h"
#include "engine/Task.h"

namespace bingo {

class FileUtility {
public:
    // Writes in the background. A failure is logged, reported and thrown.
    static engine::Task<> WriteAllBytesAsync(engine::Files::Path path, std::string bytes);
};

}
