/*
 * Sends profile changes through one path: SaveAndNotifyChanges stamps a new version and activity
 * time, stores the listed parts through PlayerStorage and then raises EntitiesChanged. The records
 * reach it through listeners on their Changed events, one instance of OnRecordChanged per part.
 * SetValues replaces the whole profile inside a Batch, which holds that path shut until the new
 * values are complete.
 */
#include "analytics/Analytic.h"
#include "core/TimeManager.h"
#include "model/Player.h"
#include "model/PlayerStorage.h"

namespace bingo {

// ---- One change

void Player::SaveAndNotifyChanges(PlayerFields fields, bool isExternalChanges)
{
    if(ignoreChanges) return;
    // Add is false when the caller listed the part himself, so his value stays: SetDataVersion(7)
    // stores 7, and the next SetGameSpeed stores 8. LastActivityDate works the same way.
    if(fields.Add(PlayerField::DataVersion)) ++Own().DataVersion;
    if(fields.Add(PlayerField::LastActivityDate)) Own().LastActivityDateUtc = TimeManager::UtcTime();
    SaveChanges(fields);
    EntitiesChanged.RaiseGuarded([](const std::exception_ptr&) {
        Analytic::ReportError("player_error_notify_changes", "Error in Player_EntitiesChanged Event Handler", "PLAYER");
    }, fields, isExternalChanges);
}

void Player::SaveChanges(const PlayerFields& fields)
{
    PlayerStorage::Save(fields, Own());
}

template<PlayerField field> void Player::OnRecordChanged() { SaveAndNotifyChanges({field}); }

void Player::ListenToRecords()
{
    data->Experience.Changed.Add(this, &Player::OnRecordChanged<PlayerField::Experience>);
    data->Statistic.Changed.Add(this, &Player::OnRecordChanged<PlayerField::Statistic>);
    data->PersonalData.Changed.Add(this, &Player::OnRecordChanged<PlayerField::PersonalData>);
    data->Purchases.Changed.Add(this, &Player::OnRecordChanged<PlayerField::Purchases>);
    data->GamesData.Changed.Add(this, &Player::OnRecordChanged<PlayerField::GamesData>);
    data->SpecialPatterns.Changed.Add(this, &Player::OnRecordChanged<PlayerField::SpecialPatterns>);
    data->Gifts.Changed.Add(this, &Player::OnRecordChanged<PlayerField::Gifts>);
    data->DailyBonus.Changed.Add(this, &Player::OnRecordChanged<PlayerField::DailyBonus>);
    data->StickerInventory.Changed.Add(this, &Player::OnRecordChanged<PlayerField::StickerInventory>);
    data->Quest.Changed.Add(this, &Player::OnRecordChanged<PlayerField::Quest>);
}

// ---- The whole profile

PlayerData Player::ToData() const
{
    auto copy = Data();
    copy.DailyBonus = {};
    return copy;
}

void Player::SetValues(const PlayerData& other)
{
    auto former = Data();
    {
        // The Batch must end before the save below, which would otherwise return at ignoreChanges.
        Batch batch(*this);
        *data = other;
        // Rooms that only the former profile had are stored as empty, or their pieces would come back at the next start.
        for(auto& [room, mask] : former.Puzzles) data->Puzzles.try_emplace(room, 0);
        for(auto& [room, count] : former.SpecialPatterns.Values) data->SpecialPatterns.Values.try_emplace(room, 0);
    }
    // All lists DataVersion and LastActivityDate too, so both stay as the other profile had them.
    SaveAndNotifyChanges(PlayerFields::All(), true);
}

}
