/*
 * Moves the player's profile between PlayerData and the key-value store. Visit pairs a field with
 * its key or keys, and the visitor passed to it decides the direction: Writer stores the value,
 * Reader fills it in, both choosing the stored form by the C++ type. Load runs Reader over the
 * fields and then LoadFormerForms, which fills gaps from older keys. Puzzles and patterns have one
 * key for each room, so with empty maps Load finds none of them; LoadPatterns and LoadPuzzles
 * fetch them by room name.
 */
#include "model/PlayerStorage.h"
#include "core/PersistenceManager.h"
#include "engine/Json.h"
#include "model/PuzzlesUtility.h"

namespace bingo::PlayerStorage {

namespace {

using Store = PersistenceManager;

// Where each part of the profile lies in the store. Saving and loading both go through this list.
template<class Visitor> void Visit(PlayerField field, PlayerData& data, const Visitor& visit)
{
    // A new PlayerField needs a case here, or Save and Load pass over it silently. Changing a key
    // cuts off the values already stored under the old one.
    switch(field) {
    case PlayerField::BingoChips: return visit("bingosCount", data.Bingo);
    case PlayerField::Coins: return visit("moneyCount", data.Coins);
    case PlayerField::Keys: return visit("unlockKeysCount", data.Keys);
    case PlayerField::ExtraTimes: return visit("timesCount", data.ExtraTimes);
    case PlayerField::MagicBalls: return visit("MagicBalls", data.MagicBalls);
    case PlayerField::Gifts: return visit("DailyPrizes", data.Gifts);
    case PlayerField::DailyBonus: return visit("DailyBonus", data.DailyBonus);
    case PlayerField::Experience: return visit("Experience", data.Experience);
    case PlayerField::GameSpeed: return visit("GameSpeed", data.GameSpeed);
    case PlayerField::Powerups:
        // The key follows what EnumName returns, so a type whose name changes loses its stored
        // count.
        for(auto type : AllPowerUpTypes) visit(std::string("powerUpCount") + EnumName(type), data.Powerups[type]);
        return;
    case PlayerField::Puzzles:
        // Only rooms already in the map are visited. A room taken out of the map is no longer
        // written, yet its old value stays in the store.
        for(auto& [room, mask] : data.Puzzles) visit("puzzle" + room, mask);
        return;
    case PlayerField::SpecialPatterns:
        for(auto& [room, count] : data.SpecialPatterns.Values) visit("pattern" + room, count);
        return;
    case PlayerField::StickerInventory: return visit("StickerInventory", data.StickerInventory);
    case PlayerField::DataVersion: return visit("DataVersion", data.DataVersion);
    case PlayerField::FileVersion: return visit("FileVersion", data.FileVersion);
    case PlayerField::LastActivityDate: return visit("LastActivityDate", data.LastActivityDateUtc);
    case PlayerField::ConnectedToFacebook: return visit("ConnectedToFacebook", data.ConnectedToFacebook);
    case PlayerField::FacebookData:
        visit("FacebookBirthday", data.FacebookData.Birthday);
        visit("FacebookEmail", data.FacebookData.Email);
        visit("FacebookFirstName", data.FacebookData.FirstName);
        visit("FacebookID", data.FacebookData.ID);
        visit("FacebookLastName", data.FacebookData.LastName);
        visit("FacebookName", data.FacebookData.Name);
        visit("FacebookPictureUrl", data.FacebookData.PictureUrl);
        visit("FacebookGender", data.FacebookData.Gender);
        return;
    case PlayerField::Statistic: return visit("Statistic", data.Statistic);
    case PlayerField::PersonalData: return visit("PersonalData", data.PersonalData);
    case PlayerField::Purchases: return visit("Purchases", data.Purchases);
    case PlayerField::GamesData: return visit("GamesData", data.GamesData);
    case PlayerField::DailyTasks: return visit("DailyTasks", data.DailyTasks);
    case PlayerField::Quest: return visit("QuestData", data.Quest);
    case PlayerField::Count: return;
    }
}

struct Writer {
    void operator()(const std::string& key, std::int64_t value) const { Store::SetLong(key, value); }
    // Decimal text holds the full unsigned range, which a signed 64-bit number can't, and Reader
    // can parse it as a JSON number.
    void operator()(const std::string& key, std::uint64_t value) const { Store::SetString(key, std::to_string(value)); }
    void operator()(const std::string& key, int value) const { Store::SetInt(key, value); }
    void operator()(const std::string& key, bool value) const { Store::SetBool(key, value); }
    void operator()(const std::string& key, const std::string& value) const { Store::SetString(key, value); }
    void operator()(const std::string& key, DateTime value) const { Store::SetString(key, value.ToString()); }
    void operator()(const std::string& key, const std::optional<DailyTasksData>& value) const { Store::SetString(key, ToJson(value)); }
    template<class Fields> void operator()(const std::string& key, const ProfileRecord<Fields>& record) const
    {
        Store::SetString(key, ToJson(record.Stored()));
    }
};

// A value stays as it is when nothing is stored, or when neither the stored text nor its earlier copy can be read.
struct Reader {
    std::string_view logGroup;

    void operator()(const std::string& key, std::int64_t& value) const { ReadJson<std::int64_t>(key, [&](auto read) { value = read; }); }
    void operator()(const std::string& key, std::uint64_t& value) const { ReadJson<std::uint64_t>(key, [&](auto read) { value = read; }); }
    void operator()(const std::string& key, int& value) const { value = Store::GetInt(key, value); }
    void operator()(const std::string& key, bool& value) const { value = Store::GetBool(key, value); }
    void operator()(const std::string& key, std::string& value) const { value = Store::GetString(key, value); }
    void operator()(const std::string& key, DateTime& value) const
    {
        engine::preferences.Read(key, [&](const std::string& text) { value = DateTime::Parse(text).value(); }, logGroup);
    }
    void operator()(const std::string& key, std::optional<DailyTasksData>& value) const
    {
        ReadJson<std::optional<DailyTasksData>>(key, [&](const auto& read) { value = read; });
    }
    // Matches records only. Record is the concrete class, so one with a SetValues of its own, as
    // QuestData has, gets its check run on loaded values. SetValues also raises Changed, so
    // listeners may hear of one record while later fields are still unread.
    template<class Record> requires requires(Record record) { record.Stored(); }
    void operator()(const std::string& key, Record& record) const
    {
        ReadJson<std::remove_cvref_t<decltype(record.Stored())>>(key, [&](const auto& read) { record.SetValues(read); });
    }

    // The target is assigned only after the whole text has parsed, so a FromJson that throws
    // leaves it untouched.
    template<class T, class Take> void ReadJson(const std::string& key, const Take& take) const
    {
        engine::preferences.Read(key, [&](const std::string& text) { take(FromJson<T>(text)); }, logGroup);
    }
};

bool IsMissing(const char* key) { return Store::GetString(key, "").empty(); }

void LoadFormerForms(PlayerData& data)
{
    if(IsMissing("Experience")) {
        data.Experience.Value = Store::GetInt("expCount", 0);
        data.Experience.Level = Store::GetInt("level", 1);
    }
    data.Experience.SetLevel(data.Experience.Level);
    data.Experience.SetLevelVIP(data.Experience.LevelVIP);
    if(auto& statistic = data.Statistic; IsMissing("Statistic")) {
        statistic.BadCall = Store::GetInt("BadCallStatistic", 0);
        statistic.Bingo = Store::GetInt("BingoStatistic", 0);
        statistic.CardsPlayed = Store::GetInt("CardsPlayedStatistic", 0);
        statistic.LaunchDay = Store::GetString("LaunchDay", "");
        statistic.LaunchNumber = Store::GetInt("LaunchNumber", 0);
        statistic.PurchaseCount = Store::GetInt("PurchaseCount", 0);
        statistic.RateUsMissionComplete = Store::GetBool("rateUsMissionComplete", false);
        statistic.RateUsPopupsLevel = Store::GetInt("rateUsPopupsLevel", 0);
    }
    // The test is on the loaded id, not on a key, so a statistic record stored without an offer id
    // still picks up the former keys. With those missing too, the id stays empty and both times
    // become 0.
    if(auto& offer = data.Statistic.SmartOfferState; offer.StateId.empty()) {
        offer.StateId = Store::GetString("current_active_product", "");
        offer.StateExpiration = Store::GetLong("current_active_product_expiration", 0);
        offer.ConversionDelay = Store::GetLong("current_product_conversion_delay", 0);
    }
    // Progress and usage were two separate texts. One that can't be read leaves its half empty
    // while the other is still used. SetValues then applies the quest check to the result.
    if(IsMissing("QuestData")) {
        Reader reader{"QUEST"};
        QuestDataFields quest;
        reader.ReadJson<QuestProgressData>("Quest", [&](const auto& progress) { quest.ActiveQuestProgress = progress; });
        reader.ReadJson<QuestsUsageOld>("QuestUsage", [&](const auto& usage) { quest.QuestsUsage = ConvertToNewFormat(usage); });
        data.Quest.SetValues(quest);
    }
}

// Empty pieces are dropped and the last piece needs no comma after it: "a,,b" gives a and b. When
// find returns npos, min turns it into the end of the text.
std::vector<std::string> Split(const std::string& text)
{
    std::vector<std::string> parts;
    for(std::size_t at = 0; at < text.size();) {
        auto end = std::min(text.find(',', at), text.size());
        if(end > at) parts.push_back(text.substr(at, end - at));
        at = end + 1;
    }
    return parts;
}

// Former versions stored a list of rooms, and for each room the codes of its pieces.
void LoadFormerPuzzles(PlayerData& data)
{
    // Each code adds its two pieces to the mask: codes 11 and 12 give 9 | 130 = 139. An unknown
    // code adds no pieces, though its room still gets an entry.
    for(auto& room : Split(Store::GetString("puzzlesLocations", "")))
        for(auto& code : Split(Store::GetString("puzzlesPartsLocation_" + room, "")))
            data.Puzzles[room] |= PuzzlesUtility::GetMaskByOldPuzzle6Code(std::atoi(code.c_str()));
}

// Rooms with 0 or no stored value are left out, so an empty result means that none of the rooms
// has anything; LoadPuzzles relies on that.
std::map<std::string, int> LoadByRoom(const std::string& prefix, const std::vector<std::string>& rooms)
{
    std::map<std::string, int> found;
    for(auto& room : rooms)
        if(int value = Store::GetInt(prefix + room, 0)) found[room] = value;
    return found;
}

}

bool Exists() { return Store::GetInt("init_user", -1) != -1; }

void Create(PlayerData& data)
{
    Store::SetInt("init_user", 1);
    Save(PlayerFields::All(), data);
}

void Save(const PlayerFields& fields, PlayerData& data)
{
    for(auto field : fields) Visit(field, data, Writer());
    Store::Save();
}

void Load(PlayerData& data)
{
    for(auto field : PlayerFields::All()) {
        if(field == PlayerField::FileVersion) continue;
        Visit(field, data, Reader{field == PlayerField::Quest ? "QUEST" : field == PlayerField::DailyTasks ? "DAILY_TASK" : "PLAYER"});
    }
    // Comes after the loop because it looks at what was loaded, such as the offer id and the
    // levels.
    LoadFormerForms(data);
}

void LoadPatterns(PlayerData& data, const std::vector<std::string>& rooms) { data.SpecialPatterns.Values = LoadByRoom("pattern", rooms); }

void LoadPuzzles(PlayerData& data, const std::vector<std::string>& rooms)
{
    data.Puzzles = LoadByRoom("puzzle", rooms);
    // Former puzzles are read only when none of the given rooms has pieces under today's keys, and
    // then for the rooms in the former list, not those passed in.
    if(data.Puzzles.empty()) LoadFormerPuzzles(data);
}

}
