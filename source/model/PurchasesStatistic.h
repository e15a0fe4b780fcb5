#pragma once
#include "core/ApplicationModes.h"
#include "core/CardType.h"
#include "engine/DateTime.h"
#include "engine/Type.h"
#include "model/ProfileRecord.h"

namespace bingo {

// A product that the store sold.
struct Purchase {
    std::string Id, StoreSpecificId;
    bool operator==(const Purchase&) const = default;
};
BOOST_DESCRIBE_STRUCT(Purchase, (), (Id, StoreSpecificId))

// From the worst to the best. From Grace on, the subscription is active.
enum class AdvancedSubscriptionState { Invalid, CanceledAndInvalid, Hold, Unknown, Grace, CanceledAndValid, Valid };
BOOST_DESCRIBE_ENUM(AdvancedSubscriptionState, Invalid, CanceledAndInvalid, Hold, Unknown, Grace, CanceledAndValid, Valid)

struct Subscription {
    bingo::Purchase Purchase;
    bingo::Platform Platform = bingo::Platform::Android;
    std::optional<DateTime> ExpireDate;
    AdvancedSubscriptionState State = AdvancedSubscriptionState::Invalid;
    bool WasReported = false;
    bool operator==(const Subscription&) const = default;
};
BOOST_DESCRIBE_STRUCT(Subscription, (), (Purchase, Platform, ExpireDate, State, WasReported))

struct MaxPurchase {
    std::string ProductID;
    int TierNumber = 0;
    bool operator==(const MaxPurchase&) const = default;
};
BOOST_DESCRIBE_STRUCT(MaxPurchase, (), (ProductID, TierNumber))

struct PurchasesStatisticFields {
    std::vector<std::string> UnlockedList; // rooms opened early with keys
    std::vector<Subscription> Subscriptions;
    std::vector<std::string> Frames; // their files
    std::vector<CardType> Cards;
    std::vector<int> Daubers; // their styles
    bool InVIPClub = false, WasInVIPClub = false;
    AdvancedSubscriptionState CurrentSubscriptionState = AdvancedSubscriptionState::Invalid;
    Platform CurrentSubscriptionPlatform = Platform::Android;
    bingo::MaxPurchase MaxPurchase;
    std::int64_t AutoDaubsTime = 0, DaubHintsTime = 0, X2Puzzle = 0, X2Xp = 0; // until when they run, Unix seconds
    std::map<std::string, std::int64_t> DynamicLinks; // by token, when it was opened
    bool operator==(const PurchasesStatisticFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(PurchasesStatisticFields, (), (UnlockedList, Subscriptions, Frames, Cards, Daubers, InVIPClub, WasInVIPClub,
    CurrentSubscriptionState, CurrentSubscriptionPlatform, MaxPurchase, AutoDaubsTime, DaubHintsTime, X2Puzzle, X2Xp, DynamicLinks))

// What the player owns beside his currencies. "Context" says where a thing came from; it goes to the analytics.
class PurchasesStatistic : public ProfileRecord<PurchasesStatisticFields> {
public:
    // ---- Things; one that the player has already isn't added again
    bool AddFrame(const std::string& frame, const std::string& context, bool shop, bool realMoney);
    bool AddCardsPower(CardType type, const std::string& context, bool realMoney);
    void AddDauber(int number);
    void AddUnlockedGame(const std::string& game); // doesn't raise Changed
    bool HasUnlockedGame(const std::string& game) const;

    // ---- Boosters that run for a time. More seconds prolong one that still runs
    void AddAutoDaubs(int seconds, std::int64_t now, const std::string& context, bool shop, bool realMoney, bool announce);
    void AddDaubHints(int seconds, std::int64_t now, const std::string& context, bool shop, bool realMoney, bool announce);
    void AddX2Puzzle(int seconds, std::int64_t now, const std::string& context, bool shop, bool realMoney, bool announce);
    void AddX2XP(int seconds, std::int64_t now, const std::string& context, bool shop, bool realMoney, bool announce);

    // ---- Subscriptions
    static bool IsActiveSubscriptionState(AdvancedSubscriptionState state) { return state >= AdvancedSubscriptionState::Grace; }
    std::vector<Subscription> GetCurrentSubscriptions() const; // the active ones, the best first
    std::optional<Subscription> GetCurrentSubscription() const; // the best one

    // ---- Links into the game that the player has opened
    void RegisterDynamicLink(const std::string& token, std::int64_t now);
    std::optional<std::int64_t> TryGetDynamicLink(const std::string& token) const; // when it was last opened

private:
    void AddTime(std::int64_t& until, const char* item, int seconds, std::int64_t now, const std::string& context, bool shop,
        bool realMoney, bool announce);
};

}

template<> inline constexpr bool engine::JsonByName<bingo::Platform> = true;
template<> inline constexpr bool engine::JsonByName<bingo::AdvancedSubscriptionState> = true;
