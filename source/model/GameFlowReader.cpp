/*
 * Reads the XML list of lobbies and scenes into a new catalogue, and throws if it can't be parsed,
 * has no root, has no lobby, or has a lobby without a scene.
 */
#include "model/GameFlowReader.h"
#include <pugixml.hpp>

namespace bingo {

engine::Held<GameFlow> ReadGameFlow(const std::string& xml)
{
    pugi::xml_document document;
    auto result = document.load_buffer(xml.data(), xml.size());
    auto root = document.child("root");
    // Both are tested, since a failed parse can leave a partial tree that does have a root.
    if(!result || !root)
        throw std::runtime_error(fmt::format("the list of scenes can't be read: {}", result ? "it has no root" : result.description()));
    // A missing attribute reads as an empty string, and the catalogue registers no key for an
    // empty id or name.
    auto read = [](const pugi::xml_node& node) {
        Scene scene;
        scene.Id = node.attribute("ID").value(), scene.Name = node.attribute("name").value();
        return scene;
    };
    std::vector<Lobby> lobbies;
    std::vector<Scene> scenes;
    for(auto node : root.children("Lobby")) {
        if(!node.child("Scene")) throw std::runtime_error(fmt::format("the lobby {} has no scene", node.attribute("name").value()));
        lobbies.push_back({node.attribute("name").value(), read(node.child("Scene"))});
    }
    if(lobbies.empty()) throw std::runtime_error("the list of scenes has no lobby");
    // Only direct children of the root are visited, so scenes inside a lobby aren't read twice.
    for(auto node : root.children("Scene")) scenes.push_back(read(node));
    return engine::New<GameFlow>(std::move(scenes), std::move(lobbies));
}

}
