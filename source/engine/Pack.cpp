#include "engine/Pack.h"
#include "engine/Codecs.h"
#include "engine/Resources.h"
#include "engine/Zip.h"

namespace engine {

namespace {

constexpr std::size_t LargestArchive = 256 << 20, LargestContent = 512 << 20; // a small archive can hold very much

Contents Unpack(std::string archive, std::uint32_t crc)
{
    if(crc && Crc32(archive) != crc) throw std::runtime_error("the pack's checksum doesn't match");
    Zip zip(std::move(archive));
    Contents contents;
    std::size_t size = 0;
    for(auto& path : zip.Names()) {
        if(path.ends_with('/')) continue;
        auto bytes = zip.Read(path);
        if(!bytes || (size += bytes->size()) > LargestContent) throw std::runtime_error("the pack is damaged or too large");
        contents[path] = {path, std::make_shared<std::string>(std::move(*bytes))};
    }
    return contents;
}

Contents ReadAndUnpack(const Files::Path& file, std::uint32_t crc)
{
    if(std::filesystem::file_size(file) > LargestArchive) throw std::runtime_error("the pack is too large");
    return Unpack(Files::Read(file), crc);
}

}

Task<Held<Pack>> Pack::Open(std::string name, Files::Path file, std::uint32_t crc)
{
    co_return New<Pack>(std::move(name), co_await OnWorker([=] { return ReadAndUnpack(file, crc); }));
}

Task<Held<Pack>> Pack::OpenArchive(std::string name, std::string archive, std::uint32_t crc)
{
    co_return New<Pack>(std::move(name),
        co_await OnWorker([archive = std::move(archive), crc]() mutable { return Unpack(std::move(archive), crc); }));
}

Pack::Pack(std::string given, Contents all) : name(std::move(given)), contents(std::move(all))
{
    if(name.empty() || Files::Exists(Resources::Folder() / name)) throw std::runtime_error(fmt::format("no pack can be called \"{}\"", name));
    std::map<std::string, Contents> folders;
    for(auto& [path, content] : contents) folders[path.substr(0, path.find('/'))].emplace(path, content);
    for(auto& [folder, inside] : folders) {
        bool hasSprites = std::any_of(inside.begin(), inside.end(), [](auto& entry) { return entry.first.ends_with(".svg"); });
        if(hasSprites) atlases[folder] = New<Atlas>(inside);
    }

    if(auto sprites = FindAtlas("sprites")) Atlas::Shipped().Join(sprites);
    Resources::AddPack(contents);
    Templates::AddPack(name, [this](const std::string& path) -> std::optional<std::string> {
        auto found = contents.find(path + ".xml");
        return found == contents.end() ? std::nullopt : std::optional(found->second.Read());
    });
}

Pack::~Pack()
{
    Templates::RemovePack(name);
    Resources::RemovePack(contents);
}

Mould Pack::FindTemplate(const std::string& asset) const { return contents.contains(asset + ".xml") ? Mould(name + "/" + asset) : Mould(); }

Ref<Atlas> Pack::FindAtlas(const std::string& folder) const
{
    auto found = atlases.find(folder);
    return found == atlases.end() ? Ref<Atlas>() : Ref<Atlas>(found->second);
}

}
