#include "engine/Zip.h"
#include <zip.h>

namespace engine {

namespace {
[[noreturn]] void Fail(const std::string& why) { throw std::runtime_error("the archive can't be read: " + why); }
}

Zip::Zip(std::string given) : bytes(std::move(given))
{
    zip_error_t error;
    zip_error_init(&error);
    auto source = zip_source_buffer_create(bytes.data(), bytes.size(), 0, &error);
    archive = source ? zip_open_from_source(source, ZIP_RDONLY | ZIP_CHECKCONS, &error) : nullptr;
    if(archive) return;
    std::string why = zip_error_strerror(&error);
    if(source) zip_source_free(source);
    Fail(why);
}

Zip::Zip(const Files::Path& file)
{
    int code = 0;
    archive = zip_open(file.c_str(), ZIP_RDONLY, &code);
    if(!archive) Fail(file.filename().string());
}

Zip::~Zip() { if(archive) zip_discard(archive); }

std::vector<std::string> Zip::Names() const
{
    std::vector<std::string> names;
    for(zip_int64_t i = 0; i < zip_get_num_entries(archive, 0); ++i) names.emplace_back(zip_get_name(archive, zip_uint64_t(i), 0));
    return names;
}

std::optional<std::string> Zip::ReadAt(std::int64_t index, std::size_t mostBytes) const
{
    zip_stat_t about;
    if(index < 0 || zip_stat_index(archive, zip_uint64_t(index), 0, &about)) return {};
    if(about.size > mostBytes) Fail("an entry is too large");
    auto entry = zip_fopen_index(archive, zip_uint64_t(index), 0);
    if(!entry) return {};
    std::string content(about.size, '\0');
    char beyond;
    bool isWhole = zip_fread(entry, content.data(), content.size()) == zip_int64_t(content.size()) && zip_fread(entry, &beyond, 1) == 0;
    zip_fclose(entry);
    if(!isWhole) Fail("an entry is damaged"); // at the end its sum is checked
    return content;
}

std::optional<std::string> Zip::Read(const std::string& name) const { return ReadAt(zip_name_locate(archive, name.c_str(), 0), MostBytes); }
std::optional<std::string> Zip::ReadFirst(std::size_t mostBytes) const { return ReadAt(zip_get_num_entries(archive, 0) > 0 ? 0 : -1, mostBytes); }

void Zip::Write(const Files::Path& file, const std::map<std::string, std::string>& entries)
{
    std::filesystem::create_directories(file.parent_path());
    int code = 0;
    auto archive = zip_open(file.c_str(), ZIP_CREATE | ZIP_TRUNCATE, &code);
    if(!archive) throw std::runtime_error("can't write " + file.string());
    for(auto& [name, content] : entries) {
        auto source = zip_source_buffer(archive, content.data(), content.size(), 0);
        auto index = zip_file_add(archive, name.c_str(), source, ZIP_FL_OVERWRITE | ZIP_FL_ENC_UTF_8);
        if(index < 0) zip_source_free(source);
        else zip_file_set_mtime(archive, zip_uint64_t(index), 0, 0); // the same content makes the same file
    }
    if(zip_close(archive)) throw std::runtime_error("can't write " + file.string());
}

void Zip::WriteFolder(const Files::Path& file, const Files::Path& folder)
{
    std::map<std::string, std::string> entries;
    for(auto& entry : std::filesystem::recursive_directory_iterator(folder))
        if(entry.is_regular_file()) entries[entry.path().lexically_relative(folder).generic_string()] = Files::Read(entry.path());
    Write(file, entries);
}

}
