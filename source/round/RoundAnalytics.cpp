/*
 * Sends the analytics events for entering a room, playing a round and leaving. StartRound stores
 * the start time and the price, which EndRound and BreakOff use for the duration and the cost, so
 * it has to come before them. GiveUpCards needs neither, since it takes the price as an argument
 * and reports zero seconds. Owned adds the same set of the player's balances to the start and the
 * end event.
 */
#include "round/RoundAnalytics.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/TimeManager.h"
#include "engine/Json.h"
#include "model/GameFlow.h"
#include "model/Player.h"
#include "progression/QuestManager.h"

namespace bingo {

namespace {

constexpr auto GameType = "bingo";

template<class Counts> int Sum(const Counts& counts)
{
    int sum = 0;
    for(auto& [type, count] : counts) sum += count;
    return sum;
}

void AddIf(CurrencyAmounts& amounts, const char* currency, std::int64_t count)
{
    // Currencies with a zero amount are left out of the map, so a free round without power-ups has
    // an empty cost.
    if(count > 0) amounts[currency] = count;
}

CurrencyAmounts Chips(const std::optional<Price>& paid)
{
    CurrencyAmounts spent;
    AddIf(spent, "bingo_chips", paid ? paid->entityCount : 0);
    return spent;
}

}

void RoundAnalytics::EnterRoom() const { Analytic::LevelStart(game->Name, GameType, player->Coins()); }
void RoundAnalytics::LeaveRoom() const { Analytic::LevelQuit(game->Name, GameType, player->Coins()); }

EventParameters RoundAnalytics::Owned() const
{
    // Read once, so that both end times are compared with the same moment.
    auto now = TimeManager::UnixTime();
    auto& experience = player->Experience();
    return {{"daub_hint", now < player->Purchases().DaubHintsTime}, {"auto_daub", now < player->Purchases().AutoDaubsTime},
        {"balance_coins", player->Coins()}, {"balance_boosters", player->PowerupsCount()}, {"balance_puzzles", player->GetPuzzlesCount(game->Name)},
        {"balance_bingos", player->Bingo()}, {"balance_xp_level", experience.Level}, {"balance_xp_value", experience.Value},
        {"balance_xp_level_vip", experience.LevelVIP}, {"balance_xp_value_vip", experience.ValueVIP}};
}

void RoundAnalytics::StartRound(int cards, const std::optional<Price>& paid, PatternsMode mode, CardType cardType)
{
    startRoundTime = TimeManager::UnixTime();
    price = paid;
    auto quests = QuestManager::Instance();
    EventParameters parameters{{"level_name", game->Name}, {"lobby", EnumName(player->ExperienceMode())}, {"cards_count", cards},
        {"spend_bingos", price ? price->entityCount : 0}, {"card_power", EnumName(cardType)},
        {"game_type", EnumName(mode)}};
    // A quest game replaces the game type that was set from the mode. Its tasks are numbered from
    // 1: quest_star_1, quest_star_2 and so on.
    if(quests && quests->IsPlayingQuestGame()) {
        parameters["game_type"] = "Quest";
        int star = 0;
        for(auto& task : quests->CurrentRoomTasks()) parameters[fmt::format("quest_star_{}", ++star)] = task.IsReached();
        if(auto name = quests->QuestName(); !name.empty()) parameters["quest_name"] = name;
    }
    for(auto& [name, value] : Owned()) parameters[name] = value;
    Analytic::SendEvent("game_start", parameters);
    Analytic::StartBingoRound(player->GameSpeed(), game->Name);
}

void RoundAnalytics::EndRound(const BingoRound& round, const RoundRewards& rewards) const
{
    auto& places = round.UserPlacesNumbers();
    auto parameters = Owned();
    parameters["level_name"] = game->Name;
    parameters["spend_boosters_sum"] = Sum(round.UsedPowerups());
    parameters["new_level"] = rewards.GetLevelUpReward().NewLevel;
    // Each card gets a parameter, even without a place: with three cards and places {2}, place_0
    // is 2 and the other two are 0.
    for(std::size_t i = 0; i < round.Cards().size(); ++i) parameters[fmt::format("place_{}", i)] = i < places.size() ? places[i] : 0;
    Analytic::SendEvent("game_over", parameters);

    CurrencyAmounts won;
    AddIf(won, "bingo_chips", rewards.Resources().Bingos);
    AddIf(won, "power_ups", rewards.Resources().Powerups);
    AddIf(won, "coins", rewards.Resources().Coins);
    Analytic::EndBingoRound(game->Name, Seconds(), !places.empty(), Spent(round), won);

    CurrencyAmounts balance{{"coins", player->Coins()}, {"power_ups", player->PowerupsCount()}, {"bingo_chips", player->Bingo()}};
    // NewLevel is set when RoundRewards pays the experience, so before that payment a level-up
    // would be reported as a plain balance. Outside the classic mode, only the balance is sent.
    if(rewards.GetLevelUpReward().NewLevel > 0 && player->ExperienceMode() == XPMode::Classic) Analytic::LevelUp(player->Level(), balance);
    else Analytic::CurrentBalance(balance);
    AnalyticEventsHelper::SendRoundsOverAnalytic(player->Statistic().RoundsPlayed);
    AnalyticEventsHelper::SendActiveOnDayAnalytic(player->Statistic().GetDays());
}

// Reported without a bingo and without winnings, but with the cost, including the power-ups used
// so far.
void RoundAnalytics::BreakOff(const BingoRound& round) const { Analytic::EndBingoRound(game->Name, Seconds(), false, Spent(round), {}); }
void RoundAnalytics::GiveUpCards(const std::optional<Price>& paid) const { Analytic::EndBingoRound(game->Name, 0, false, Chips(paid), {}); }

CurrencyAmounts RoundAnalytics::Spent(const BingoRound& round) const
{
    auto spent = Chips(price);
    AddIf(spent, "power_ups", Sum(round.UsedPowerups()));
    return spent;
}

// Before the first StartRound, the start time is 0, and the result would be no duration at all.
int RoundAnalytics::Seconds() const { return int(TimeManager::UnixTime() - startRoundTime); }

}
