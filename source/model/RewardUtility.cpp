/*
 * Reads rewards from a JSON object keyed by kind, and builds, merges, scales and words such
 * objects. Single amounts pass through GetInt32Reward, which takes a missing or null kind as 0,
 * while power-ups are a list whose counts are added up. GetItems and the GetReward that takes
 * RewardItems convert between the object and a plain struct. Check runs the same readers just for
 * their exceptions, so that bad data can be rejected before it is used.
 */
#include "model/RewardUtility.h"
#include "core/FormatUtility.h"
#include "core/MathUtility.h"
#include "core/Saturating.h"
#include "engine/Json.h"
#include <climits>

namespace bingo::RewardUtility {

namespace {

// Gives a shared null for a missing key, so callers need only one test for missing and null. The
// reference otherwise points into the reward and must not outlive it.
const boost::json::value& Read(const RewardDictionary& reward, std::string_view key)
{
    static const boost::json::value none;
    auto found = reward.if_contains(key);
    return found ? *found : none;
}

std::string ReadText(const RewardDictionary& reward, std::string_view key)
{
    auto& value = Read(reward, key);
    // as_string throws for a value that is neither null nor text, so a number isn't taken for an
    // empty name.
    return value.is_null() ? "" : std::string(value.as_string());
}

template<class T> T As(const boost::json::value& value)
{
    T read;
    engine::ReadJson(value, read);
    return read;
}

}

// ---- Amounts

int GetInt32Reward(const RewardDictionary& reward, std::string_view key)
{
    auto& value = Read(reward, key);
    if(value.is_null()) return 0;
    // In the default rounding mode 2.5 becomes 2 and 3.5 becomes 4.
    double amount = std::nearbyint(engine::ReadNumber(value)); // halves to even
    // The test is negated so that NaN, which fails every comparison, throws too. It must come
    // before the cast, because converting a double outside the range of int is undefined.
    if(!(amount >= INT_MIN && amount <= INT_MAX)) throw std::out_of_range(fmt::format("a reward of {} {}", amount, key));
    return int(amount);
}

int GetCoins(const RewardDictionary& reward) { return GetInt32Reward(reward, Coins); }
int GetBingoChips(const RewardDictionary& reward) { return GetInt32Reward(reward, Bingos); }
int GetKeys(const RewardDictionary& reward) { return GetInt32Reward(reward, Keys); }
int GetExtraTime(const RewardDictionary& reward) { return GetInt32Reward(reward, ExtraTime); }
int GetMagicBalls(const RewardDictionary& reward) { return GetInt32Reward(reward, MagicBalls); }
int GetEliteSpins(const RewardDictionary& reward) { return GetInt32Reward(reward, EliteSpins); }
int GetDaubHints(const RewardDictionary& reward) { return GetInt32Reward(reward, DaubHints); }
int GetAutoDaubs(const RewardDictionary& reward) { return GetInt32Reward(reward, AutoDaubs); }
int GetX2Puzzles(const RewardDictionary& reward) { return GetInt32Reward(reward, X2Puzzles); }
int GetX2Xp(const RewardDictionary& reward) { return GetInt32Reward(reward, X2Xp); }

int GetPowerupsCount(const RewardDictionary& reward)
{
    int count = 0;
    // Entries count whatever their type: 2 of one type and 3 random ones give 5.
    for(auto& powerups : GetPowerups(reward)) count = Plus(count, powerups.Count);
    return count;
}

int GetPrize(const RewardDictionary& reward)
{
    // The first amount that isn't 0 wins, and amounts are never added together: 0 coins, 5 chips
    // and 3 power-ups give 5.
    if(int coins = GetCoins(reward)) return coins;
    if(int chips = GetBingoChips(reward)) return chips;
    return GetPowerupsCount(reward);
}

// Elite spins aren't among these amounts, which is why Check reads them separately.
RewardItems GetItems(const RewardDictionary& reward)
{
    return {.Coins = GetCoins(reward), .Bingos = GetBingoChips(reward), .Powerups = GetPowerupsCount(reward), .ExtraTime = GetExtraTime(reward),
        .Keys = GetKeys(reward), .MagicBalls = GetMagicBalls(reward), .DaubHints = GetDaubHints(reward), .AutoDaubs = GetAutoDaubs(reward),
        .X2Xp = GetX2Xp(reward), .X2Puzzles = GetX2Puzzles(reward)};
}

RewardDictionary GetMain(const RewardDictionary& reward)
{
    auto key = ReadText(reward, MainCurrency);
    // With MainCurrency "Coins" and 500 coins the result is just {"Coins": 500}. If the named kind
    // is missing, its key comes back with null, which reads as 0.
    return key.empty() ? RewardDictionary() : RewardDictionary{{key, Read(reward, key)}};
}

// ---- Things

std::vector<Powerups> GetPowerups(const RewardDictionary& reward)
{
    auto& value = Read(reward, PowerupsKey);
    // Anything but a list reads as no power-ups here; only Check reports it.
    return value.is_array() ? As<std::vector<Powerups>>(value) : std::vector<Powerups>();
}

CardType GetCardPower(const RewardDictionary& reward)
{
    int type = GetInt32Reward(reward, CardPower);
    // Only the upper end throws. A negative number is raised to 0, the same type that a missing
    // kind gives.
    if(type > int(AllCardTypes.back())) throw std::out_of_range(fmt::format("a card power of {}", type));
    return CardType(std::max(type, 0));
}

std::string GetFrame(const RewardDictionary& reward) { return ReadText(reward, Frame); }
std::string GetStickerPack(const RewardDictionary& reward) { return ReadText(reward, StickerPack); }

std::optional<VIPReward> GetVIP(const RewardDictionary& reward)
{
    // Looks the key up directly instead of through Read, so a null that is present goes to the
    // JSON reader and isn't taken for a missing VIP.
    auto value = reward.if_contains(VIP);
    return value ? std::optional(As<VIPReward>(*value)) : std::nullopt;
}

void Check(const RewardDictionary& reward)
{
    // A new kind needs an entry here, and a reader call below if GetItems doesn't cover it. The
    // set holds string views so that the names are compared by content, not by pointer.
    static const std::set<std::string_view> kinds{Coins, Bingos, PowerupsKey, Keys, ExtraTime, MagicBalls, EliteSpins, DaubHints,
        AutoDaubs, X2Puzzles, X2Xp, CardPower, Frame, StickerPack, VIP, MainCurrency};
    for(auto& [kind, value] : reward)
        if(!kinds.contains(kind)) throw std::runtime_error(fmt::format("there is no reward {}", std::string_view(kind)));
    if(auto powerups = reward.if_contains(PowerupsKey); powerups && !powerups->is_array())
        throw std::runtime_error(fmt::format("the reward {} isn't a list", PowerupsKey)); // a plain number would bring no power-ups
    // The results are dropped, as these calls are made for what they throw. GetItems covers ten
    // kinds at once.
    GetItems(reward);
    GetMain(reward);
    GetEliteSpins(reward);
    GetCardPower(reward);
    GetFrame(reward);
    GetStickerPack(reward);
    GetVIP(reward);
}

// ---- Making and changing

static boost::json::array AnyPowerups(int count) { return boost::json::array{{{"Type", int(PowerUpType::Undefined)}, {"Count", count}}}; }

RewardDictionary GetReward(int coins) { return {{Coins, coins}}; }
// Coins come second here, though they are the only argument of the shorter overload: GetReward(5,
// 200) is 5 chips and 200 coins. Zeros are stored as well.
RewardDictionary GetReward(int bingos, int coins) { return {{Coins, coins}, {Bingos, bingos}}; }

RewardDictionary GetReward(int bingos, int coins, int powerups)
{
    auto reward = GetReward(bingos, coins);
    reward[PowerupsKey] = AnyPowerups(powerups);
    return reward;
}

// Counts of 0 or less leave no key. Power-ups become one entry without a type, so a trip through
// RewardItems keeps their total but loses their types.
RewardDictionary GetReward(const RewardItems& items)
{
    RewardDictionary reward;
    for(auto [key, count] : {std::pair(Coins, items.Coins), {Bingos, items.Bingos}, {Keys, items.Keys}, {ExtraTime, items.ExtraTime},
            {MagicBalls, items.MagicBalls}, {DaubHints, items.DaubHints}, {AutoDaubs, items.AutoDaubs}, {X2Xp, items.X2Xp},
            {X2Puzzles, items.X2Puzzles}})
        if(count > 0) reward[key] = count;
    if(items.Powerups > 0) reward[PowerupsKey] = AnyPowerups(items.Powerups);
    return reward;
}

RewardDictionary GetReward(std::string_view key, int count) { return {{key, count}}; }

void AddReward(RewardDictionary& reward, const RewardDictionary& added)
{
    for(auto& [key, value] : added) {
        // emplace leaves a kind that is already present untouched and reports it, so only new
        // kinds are finished here.
        auto [present, isNew] = reward.emplace(key, value);
        if(isNew) continue;
        auto& there = present->value();
        // Lists are joined and whole numbers added: 200 and 300 coins make 500. For other pairs,
        // such as two frames, the value already present stays. The sum reads both sides through
        // GetInt32Reward, so an amount outside int throws instead of being cut.
        if(there.is_array() && value.is_array()) std::ranges::copy(value.get_array(), std::back_inserter(there.get_array()));
        else if(there.is_int64() && value.is_int64()) there = Plus(GetInt32Reward(reward, key), GetInt32Reward(added, key));
    }
}

void ApplyMultiplier(RewardDictionary& reward, double multiplier)
{
    // The test for at least 1 also keeps a missing kind from being created. 200 coins times 1.5
    // become 300.
    for(auto key : {Coins, Bingos})
        if(int amount = GetInt32Reward(reward, key); amount >= 1) reward[key] = MathUtility::Round(amount * multiplier);
}

// ---- Texts

std::string GetPrizeText(const RewardDictionary& reward, const boost::json::object& context)
{
    // The order decides which amount is shown when there are several. All are read before the
    // choice, so a bad value throws even if an earlier kind would be shown.
    const std::pair<int, const char*> amounts[] = {
        {GetCoins(reward), "CoinsLabelText"}, {GetBingoChips(reward), "BingosLabelText"}, {GetKeys(reward), "KeysLabelText"},
        {GetExtraTime(reward), "TimesLabelText"}, {GetPowerupsCount(reward), "PowerupsLabelText"},
        {GetDaubHints(reward), "DaubHintsLabelText"}, {GetAutoDaubs(reward), "AutoDaubsLabelText"},
        {GetX2Puzzles(reward), "X2PuzzlesLabelText"}, {GetX2Xp(reward), "X2XpLabelText"}, {GetMagicBalls(reward), "MagicBallsLabelText"},
    };
    for(auto& [amount, textKey] : amounts)
        if(amount >= 1) return GetRewardText(amount, context, textKey);
    return GetTitle(context).value_or("");
}

std::string GetRewardText(int amount, const boost::json::object& context, std::string_view textKey)
{
    auto own = context.if_contains(textKey);
    // A text in the context replaces the amount completely, and as_string throws if it isn't text.
    // GetTitle is more lenient and ignores a title of another type.
    return own ? std::string(own->as_string()) : FormatUtility::FormatWithThousandsSeparator(amount);
}

std::string InWords(const RewardItems& items)
{
    std::string words;
    for(auto [count, thing] : {std::pair(items.Coins, "coin"), {items.Bingos, "chip"}, {items.Powerups, "power-up"}, {items.Keys, "key"},
            {items.MagicBalls, "magic ball"}, {items.ExtraTime, "extra time"}})
        if(count > 0) words += (words.empty() ? "" : ", ") + FormatUtility::CountOf(count, thing);
    return words;
}

std::optional<std::string> GetTitle(const boost::json::object& context)
{
    auto title = context.if_contains("Title");
    return title && title->is_string() ? std::optional(std::string(title->get_string())) : std::nullopt;
}

std::string ReplaceReward(std::string text, const RewardDictionary& reward)
{
    const std::pair<std::string_view, int> places[] = {
        {"{@Coins}", GetCoins(reward)}, {"{@Bingos}", GetBingoChips(reward)}, {"{@Powerups}", GetPowerupsCount(reward)}};
    // Each place may occur several times. The search can go on from the same position, since the
    // digits put there never contain a place. With 500 coins "Get {@Coins}" becomes "Get 500", and
    // a missing kind writes 0.
    for(auto& [place, amount] : places)
        for(auto at = text.find(place); at != std::string::npos; at = text.find(place, at))
            text.replace(at, place.size(), fmt::to_string(amount));
    return text;
}

}
