#include "analytics/Vocabulary.h"
#include "analytics/Analytic.h"
#include "core/CardType.h"

namespace bingo {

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
    static const std::map<int, const char*> from{{INT_MIN, "total_time_30_plus"}, {1, "app_open"}, {2, "2_times_play"}, {3, "3_times_play"},
        {4, "4_times_play"}, {5, "total_time_30_plus"}, {10, "total_time_10_plus"}, {20, "total_time_20_plus"}, {30, "total_time_30_plus"}};
    Analytic::SendEvent(std::prev(from.upper_bound(launchNumber))->second);
}

}
