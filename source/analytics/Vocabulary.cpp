/*
 * Turns game values into the texts and numbers that analytics events carry, and decides which
 * milestone events a count sets off. The milestone functions keep no record of earlier calls: the
 * caller passes the current count, and they send through Analytic.
 */
#include "analytics/Vocabulary.h"
#include "analytics/Analytic.h"
#include "backend/PlayFabManager.h"
#include "core/ApplicationModes.h"
#include "core/CardType.h"
#include "core/TimeManager.h"
#include "model/Player.h"
#include "monetization/OffersManager.h"

namespace bingo {

std::string AnalyticItem::GetGameModeValue(ApplicationMode mode)
{
    if(mode == ApplicationMode::WithoutConsent) throw std::out_of_range("applicationMode");
    return mode == ApplicationMode::Light ? "light" : "full";
}

std::string AnalyticItem::GetCardTypeValue(CardType type)
{
    switch(type) {
    case CardType::Classic: return "card_type_classic";
    case CardType::Super: return "card_type_super";
    case CardType::Mega: return "card_type_mega";
    case CardType::Legendary: return "card_type_legendary";
    case CardType::Superior: return "card_type_superior";
    default: throw std::out_of_range("cardType");
    }
}

void AnalyticEventsHelper::SendLaunchNumberAnalytic(int launchNumber)
{
    // The keys are lower bounds. INT_MIN gives numbers below 1 an entry too, so that std::prev
    // never steps before the beginning.
    static const std::map<int, const char*> from{{INT_MIN, "total_time_30_plus"}, {1, "app_open"}, {2, "2_times_play"}, {3, "3_times_play"},
        {4, "4_times_play"}, {5, "total_time_30_plus"}, {10, "total_time_10_plus"}, {20, "total_time_20_plus"}, {30, "total_time_30_plus"}};
    // The entry before the first greater key applies: 12 finds 20 and steps back to 10, while 45
    // finds the end and steps back to 30.
    Analytic::SendEvent(std::prev(from.upper_bound(launchNumber))->second);
}

void AnalyticEventsHelper::SendRoundsOverAnalytic(int roundsOver)
{
    // Only an exact hit counts: round 10 sends rounds_played_10 and round 11 nothing, so a count
    // that jumps over a milestone skips it.
    for(int milestone : {1, 10, 30})
        if(roundsOver == milestone) Analytic::SendUniqueEvent(fmt::format("rounds_played_{}", milestone));
}

void AnalyticEventsHelper::AddDaysParams(boost::json::object& parameters)
{
    auto player = Player::Instance();
    auto offers = OffersManager::Instance();
    auto server = PlayFabManager::Instance();
    auto login = server && server->IsConnected() ? server->GetLoginData() : nullptr;
    parameters["days"] = player && player->IsInitialized() ? player->Statistic().GetDays() : -1;
    parameters["days_from_activity_db"] = offers ? offers->GetDaysFromLastActivity() : -1;
    // Cut to whole days: 1.9 days since the last activity give 1.
    parameters["days_from_activity"] = login ? int((TimeManager::UtcTime() - login->LastActivityDateUtc).TotalDays()) : -1;
}

void AnalyticEventsHelper::SendActiveOnDayAnalytic(int day)
{
    // The tests don't exclude each other: day 7 sends three events, day 1 two and day 0 none.
    if(day >= 1 && day <= 7) Analytic::SendUniqueEvent(fmt::format("one_round_played_on_day_{}", day));
    if(day >= 1) Analytic::SendUniqueEvent("active_more_than_1_day");
    if(day >= 7) Analytic::SendUniqueEvent("active_more_than_7_days");
    if(day >= 30) Analytic::SendUniqueEvent("active_more_than_30_days");
}

}
