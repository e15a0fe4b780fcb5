/*
 * Fills a profile card from a player's data and id. Show writes the levels, then the statistics,
 * where a hidden profile gets dashes; levels and completed rooms appear even then. The id is kept,
 * because the copy button needs it after Show has returned.
 */
#include "profile/ProfileCard.h"
#include "core/BingoConfig.h"
#include "core/FormatUtility.h"
#include "core/GameContext.h"
#include "core/TimeManager.h"
#include "engine/Class.h"
#include "engine/Format.h"
#include "engine/Platform.h"
#include "model/GameFlow.h"
#include "model/PlayerData.h"
#include "model/PuzzlesUtility.h"
#include "monetization/VIPManager.h"
#include "ui/NotificationMessage.h"

namespace bingo {

REGISTER(ProfileCard);

void ProfileCard::Show(const PlayerData& data, const std::string& id)
{
    playFabId = id;
    ShowLevel(data);
    bool isHidden = data.Statistic.LaunchDay.empty(); // a hidden profile has no statistics
    auto number = [=](std::int64_t value) { return isHidden ? "-" : FormatUtility::FormatWithThousandsSeparator(value); };
    totalBingosLabel->SetText(number(data.Statistic.Bingo));
    cardsPlayedLabel->SetText(number(data.Statistic.CardsPlayed));
    completedRoomsLabel->SetText(std::to_string(CountCompletedRooms(data)));
    auto collections = std::to_string(PuzzlesUtility::GetCollectionsCompletedCount(data.Puzzles));
    // With 3 of 12 collections complete this reads "3/12" if showsAllCollections is set, otherwise
    // "3".
    collectionsCompletedLabel->SetText(isHidden ? "-" : showsAllCollections ? fmt::format("{}/{}", collections, data.Puzzles.size()) : collections);

    int days = isHidden ? 0 : data.Statistic.GetDays();
    memberSinceDaysLabel->SetText(isHidden ? "-" : std::to_string(days));
    daysLabel->SetText(days == 1 ? "Day" : "Days");
    // The date is counted back from the local time now, so 0 days gives today.
    memberSinceLabel->SetText(isHidden ? "-" : engine::Format("{0:MM.dd.yy}", {TimeManager::LocalTime() - TimeSpan::Days(days)}));
    userId->SetText(id);
}

void ProfileCard::ShowLevel(const PlayerData& data)
{
    auto& levels = GameContext::BingoConfig->LevelsConfig;
    auto& experience = data.Experience;
    levelLabel->SetText(std::to_string(experience.Level));
    levelProgressBar->SetValue(levels.GetLevelProgress(experience.Value, experience.Level, XPMode::Classic));
    // The group is only hidden without VIP support; its label and bar are filled either way.
    vipLevelGroup->SetActive(VIPManager::Instance()->IsGameSupportVIP());
    levelLabelVIP->SetText(std::to_string(experience.LevelVIP));
    levelProgressBarVIP->SetValue(levels.GetLevelProgress(experience.ValueVIP, experience.LevelVIP, XPMode::VIP));
}

int ProfileCard::CountCompletedRooms(const PlayerData& data)
{
    // A room counts once the player's level has reached the room's own: at level 5, rooms of
    // levels 1, 5 and 9 give 2. VIP rooms are measured by the separate VIP level.
    auto count = [](auto& games, int level) { return int(std::ranges::count_if(games, [=](auto& game) { return game->Level() <= level; })); };
    auto& rooms = *GameContext::GameFlow;
    return count(rooms.Games(), data.Experience.Level) + count(rooms.GamesVIP(), data.Experience.LevelVIP);
}

void ProfileCard::OnCopyClick()
{
    engine::Platform::CopyText(playFabId);
    ShowNotificationMessage("Copied");
}

}
