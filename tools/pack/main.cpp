#include "engine/Codecs.h"
#include "engine/Files.h"
#include "engine/Zip.h"
#include <iostream>

using namespace engine;

// Makes a content pack from a folder that is laid out like resources/, and prints how the configuration names it.
int main(int count, char** words)
{
    if(count != 3) {
        std::cerr << "pack FOLDER FILE\n";
        return 2;
    }
    try {
        const Files::Path file = words[2];
        Zip::WriteFolder(file, words[1]);
        auto archive = Files::Read(file);
        fmt::print(R"({{"Url": "{}", "Crc": {}, "Size": {:.3f}}})" "\n", file.filename().string(), Crc32(archive), double(archive.size()) / (1024 * 1024));
        return 0;
    }
    catch(const std::exception& failure) {
        std::cerr << failure.what() << '\n';
        return 1;
    }
}
