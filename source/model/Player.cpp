/*
 * Holds the guarded access to the profile, its plain settings, and the levels. Data gives the
 * profile for reading, and Own hands out the same object for writing. The setters change a field
 * and then call SaveAndNotifyChanges, while AddXp leaves saving to the listener on the experience
 * record. experienceMode decides which pair of level and points is used.
 */
#include "model/Player.h"
#include "core/BingoConfig.h"
#include "core/Saturating.h"
#include "engine/Class.h"
#include "core/TimeManager.h"
#include "model/PlayerTexturesCache.h"

namespace bingo {

REGISTER(Player);

int PlayerData::PowerupsCount() const
{
    int count = 0;
    for(auto& [type, owned] : Powerups) count = Plus(count, owned);
    return count;
}

int PlayerData::GetPowerupsCount(PowerUpType type) const
{
    auto found = Powerups.find(type);
    return found == Powerups.end() ? 0 : found->second;
}

const PlayerData& Player::Data() const
{
    // Own and the inline getters of the profile come through here, so using them before Initialize
    // throws instead of following a null pointer.
    if(!data) throw std::logic_error("the player's profile is not there yet");
    return *data;
}

// ---- Plain settings

void Player::SetDailyTasks(const DailyTasksData& value)
{
    // Before there is a profile the tasks are dropped quietly; the other setters here throw in
    // that case, through Data.
    if(!data) return;
    data->DailyTasks = value;
    SaveAndNotifyChanges({PlayerField::DailyTasks});
}

void Player::SetFacebookData(const bingo::FacebookData& value)
{
    // An equal value ends here, so it neither raises DataVersion nor counts as activity.
    if(FacebookData() == value) return;
    data->FacebookData = value;
    SaveAndNotifyChanges({PlayerField::FacebookData});
}

void Player::SetConnectedToFacebook(bool value)
{
    if(ConnectedToFacebook() == value) return;
    data->ConnectedToFacebook = value;
    if(!value) {
        auto& personal = data->PersonalData;
        // A change made by Set is announced by the record itself and saved as PersonalData, so the
        // call at the end lists just the connection.
        personal.Set(&PersonalDataFields::CurrentAvatar, personal.GuestAvatar);
        personal.Set(&PersonalDataFields::CurrentName, personal.GuestName);
    }
    SaveAndNotifyChanges({PlayerField::ConnectedToFacebook});
}

void Player::SetGameSpeed(int value)
{
    Own().GameSpeed = value;
    SaveAndNotifyChanges({PlayerField::GameSpeed});
}

void Player::SetDataVersion(std::uint64_t value)
{
    Own().DataVersion = value;
    SaveAndNotifyChanges({PlayerField::DataVersion});
}

float Player::GetTimeBetweenCalls() const { return config->BingoGameConfig.GetTimeBetweenCalls(GameSpeed()); }

// ---- Levels

int Player::Level() const { return experienceMode == XPMode::VIP ? Data().Experience.LevelVIP : Data().Experience.Level; }
std::int64_t Player::Xp() const { return experienceMode == XPMode::VIP ? Data().Experience.ValueVIP : Data().Experience.Value; }
// Xp and Level follow the same mode that is passed along, so the points are measured against the
// right levels.
float Player::LevelProgress() const { return config->LevelsConfig.GetLevelProgress(Xp(), Level(), experienceMode); }

bool Player::AddXp(std::int64_t points)
{
    auto& experience = Own().Experience;
    auto& levels = config->LevelsConfig;
    return experienceMode == XPMode::VIP ? experience.AddExpVIP(points, levels) : experience.AddExp(points, levels);
}

// ---- Others

std::int64_t Player::GetLaunchDayTime() const { return Data().Statistic.GetLaunchDayTime().ToUnixTime(); }
Ref<PlayerTexturesCache> Player::TexturesCache() const { return Get<PlayerTexturesCache>(); }

}
