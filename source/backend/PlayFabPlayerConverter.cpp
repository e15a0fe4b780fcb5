/*
 * Translates between the player's data and the JSON texts that the server keeps. One table,
 * containers, describes the format: each entry has a key, the fields whose change sends it, and a
 * lambda that is run with a Writer on the way out and with a Reader on the way in, so both
 * directions use the same names. Serialize and UpdatePlayerData add what doesn't fit into the
 * table, such as quests and former formats. The converter's only state is roulets, which has to be
 * read by the same object that later writes it.
 */
#include "backend/PlayFabPlayerConverter.h"
#include "analytics/Analytic.h"
#include "core/BingoConfig.h"
#include "core/GameContext.h"
#include "core/Logger.h"
#include "engine/Json.h"
#include "model/PuzzlesUtility.h"
#include "progression/QuestDataCompressed.h"
#include "progression/QuestsConfig.h"

namespace bingo {

// ---- Members of a container

struct PlayFabPlayerConverter::Writer {
    Dictionary& container;

    // Types with Stored() are written in that form, and Reader gives it back through SetValues.
    // For other types a null is left out, so the member counts as missing later.
    template<class T> void operator()(const char* name, const T& value) const
    {
        if constexpr(requires { value.Stored(); }) container[name] = JsonOf(value.Stored());
        else if(auto written = JsonOf(value); !written.is_null()) container[name] = std::move(written);
    }
};

struct PlayFabPlayerConverter::Reader {
    const Dictionary& container;

    template<class T> void operator()(const char* name, T& value) const
    {
        auto found = FindMember(container, name);
        // A missing or null member leaves the value alone: 500 coins stay 500 if the container has
        // no "Coins". A new member therefore needs no conversion of profiles that lack it.
        if(!found || found->is_null()) return;
        if constexpr(requires { value.Stored(); }) {
            // Read into an object of its own first, so SetValues isn't reached if reading throws.
            std::remove_cvref_t<decltype(value.Stored())> read;
            ReadJson(*found, read);
            value.SetValues(read);
        }
        else ReadJson(*found, value);
    }
};

namespace {

using Writer = PlayFabPlayerConverter::Writer;
using Reader = PlayFabPlayerConverter::Reader;

// The two overloads let one lambda serve both directions: writing has a const player and gets the
// count, reading has a mutable one and gets a reference to fill.
int CountOf(const PlayerData& player, PowerUpType type) { return player.GetPowerupsCount(type); }
int& CountOf(PlayerData& player, PowerUpType type) { return player.Powerups[type]; }

// A container: the fields whose change sends it, and its members, which are written and read alike.
struct Container {
    const char* key;
    PlayerFields fields;
    void (*write)(const PlayerData&, const Writer&);
    void (*read)(PlayerData&, const Reader&);
};

// Makes two plain function pointers from one lambda. Members() creates it anew inside each of
// them, which C++20 allows only for a lambda without captures, so one with captures doesn't
// compile here.
template<class Members> Container Of(const char* key, PlayerFields fields, Members)
{
    return {key, fields, [](auto& player, auto& member) { Members()(player, member); },
        [](auto& player, auto& member) { Members()(player, member); }};
}

// Keys and member names are the format of stored profiles: after a change of name, the former
// value counts as missing. A field must be listed with its container, or its change alone won't
// send it. Members that Serialize adds by itself aren't here, and need their own reading in
// UpdatePlayerData or GetLastDevice.
const std::array containers{
    Of("Purchases", {PlayerField::Purchases}, [](auto& player, auto& member) {
        auto& purchases = player.Purchases;
        member("Subscriptions", purchases.Subscriptions);
        member("InVIPClub", purchases.InVIPClub);
        member("WasInVIPClub", purchases.WasInVIPClub);
        member("Frames", purchases.Frames);
        member("Cards", purchases.Cards);
        member("UnlockedList", purchases.UnlockedList);
        member("Daubers", purchases.Daubers);
        member("CurrentSubscriptionState", purchases.CurrentSubscriptionState);
        member("CurrentSubscriptionPlatform", purchases.CurrentSubscriptionPlatform);
        member("AutoDaubsTime", purchases.AutoDaubsTime);
        member("DaubHintsTime", purchases.DaubHintsTime);
        member("DynamicLinks", purchases.DynamicLinks);
        member("X2Puzzle", purchases.X2Puzzle);
        member("X2Xp", purchases.X2Xp);
    }),
    Of("DailyPrize", {PlayerField::Gifts, PlayerField::DailyBonus}, [](auto& player, auto& member) {
        auto& bonus = player.DailyBonus;
        member("EliteSpins", bonus.EliteSpins);
        member("LastDay", bonus.LastDay);
        member("LastDayIndex", bonus.LastDayIndex);
        member("DailyBonusRewardWasCollected", bonus.DailyBonusRewardWasCollected);
        member("OnBoardingCompleted", bonus.OnBoardingCompleted);
        auto& gifts = player.Gifts;
        member("GiftLastTime", gifts.GiftLastTime);
        member("GiftTime", gifts.GiftNextTime);
        member("SentBingosGifts", gifts.SentBingosGifts);
        member("SentPowerupsGifts", gifts.SentPowerupsGifts);
        member("LastClaimBingosGiftsTime", gifts.LastClaimBingosGiftsTime);
        member("LastClaimPowerupsGiftsTime", gifts.LastClaimPowerupsGiftsTime);
        member("LastClaimGameGiftTime", gifts.LastClaimGameGiftTime);
        member("LastClaimVIPGiftTime", gifts.LastClaimVIPGiftTime);
    }),
    Of("Experience", {PlayerField::Experience, PlayerField::DailyTasks, PlayerField::Quest}, [](auto& player, auto& member) {
        member("Level", player.Experience.Level);
        member("Value", player.Experience.Value);
        member("LevelVIP", player.Experience.LevelVIP);
        member("ValueVIP", player.Experience.ValueVIP);
        // The quest belongs to this container too, hence PlayerField::Quest above, but it exists
        // in several formats. Serialize writes it and ReadQuest reads it.
        member("DailyTasks", player.DailyTasks);
    }),
    Of("Statistic", {PlayerField::Statistic, PlayerField::GameSpeed, PlayerField::GamesData,
            PlayerField::FileVersion}, [](auto& player, auto& member) {
        member("GamesCount", player.GamesData.GamesCount);
        member("GamesCountVIP", player.GamesData.GamesCountVIP);
        member("LastGameUtcTime", player.GamesData.LastGameUtcTime);
        member("LastGameUtcTimeVIP", player.GamesData.LastGameUtcTimeVIP);
        member("FileVersion", player.FileVersion);
        member("Data", player.Statistic);
        member("GameSpeed", player.GameSpeed);
    }),
    Of("Powerups", {PlayerField::Powerups}, [](auto& player, auto& member) {
        // Each type is written, even with a count of 0, so a used-up power-up replaces an older
        // count on reading.
        for(auto type : AllPowerUpTypes) member(EnumName(type).c_str(), CountOf(player, type));
    }),
    Of("Currencies", {PlayerField::BingoChips, PlayerField::Coins, PlayerField::Keys, PlayerField::ExtraTimes, PlayerField::MagicBalls},
        [](auto& player, auto& member) {
            member("Bingos", player.Bingo);
            member("Coins", player.Coins);
            member("Keys", player.Keys);
            member("ExtraTimes", player.ExtraTimes);
            member("MagicBalls", player.MagicBalls);
        }),
    Of("PersonalData", {PlayerField::ConnectedToFacebook, PlayerField::FacebookData, PlayerField::PersonalData}, [](auto& player, auto& member) {
        member("ConnectedToFacebook", player.ConnectedToFacebook);
        // HideSecrets looks for this name and needs an object there, so the two have to change
        // together.
        member("FacebookData", player.FacebookData);
        member("Data", player.PersonalData);
    }),
    Of("Puzzles12", {PlayerField::Puzzles}, [](auto& player, auto& member) { member("Value", player.Puzzles); }),
    Of("DataVersion", {PlayerField::DataVersion, PlayerField::LastActivityDate}, [](auto& player, auto& member) {
        // GetDataVersion and GetLastActivity read these two names without the table, so a new name
        // has to be entered there as well.
        member("Value", player.DataVersion);
        member("LastActivityDateUtc", player.LastActivityDateUtc);
    }),
    Of("Patterns", {PlayerField::SpecialPatterns, PlayerField::StickerInventory}, [](auto& player, auto& member) {
        member("Values", player.SpecialPatterns.Values);
        member("StickerInventory", player.StickerInventory);
    }),
};

constexpr auto FormerPuzzles = "Puzzles"; // from a former version; only read

const Container* Find(const std::string& key)
{
    auto found = std::ranges::find_if(containers, [&](auto& one) { return key == one.key; });
    return found == containers.end() ? nullptr : found;
}

// ---- Parts of a container that aren't plain members

// Everybody can read public data, so the e-mail address and the birthday are left out.
void HideSecrets(Dictionary& personalData)
{
    // Only the written copy loses them; the player's data on this device stay complete. Erasing a
    // member that isn't there does nothing.
    auto& social = personalData["FacebookData"].as_object();
    social.erase("Email");
    social.erase("Birthday");
}

// If the quest can't be read or isn't known here, the player keeps his present one. If the container has none, he is in none.
void ReadQuest(PlayerData& player, const Dictionary& container)
{
    QuestDataFields quest;
    try {
        Reader member{container};
        // The format that Serialize writes is tried first, then two others. The first one found
        // decides, and the rest are ignored.
        if(FindMember(container, "QuestDataCompressed")) {
            QuestDataCompressed compressed;
            member("QuestDataCompressed", compressed);
            quest = compressed.Expand(GameContext::BingoConfig->Get<QuestsConfig>());
            // If the container has progress but the expanded quest has none, the quest isn't known
            // here and the present one stays. If neither has any, the empty quest is taken over,
            // since the player really is in none.
            if(quest.ActiveQuestProgress || !compressed.ActiveQuestProgress) player.Quest.SetValues(quest);
            return;
        }
        if(FindMember(container, "QuestData")) return member("QuestData", player.Quest);
        member("Quest", quest.ActiveQuestProgress);
        QuestsUsageOld usage;
        member("QuestUsage", usage);
        quest.QuestsUsage = ConvertToNewFormat(usage);
    }
    catch(const std::exception& failure) {
        // The failure ends here instead of reaching UpdatePlayerData, so the levels from the same
        // container are still taken.
        return Logger::LogErrorFormat("DeserializeQuest {0}", "PLAY_FAB", {failure.what()});
    }
    player.Quest.SetValues(quest);
}

std::map<std::string, int> ReadFormerPuzzles(const std::string& text)
{
    std::map<std::string, std::vector<int>> codes;
    auto container = ParseJson(text);
    Reader{container.as_object()}("Value", codes);
    std::map<std::string, int> puzzles;
    // The masks of a room's pieces are joined bit by bit: if two codes give 1 and 4, the room gets
    // 5. A repeated code changes nothing, and a room without pieces gets no entry.
    for(auto& [room, pieces] : codes)
        for(int code : pieces) puzzles[room] |= PuzzlesUtility::GetMaskByOldPuzzle6Code(code);
    return puzzles;
}

std::string TextUnder(const std::string& key, const PlayFabPlayerConverter::Containers& data)
{
    auto found = data.find(key);
    return found == data.end() ? "" : found->second;
}

// ---- A whole container as a text

std::string Serialize(const Container& container, const PlayerData& player, std::int64_t roulets)
{
    Dictionary written;
    container.write(player, Writer{written});
    std::string_view key = container.key;
    // These parts aren't in the table: roulets belongs to the converter, the quest has a form of
    // its own, and the device describes this machine and not the player.
    if(key == "DailyPrize") written["Roulets"] = roulets;
    if(key == "Experience") Writer{written}("QuestDataCompressed", QuestDataCompressed::Compress(player.Quest));
    if(key == "PersonalData") {
        written["Device"] = JsonOf(PlayFabDeviceUtility::ThisDevice());
        HideSecrets(written);
    }
    return WriteJson(written);
}

}

// ---- To the server

PlayFabPlayerConverter::Containers PlayFabPlayerConverter::ToDictionary(const PlayerData& player) const
{
    return ToDictionary(player, PlayerFields::All());
}

PlayFabPlayerConverter::Containers PlayFabPlayerConverter::ToDictionary(const PlayerData& player, const std::vector<std::string>& names) const
{
    Containers texts;
    // Each name has to be a key of the table, since Find gives null for any other.
    for(auto& name : names) texts[name] = Serialize(*Find(name), player, roulets);
    return texts;
}

PlayFabPlayerConverter::Containers PlayFabPlayerConverter::ToDictionary(const PlayerData& player, const PlayerFields& fields) const
{
    Containers texts;
    // One changed field sends its whole container: Coins and Quest give "Currencies" and
    // "Experience". No fields give an empty map, for which PlayerListener::SendChanges uploads
    // nothing.
    for(auto& container : containers)
        if(std::ranges::any_of(fields, [&](auto field) { return container.fields.Contains(field); }))
            texts[container.key] = Serialize(container, player, roulets);
    return texts;
}

// ---- From the server

bool PlayFabPlayerConverter::UpdatePlayerData(PlayerData& player, const Containers& data)
{
    bool isWhole = true;
    auto take = [&](const std::string& key, const auto& read) {
        try {
            auto next = player; // a container is taken completely or not at all
            read(next);
            player = next;
        }
        catch(...) {
            isWhole = false;
            Analytic::ReportError("error_playfab_container", fmt::format("The container {} can't be read:", key), "PLAY_FAB");
        }
    };
    // Runs even if data has no puzzles, because they have to be cleared then too. If a text can't
    // be read, the copy is dropped with its clearing, and the player keeps the puzzles he had.
    take("Puzzles12", [&](PlayerData& next) {
        next.Puzzles.clear();
        if(auto text = TextUnder("Puzzles12", data); !text.empty()) Find("Puzzles12")->read(next, Reader{ParseJson(text).as_object()});
        // The former container counts only when the present one gave no puzzles, so old pieces
        // don't replace newer ones.
        if(auto text = TextUnder(FormerPuzzles, data); next.Puzzles.empty() && !text.empty()) next.Puzzles = ReadFormerPuzzles(text);
    });
    for(auto& [key, text] : data) {
        if(key == "Puzzles12" || key == FormerPuzzles) continue;
        auto container = Find(key);
        // An unknown key is logged, but the result stays true and the other containers are still
        // read.
        if(!container) {
            Logger::LogErrorFormat("Unknown Container {0}", "PLAY_FAB", {key});
            continue;
        }
        take(key, [&](PlayerData& next) {
            auto read = ParseJson(text);
            auto& members = read.as_object();
            // Reader skips what is missing, so a container without stickers would otherwise leave
            // the present ones in place.
            if(key == "Patterns") next.StickerInventory = {};
            if(key == "DailyPrize") next.Gifts.GiftLastTime = 0; // former versions didn't send it
            container->read(next, Reader{members});
            if(key == "Experience") {
                // Reader puts the levels straight into the fields, so they are passed through
                // their setters afterwards.
                next.Experience.SetLevel(next.Experience.Level);
                next.Experience.SetLevelVIP(next.Experience.LevelVIP);
                ReadQuest(next, members);
            }
            // This writes to the converter itself, which the copy in take doesn't protect. It
            // comes last, so a container that fails earlier leaves roulets unchanged.
            if(key == "DailyPrize") Reader{members}("Roulets", roulets);
        });
    }
    return isWhole;
}

std::optional<Device> PlayFabPlayerConverter::GetLastDevice(const Containers& data)
{
    std::optional<Device> device;
    // The parsed text is a temporary that lives until the end of this statement. Reader only
    // refers to it and mustn't be kept longer.
    if(auto text = TextUnder("PersonalData", data); !text.empty()) Reader{ParseJson(text).as_object()}("Device", device);
    return device;
}

std::uint64_t PlayFabPlayerConverter::GetDataVersion(const Containers& data)
{
    std::uint64_t version = 0;
    if(auto text = TextUnder("DataVersion", data); !text.empty()) Reader{ParseJson(text).as_object()}("Value", version);
    return version;
}

DateTime PlayFabPlayerConverter::GetLastActivity(const Containers& data)
{
    DateTime last;
    try {
        if(auto text = TextUnder("DataVersion", data); !text.empty()) Reader{ParseJson(text).as_object()}("LastActivityDateUtc", last);
    }
    catch(const std::exception&) { return {}; }
    return last;
}

}
