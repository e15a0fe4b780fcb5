#pragma once
#include "engine/Files.h"

struct zip;

namespace engine {

// An archive that is read as data: names are keys of its index, never paths, and nothing grows beyond its limit.
class Zip {
public:
    static constexpr std::size_t MostBytes = 128 << 20; // of one entry

    explicit Zip(std::string bytes);
    explicit Zip(const Files::Path& file);
    Zip(const Zip&) = delete;
    Zip& operator=(const Zip&) = delete;
    ~Zip();

    std::vector<std::string> Names() const;
    std::optional<std::string> Read(const std::string& name) const;
    std::optional<std::string> ReadFirst(std::size_t mostBytes = MostBytes) const;

    static void Write(const Files::Path& file, const std::map<std::string, std::string>& entries);
    static void WriteFolder(const Files::Path& file, const Files::Path& folder); // all that lies below it

private:
    std::optional<std::string> ReadAt(std::int64_t index, std::size_t mostBytes) const;
    std::string bytes;
    zip* archive = nullptr;
};

}
