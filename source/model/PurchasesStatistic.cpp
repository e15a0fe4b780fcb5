/*
 * Records what the player owns and reports new items to the analytics. The Add methods for things
 * check their list first, so a repeated item changes and reports nothing. The four boosters share
 * AddTime, which moves an end time forward. Except for AddUnlockedGame and boosters added with
 * announce off, a change ends in OnChanged, which tells the record's listeners.
 */
#include "model/PurchasesStatistic.h"
#include "analytics/Analytic.h"
#include "analytics/Vocabulary.h"
#include "core/Saturating.h"

namespace bingo {

namespace {

// The caller's context counts only outside the shop; inside it, the kind of payment picks one of
// two fixed contexts.
std::string ContextOf(const std::string& context, bool shop, bool realMoney)
{
    return !shop ? context : realMoney ? TransactionContext::ShopRealMoney : TransactionContext::Shop;
}

template<class T> bool Contains(const std::vector<T>& all, const T& one) { return std::ranges::find(all, one) != all.end(); }

}

// ---- Things

bool PurchasesStatistic::AddFrame(const std::string& frame, const std::string& context, bool shop, bool realMoney)
{
    if(Contains(Frames, frame)) return false;
    Frames.push_back(frame);
    // The frame is already in the list here, so the reported total includes it: the first frame
    // reports 1.
    Analytic::ItemAcquired(ContextOf(context, shop, realMoney), 1, AnalyticItem::Frame, std::int64_t(Frames.size()), realMoney);
    OnChanged();
    return true;
}

bool PurchasesStatistic::AddCardsPower(CardType type, const std::string& context, bool realMoney)
{
    if(Contains(Cards, type)) return false;
    auto item = AnalyticItem::GetCardTypeValue(type);
    Cards.push_back(type);
    Analytic::ItemAcquired(context, 1, item, std::int64_t(Cards.size()), realMoney);
    OnChanged();
    return true;
}

void PurchasesStatistic::AddDauber(int number)
{
    if(Contains(Daubers, number)) return;
    Daubers.push_back(number);
    OnChanged();
}

void PurchasesStatistic::AddUnlockedGame(const std::string& game)
{
    if(!HasUnlockedGame(game)) UnlockedList.push_back(game);
}

bool PurchasesStatistic::HasUnlockedGame(const std::string& game) const { return Contains(UnlockedList, game); }

// ---- Boosters

void PurchasesStatistic::AddAutoDaubs(int seconds, std::int64_t now, const std::string& context, bool shop, bool realMoney, bool announce)
{
    AddTime(AutoDaubsTime, AnalyticItem::AutoDaub, seconds, now, context, shop, realMoney, announce);
}

void PurchasesStatistic::AddDaubHints(int seconds, std::int64_t now, const std::string& context, bool shop, bool realMoney, bool announce)
{
    AddTime(DaubHintsTime, AnalyticItem::DaubHint, seconds, now, context, shop, realMoney, announce);
}

void PurchasesStatistic::AddX2Puzzle(int seconds, std::int64_t now, const std::string& context, bool shop, bool realMoney, bool announce)
{
    AddTime(X2Puzzle, AnalyticItem::X2Puzzle, seconds, now, context, shop, realMoney, announce);
}

void PurchasesStatistic::AddX2XP(int seconds, std::int64_t now, const std::string& context, bool shop, bool realMoney, bool announce)
{
    AddTime(X2Xp, AnalyticItem::X2Xp, seconds, now, context, shop, realMoney, announce);
}

void PurchasesStatistic::AddTime(std::int64_t& until, const char* item, int seconds, std::int64_t now, const std::string& context,
    bool shop, bool realMoney, bool announce)
{
    // Time still left is kept, and time already past isn't charged. At now = 900, adding 60
    // seconds turns an end of 1000 into 1060, but an end of 500 into 960.
    until = Plus(std::max(until, now), seconds);
    Analytic::ItemAcquired(ContextOf(context, shop, realMoney), seconds, item, until, realMoney);
    // With announce off, the caller has to call OnChanged for listeners to learn of the new end
    // time.
    if(announce) OnChanged();
}

// ---- Subscriptions

std::vector<Subscription> PurchasesStatistic::GetCurrentSubscriptions() const
{
    // State decides first, then the later end date: a Valid subscription precedes a
    // CanceledAndValid one even if it ends sooner.
    std::vector<Subscription> active;
    std::ranges::copy_if(Subscriptions, std::back_inserter(active), IsActiveSubscriptionState, &Subscription::State);
    // A subscription without an end date comes after those with one.
    std::ranges::sort(active, std::greater(), [](auto& subscription) { return std::pair(subscription.State, subscription.ExpireDate); });
    return active;
}

std::optional<Subscription> PurchasesStatistic::GetCurrentSubscription() const
{
    if(auto active = GetCurrentSubscriptions(); !active.empty()) return active.front();
    // With no active subscription the best inactive one is returned, for example Unknown before
    // Hold, so a result alone doesn't mean that the player is subscribed. Nullopt means that the
    // list is empty.
    auto best = std::ranges::max_element(Subscriptions, {}, &Subscription::State);
    return best == Subscriptions.end() ? std::nullopt : std::optional(*best);
}

// ---- Links

void PurchasesStatistic::RegisterDynamicLink(const std::string& token, std::int64_t now)
{
    // A token opened again gets the new time in place of the old.
    DynamicLinks[token] = now;
    OnChanged();
}

std::optional<std::int64_t> PurchasesStatistic::TryGetDynamicLink(const std::string& token) const
{
    auto found = DynamicLinks.find(token);
    return found == DynamicLinks.end() ? std::nullopt : std::optional(found->second);
}

}
