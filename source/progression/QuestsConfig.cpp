/*
 * Loads the quests from their tag, passes the server on to their packs and their own rooms, and
 * logs a quest of unusual shape without rejecting it.
 */
#include "progression/QuestsConfig.h"
#include "core/BingoConfig.h"
#include "core/ITagConfigProvider.h"

namespace bingo {

REGISTER_SECTION(QuestsConfig)

void QuestsConfig::Initialize(const ITagConfigProvider& tags)
{
    *this = tags.GetObjectByTag<QuestsConfig>("quests"); // there may be none
    auto server = tags.GetObjectByTag<std::string>("games_server");
    for(auto& quest : Quests) {
        quest.SetServer(server);
        if(!quest.HasUsualShape()) LogInfo("The quest {} has another shape than the others", quest.Name);
    }
}

std::string QuestTasksConfig::PictureName() const
{
    auto name = Name;
    // The cast matters: std::tolower has undefined behaviour for a negative char.
    for(char& letter : name) letter = letter == ' ' ? '_' : char(std::tolower(static_cast<unsigned char>(letter)));
    return name;
}

void QuestTasksConfig::SetServer(const std::string& server)
{
    // A pack field added to the struct has to join this list, or it gets no server.
    for(AssetBundleObject* pack : std::initializer_list<AssetBundleObject*>{&Icon, &ProgressIcon, &Promo, &Lobby}) pack->SetServer(server);
    for(auto& game : QuestGames) game->SetServer(server);
}

bool QuestTasksConfig::HasUsualShape() const
{
    return QuestRooms.size() == 4 && std::ranges::all_of(QuestRooms, [](auto& section) {
        return section.size() == 3 && std::ranges::all_of(section, [](auto& room) { return room.QuestTaskTemplates.size() == 3; });
    });
}

}
