#pragma once
#include "core/TimePeriod.h"
#include "model/GameFlow.h"
#include "progression/TasksConfig.h"

namespace bingo {

using namespace engine;

// A stop on the map: the room and its tasks.
struct QuestRoomConfig {
    std::string RoomName, Scene; // of any room in the catalogue, or of one of the quest's own
    std::vector<TaskTemplate> QuestTaskTemplates; // each is worth a star
};
BOOST_DESCRIBE_STRUCT(QuestRoomConfig, (), (RoomName, Scene, QuestTaskTemplates))

// A popup that announces something: a template that ships, or one of a content pack.
struct PromoInfo : AssetBundleObject {
    std::string Name;
};
BOOST_DESCRIBE_STRUCT(PromoInfo, (AssetBundleObject), (Name))

struct QuestTasksConfig {
    std::string Name;
    bool IsStandard = false; // else it comes only in its periods, but before standard ones
    std::optional<std::vector<TimePeriod>> TimePeriods; // none: always
    float Duration = 0; // days
    AssetBundleObject Icon, ProgressIcon; // without a pack, pictures of the quest's name that ship
    PromoInfo Promo;
    bingo::Scene Lobby; // its map; none: the one that all share
    std::string CustomPortalPrefabName; // of the rooms' portraits in their packs, if not the usual one
    std::vector<Held<ExoticGame>> QuestGames; // rooms that are there for this quest only
    std::vector<std::vector<QuestRoomConfig>> QuestRooms; // by section

    std::string PictureName() const; // "lantern_way"
    void SetServer(const std::string& server); // of its packs
    bool HasUsualShape() const; // 4 sections of 3 rooms with 3 tasks
};
BOOST_DESCRIBE_STRUCT(QuestTasksConfig, (), (Name, IsStandard, TimePeriods, Duration, Icon, ProgressIcon, Promo, Lobby,
    CustomPortalPrefabName, QuestGames, QuestRooms))

// The tag "quests". Delays are in days. The multipliers are for the coins that the player's next level brings.
struct QuestsConfig {
    int RewardSectionMultiplier = 0, RewardSectionBoosters = 0;
    int RewardCompleteMultiplier = 0, RewardCompleteBoosters = 0;
    float StandardQuestsDelay = 0, SameQuestGenerationDelay = 0; // until the same quest comes again
    float QuestGenerationDelay = 0; // between two quests
    float QuestPromoShowDelay = 0;
    std::string RoomDescriptionInOpenedSection; // how a closed room opens
    std::string DescriptionInClosedSectionSingular, DescriptionInClosedSectionPlural; // {0} tasks are missing
    std::vector<QuestTasksConfig> Quests;

    const QuestTasksConfig* GetConfigByName(const std::string& name) const
    {
        auto found = std::ranges::find(Quests, name, &QuestTasksConfig::Name);
        return found == Quests.end() ? nullptr : &*found;
    }
    void Initialize(const ITagConfigProvider& tags);
};
BOOST_DESCRIBE_STRUCT(QuestsConfig, (), (RewardSectionMultiplier, RewardSectionBoosters, RewardCompleteMultiplier, RewardCompleteBoosters,
    StandardQuestsDelay, SameQuestGenerationDelay, QuestGenerationDelay, QuestPromoShowDelay, RoomDescriptionInOpenedSection,
    DescriptionInClosedSectionSingular, DescriptionInClosedSectionPlural, Quests))

}
