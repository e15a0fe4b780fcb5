/*
 * Keeps an analytics service informed of the player's state through one callback that takes a name
 * and a value. A table links each fact to the player field it depends on and to a function that
 * reads it afresh. Start tells the card and then subscribes, after which a changed field retells
 * just the facts tied to it. The numbers of friends come from a separate list with its own change
 * event.
 */
#include "analytics/PlayerCard.h"
#include "analytics/Vocabulary.h"
#include "backend/FriendsList.h"
#include "engine/Json.h"
#include "model/Player.h"

namespace bingo {

namespace {

using Value = boost::json::value;

// One row of the table. The reader captures nothing, so a plain function pointer holds it, and the
// player it is given is its whole input.
struct Fact {
    const char* name;
    PlayerField field; // the fact may change with this field
    Value (*read)(Player& player);
};

Value Text(const std::string& text) { return boost::json::string(text); }

// Several rows may share a field, and one change of it tells them all: Experience tells both
// level_vip and level. A new row must name the field whose change can alter its value, or the
// service keeps the old value after Start.
const Fact Facts[]{
    {AnalyticItem::Coins, PlayerField::Coins, [](auto& player) -> Value { return player.Coins(); }},
    {AnalyticItem::BingoChips, PlayerField::BingoChips, [](auto& player) -> Value { return player.Bingo(); }},
    {AnalyticItem::Keys, PlayerField::Keys, [](auto& player) -> Value { return player.Keys(); }},
    {AnalyticItem::ExtraTimes, PlayerField::ExtraTimes, [](auto& player) -> Value { return player.ExtraTimes(); }},
    {AnalyticItem::PowerUps, PlayerField::Powerups, [](auto& player) -> Value { return player.PowerupsCount(); }},
    {"first_launch", PlayerField::Statistic, [](auto& player) -> Value { return Text(player.Statistic().LaunchDay); }},
    {"first_launch_unix", PlayerField::Statistic, [](auto& player) -> Value { return player.Statistic().GetLaunchDayTime().ToUnixTime(); }},
    {"day", PlayerField::Statistic, [](auto& player) -> Value { return player.Statistic().GetCurrentDay(); }},
    {"purchaser", PlayerField::Statistic, [](auto& player) -> Value { return player.Statistic().PurchaseCount > 0; }},
    {"purchase_count", PlayerField::Statistic, [](auto& player) -> Value { return player.Statistic().PurchaseCount; }},
    {"last_purchase_time", PlayerField::Statistic, [](auto& player) -> Value { return Text(player.Statistic().LastPurchaseTime); }},
    {"rounds", PlayerField::Statistic, [](auto& player) -> Value { return player.Statistic().RoundsPlayed; }},
    {"tag_config_description", PlayerField::PersonalData, [](auto& player) -> Value { return Text(player.PersonalData().TagConfigDescription); }},
    {"tcd_android", PlayerField::PersonalData, [](auto& player) -> Value { return Text(player.PersonalData().AndroidTagConfigDescription); }},
    {"tcd_ios", PlayerField::PersonalData, [](auto& player) -> Value { return Text(player.PersonalData().IOSTagConfigDescription); }},
    {"tag_config_url", PlayerField::PersonalData, [](auto& player) -> Value { return Text(player.PersonalData().TagConfigUrl); }},
    {"tag_config_version", PlayerField::PersonalData, [](auto& player) -> Value { return player.PersonalData().TagConfigVersion; }},
    {"in_vip_club", PlayerField::Purchases, [](auto& player) -> Value { return player.InVIPClub(); }},
    {"was_in_vip_club", PlayerField::Purchases, [](auto& player) -> Value { return player.Purchases().WasInVIPClub; }},
    {"subscription_state", PlayerField::Purchases, [](auto& player) -> Value {
        // A current subscription has precedence; without one, the state kept in the purchases is
        // told.
        auto current = player.Purchases().GetCurrentSubscription();
        return Text(EnumName(current ? current->State : player.Purchases().CurrentSubscriptionState));
    }},
    {"subscription_platform", PlayerField::Purchases, [](auto& player) -> Value {
        auto current = player.Purchases().GetCurrentSubscription();
        return Text(EnumName(current ? current->Platform : player.Purchases().CurrentSubscriptionPlatform));
    }},
    {"subscription_id", PlayerField::Purchases, [](auto& player) -> Value {
        auto current = player.Purchases().GetCurrentSubscription();
        // Unlike the state and the platform, the id has no kept value to fall back on, so the text
        // is then empty.
        return Text(current ? current->Purchase.StoreSpecificId : "");
    }},
    {"level_vip", PlayerField::Experience, [](auto& player) -> Value { return player.Experience().LevelVIP; }},
    {"level", PlayerField::Experience, [](auto& player) -> Value { return player.Experience().Level; }},
};

}

void PlayerCard::Start()
{
    TellAll();
    // A further Start tells the card again but doesn't subscribe twice.
    if(std::exchange(started, true)) return;
    player->EntitiesChanged.Add(this, &PlayerCard::OnPlayerChanged);
    if(friends) friends->Changed.Add(this, &PlayerCard::TellFriends);
}

void PlayerCard::TellAll()
{
    for(auto& fact : Facts) {
        // Only the full telling leaves these out. OnPlayerChanged makes no such test.
        bool isSpare = fact.field == PlayerField::Keys || fact.field == PlayerField::ExtraTimes;
        if(!IsBrief || !isSpare) tell(fact.name, fact.read(*player));
    }
    TellFriends();
}

void PlayerCard::OnPlayerChanged(const PlayerFields& fields, bool)
{
    // Runs once for a whole batch of changed fields and before the facts, so what it sends
    // precedes them.
    if(BeforeChanges) BeforeChanges();
    for(auto field : fields)
        for(auto& fact : Facts) if(fact.field == field) tell(fact.name, fact.read(*player));
}

void PlayerCard::TellFriends()
{
    // Before the first update from the server, a count could pass for the real number of friends.
    if(!friends || !friends->WasUpdatedFromServer()) return;
    tell(AnalyticItem::Friends, friends->GetAllFriendsCount());
    // Friends who didn't come from Facebook: 12 in all with 5 from Facebook give 7.
    tell(AnalyticItem::AddedFriends, friends->GetAllFriendsCount() - friends->GetFacebookFriendsCount());
}

}
