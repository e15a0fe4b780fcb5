/*
 * Settles after the sign-in which profile counts, the one on this device or the server's. Run
 * picks the way from the small containers: it takes the server's copy for a different player, goes
 * by the version numbers while these can tell, and otherwise loads the whole copy and compares the
 * contents. Compare merges the possessions of both into the profile that stays, pays what the
 * merge completes and uploads the result where it differs. Run stores the signed-in id only at its
 * end, so a step that throws leaves the earlier id and the mended mark in place.
 */
#include "backend/PlayerSynchronisation.h"
#include "analytics/Vocabulary.h"
#include "backend/AccountPopups.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/Logger.h"
#include "core/PersistenceManager.h"
#include "model/Player.h"
#include "model/PuzzlesUtility.h"
#include "ui/PopupExtensions.h"

namespace bingo {

namespace { constexpr auto IdKey = "PlayFabIdKey"; }

// ---- Which one is better

static bool IsFirstPlayerBetterOrEqual(const PlayerData& first, const PlayerData& second)
{
    // Both arrays list the fields in the same order, since they are compared index by index.
    auto balances = [](const PlayerData& player) {
        return std::array{player.Bingo, player.Coins, player.ExtraTimes, player.Keys, player.MagicBalls, player.DailyBonus.EliteSpins,
            player.StickerInventory.Stars};
    };
    auto mine = balances(first), others = balances(second);
    // One lower balance decides. With 500 coins and 2 keys against 100 coins and 3 keys, neither
    // profile passes.
    for(std::size_t i = 0; i < mine.size(); ++i) if(mine[i] < others[i]) return false;

    auto& experience = first.Experience;
    auto& other = second.Experience;
    // Pairs compare the level first and the points only within the same level, so level 5 with 10
    // points beats level 4 with 900.
    if(std::pair(experience.Level, experience.Value) < std::pair(other.Level, other.Value)) return false;
    if(std::pair(experience.LevelVIP, experience.ValueVIP) < std::pair(other.LevelVIP, other.ValueVIP)) return false;

    for(auto& [room, mask] : second.Puzzles) {
        auto found = first.Puzzles.find(room);
        int pieces = PuzzlesUtility::GetPuzzlesCount(mask);
        // Only the number of pieces counts, not which ones they are. A room without pieces in the
        // second profile demands nothing of the first, even if the first has no entry for it.
        if(pieces && (found == first.Puzzles.end() || PuzzlesUtility::GetPuzzlesCount(found->second) < pieces)) return false;
    }
    return std::ranges::all_of(AllPowerUpTypes, [&](auto type) { return first.GetPowerupsCount(type) >= second.GetPowerupsCount(type); });
}

ComparePlayerResult ComparePlayers(const PlayerData& first, const PlayerData& second)
{
    // Asking in both directions tells four cases apart: neither passes when each has more of
    // something, and both pass when all compared values are equal.
    bool isFirstGood = IsFirstPlayerBetterOrEqual(first, second), isSecondGood = IsFirstPlayerBetterOrEqual(second, first);
    if(!isFirstGood && !isSecondGood) return ComparePlayerResult::CanNotCompare;
    if(isFirstGood && isSecondGood) {
        if(first.DataVersion == second.DataVersion) return ComparePlayerResult::Equal;
        // With equal contents the higher version wins, so 12 against 9 gives FirstBetter.
        isFirstGood = first.DataVersion > second.DataVersion;
    }
    return isFirstGood ? ComparePlayerResult::FirstBetter : ComparePlayerResult::SecondBetter;
}

UserDataPermission PermissionOf(const PlayerData& player)
{
    return player.PersonalData.IsPublic ? UserDataPermission::Public : UserDataPermission::Private;
}

// Whichever profile stays, it also gets what the player has bought or found in the other one, for good or for some hours.
// Returns true if there was something.
static bool KeepPossessions(PlayerData& to, const PlayerData& from)
{
    bool hasMore = false;
    auto keep = [&](auto& all, const auto& others) {
        for(auto& one : others)
            if(std::ranges::find(all, one) == all.end()) {
                // Only missing entries are appended, so nothing is doubled and the order of the
                // existing ones stays.
                all.push_back(one);
                hasMore = true;
            }
    };
    auto& purchases = to.Purchases;
    auto& others = from.Purchases;
    keep(purchases.UnlockedList, others.UnlockedList);
    keep(purchases.Frames, others.Frames);
    keep(purchases.Cards, others.Cards);
    keep(purchases.Daubers, others.Daubers);
    auto keepHigher = [&](auto& own, auto other) {
        // This must come before the assignment, after which the other value could no longer be
        // higher.
        hasMore |= other > own;
        own = std::max(own, other);
    };
    using Times = PurchasesStatisticFields;
    for(auto until : {&Times::AutoDaubsTime, &Times::DaubHintsTime, &Times::X2Puzzle, &Times::X2Xp}) keepHigher(purchases.*until, others.*until);
    // A room that is missing here starts at zero through the index operator, so any positive count
    // is taken over.
    for(auto& [room, count] : from.SpecialPatterns.Values) keepHigher(to.SpecialPatterns.Values[room], count);
    for(auto& one : others.Subscriptions) { // of two for the same membership, the longer one
        auto isSame = [&](auto& own) { return own.Platform == one.Platform && own.Purchase.Id == one.Purchase.Id; };
        auto own = std::ranges::find_if(purchases.Subscriptions, isSame);
        // An equal date keeps the own entry and doesn't count as a gain, which spares an upload.
        if(own != purchases.Subscriptions.end() && own->ExpireDate >= one.ExpireDate) continue;
        if(own == purchases.Subscriptions.end()) purchases.Subscriptions.push_back(one);
        else *own = one;
        hasMore = true;
    }
    for(auto& [name, album] : from.StickerInventory.Albums)
        for(auto& [set, stickers] : album.StickerSet) {
            auto& mask = to.StickerInventory.Albums[name].StickerSet[set];
            // Stickers are bits. Own 0101 and other 0110 give 0111, which differs from 0101 and so
            // counts as a gain; other 0100 would add nothing.
            hasMore |= (mask | stickers) != mask;
            mask |= stickers;
        }
    return hasMore;
}

// The reward for sets and albums that only both profiles together complete. Neither device has paid it.
static RewardItems RewardOfBoth(StickerInventory first, StickerInventory second, StickerInventory both)
{
    // The inventories come by value because the album lookup below works on ones that can be
    // changed, and the profiles themselves must stay as they are.
    RewardItems sum;
    for(auto& album : GameContext::BingoConfig->StickersConfig.Albums) {
        auto pay = [&](const RewardItems& reward, const auto& isComplete) {
            auto isCompleteIn = [&](StickerInventory& inventory) { return isComplete(inventory.GetOrCreateAlbum(album.Name)); };
            // A set that one side had already completed is left out, so its reward isn't paid a
            // second time.
            if(isCompleteIn(both) && !isCompleteIn(first) && !isCompleteIn(second)) sum.Add(reward);
        };
        for(auto& set : album.StickerSets) pay(set.CompletionReward, [&](auto& owned) { return owned.IsSetComplete(set.Name); });
        pay(album.CompletionReward, [&](auto& owned) { return owned.IsCompleted(album); });
    }
    return sum;
}

// ---- The decision

std::string PlayerSynchronisation::StoredPlayFabId() { return PersistenceManager::GetString(IdKey, ""); }
const PlayerData& PlayerSynchronisation::Data() const { return player->Data(); }

Task<> PlayerSynchronisation::Run(Containers small)
{
    // The stored id is still that of the previous sign-in here, because it is overwritten only at
    // the end of Run.
    player->SetServersActivityDate(PlayFabPlayerConverter::GetLastActivity(small), StoredPlayFabId() != login.PlayFabId);
    // A changed id with the same Facebook name is treated as the same person, whose local progress
    // still takes part in the decision.
    if(login.PlayFabIdChanged && !IsSameFacebookUser()) co_await TakeServerCopy();
    else {
        std::optional<Device> lastDevice;
        std::uint64_t version = 0;
        bool doVersionsTell = !PersistenceManager::GetBool(Preferences::WasMended, false); // which profile is newer
        try {
            lastDevice = PlayFabPlayerConverter::GetLastDevice(small);
            version = PlayFabPlayerConverter::GetDataVersion(small);
        }
        catch(const std::exception& failure) {
            // Without a readable version the numbers mean nothing, so the contents are compared
            // instead.
            doVersionsTell = false;
            Logger::LogErrorFormat("The server's copy can't be read: {0}", "PLAY_FAB", {failure.what()});
        }
        // Versions written on two devices don't follow from each other: a higher number there
        // needn't contain what was played here.
        if(lastDevice && !DeviceIdentity::IsThis(*lastDevice)) doVersionsTell = false;
        // Another device may have taken these gifts.
        if(!doVersionsTell || login.PlayFabIdChanged) player->Gifts().Set(&GiftsFields::ClaimedGifts, {});
        // When the versions do tell and are equal, none of the three branches runs and nothing is
        // sent.
        if(!doVersionsTell) co_await Compare(lastDevice, co_await GetServerData());
        else if(player->DataVersion() > version) co_await Send(converter.ToDictionary(Data()));
        else if(player->DataVersion() < version) co_await TakeServerCopy();
    }
    // Reached only when the steps above have succeeded. Stored earlier, the id would make a failed
    // synchronisation look finished at the next sign-in.
    PersistenceManager::SetString(IdKey, login.PlayFabId);
    PersistenceManager::DeleteKey(Preferences::WasMended);
    PersistenceManager::Save();
}

bool PlayerSynchronisation::IsSameFacebookUser() const
{
    if(!login.FacebookFields) return false;
    const auto &now = login.FacebookFields->FacebookData, &before = player->FacebookData();
    // Two profiles without any name would match each other, hence the demand for at least one part
    // of the name.
    return (!now.FirstName.empty() || !now.LastName.empty()) && now.FirstName == before.FirstName && now.LastName == before.LastName;
}

// ---- The server's copy

Task<PlayerSynchronisation::Containers> PlayerSynchronisation::GetServerData()
{
    // An answer without data becomes an empty map, so the callers need no special case.
    auto answer = co_await requests->Execute<GetUserDataResponseDto>("GetUserData");
    co_return TextsOf(answer.Data.value_or(StoredUserData()));
}

// Another player's copy isn't mixed with this profile. If the player's own copy is damaged, he keeps what he has here.
Task<> PlayerSynchronisation::TakeServerCopy()
{
    auto data = co_await GetServerData();
    // For a changed id the base is a fresh profile, so that fields missing on the server don't
    // keep the previous player's values.
    auto copy = login.PlayFabIdChanged ? player->CreateNewPlayerData() : Data();
    bool isWhole = converter.UpdatePlayerData(copy, data);
    // The data already loaded are passed on, which saves a second request. No device is named, so
    // a question to the player would show an empty one.
    if(!isWhole && !login.PlayFabIdChanged) co_return co_await Compare({}, data);
    player->SetValues(copy);
}

// What the server's copy lacks is filled in from this device.
Task<> PlayerSynchronisation::Compare(std::optional<Device> lastDevice, Containers data)
{
    auto copy = Data();
    converter.UpdatePlayerData(copy, data);
    // Version zero on this device skips the comparison and lets the server's copy win.
    auto result = player->DataVersion() ? ComparePlayers(Data(), copy) : ComparePlayerResult::SecondBetter;
    if(result == ComparePlayerResult::CanNotCompare) result = co_await AskPlayer(copy, lastDevice.value_or(Device()));

    // This has to be a copy: Data() returns a reference, and SetValues below changes what it
    // refers to, while the reward needs the state before the merge.
    auto own = Data();
    bool isServers = result == ComparePlayerResult::SecondBetter;
    auto kept = isServers ? copy : own;
    bool hasMore = KeepPossessions(kept, isServers ? own : copy);
    login.PlayerWasLoadedFromServer |= isServers;
    if(isServers || hasMore) player->SetValues(kept);
    auto reward = RewardOfBoth(own.StickerInventory, copy.StickerInventory, kept.StickerInventory);
    // The reward is added after SetValues, which would otherwise overwrite it, and before the
    // upload, which then includes it.
    if(!reward.IsEmpty()) player->AddReward(reward, false, TransactionContext::BingoAlbum);
    // Everything is uploaded only if the server lacks something. Otherwise the two small
    // containers are enough to name this device as the last one.
    if(hasMore || result == ComparePlayerResult::FirstBetter) co_await Send(converter.ToDictionary(Data()));
    else co_await SendDevice();
}

// If the question closes without an answer, for example on the way to a room, it is asked again.
Task<ComparePlayerResult> PlayerSynchronisation::AskPlayer(PlayerData copy, Device lastDevice)
{
    using Choice = ComparePlayersPopupController::Choice;
    // Declared outside the loop, the pause covers each repetition of the question.
    LoginTimeout::Pause pause(timeout);
    for(;;) {
        auto popup = co_await Closed(ShowComparePlayersPopup(Data(), PlayFabDeviceUtility::ThisDevice(), copy, lastDevice), token);
        // Without a popup the loop would never get an answer, so the synchronisation fails instead
        // of choosing for the player.
        if(!popup) throw std::runtime_error("the player can't be asked which profile is his");
        if(popup->SelectedPlayer() == Choice::Local) co_return ComparePlayerResult::FirstBetter;
        if(popup->SelectedPlayer() == Choice::Server) co_return ComparePlayerResult::SecondBetter;
    }
}

Task<> PlayerSynchronisation::Send(Containers data)
{
    UpdateUserDataRequestDto request;
    request.Data = data;
    // The permission comes from the current profile, also when only the two small containers are
    // sent.
    request.Permission = PermissionOf(Data());
    co_await requests->Execute("UpdateUserData", request);
}

}
