#include "engine/Pack.h"
#include "engine/Zip.h"
#include <iostream>

using namespace engine;

// Makes a content pack of a folder that is laid out like resources/, and says how the configuration names it.
int main(int count, char** words)
{
    if(count != 3) {
        std::cerr << "pack FOLDER FILE\n";
        return 2;
    }
    try {
        const Files::Path folder = words[1], file = words[2];
        std::map<std::string, std::string> entries;
        for(auto& entry : std::filesystem::recursive_directory_iterator(folder))
            if(entry.is_regular_file()) entries[entry.path().lexically_relative(folder).generic_string()] = Files::Read(entry.path());
        Zip::Write(file, entries);
        auto archive = Files::Read(file);
        fmt::print(R"({{"Url": "{}", "Crc": {}, "Size": {:.3f}}})" "\n", file.filename().string(), Pack::Checksum(archive), double(archive.size()) / (1024 * 1024));
        return 0;
    }
    catch(const std::exception& failure) {
        std::cerr << failure.what() << '\n';
        return 1;
    }
}
