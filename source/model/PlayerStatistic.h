#pragma once
#include "core/CardType.h"
#include "core/GameEvents.h"
#include "core/PlayerConfig.h"
#include "engine/DateTime.h"
#include "model/MiddleValue.h"
#include "model/ProfileRecord.h"

namespace bingo {

class RoundStatistic;

// How many rows the offers' local store has.
struct DatabaseStatistic {
    int Offers = 0, Purchases = 0, Sessions = 0;
    bool operator==(const DatabaseStatistic&) const = default;
};
BOOST_DESCRIBE_STRUCT(DatabaseStatistic, (), (Offers, Purchases, Sessions))

// Where the player stands in the shop's changing prices. Times are Unix seconds.
struct SmartOfferState {
    std::string StateId; // none yet
    std::int64_t StateExpiration = 0, ConversionDelay = 0;
    bool operator==(const SmartOfferState&) const = default;
};
BOOST_DESCRIBE_STRUCT(SmartOfferState, (), (StateId, StateExpiration, ConversionDelay))

// How the player plays, measured round by round. Delays are seconds, rates are 0 to 1.
struct PlayingHabits {
    std::vector<MiddleValue> MarkNumberDelays; // from the call to the daub on the first card, on the second card, ...
    MiddleValue NumbersMissedRate;             // in spite of its name: the share of called numbers that were daubed
    MiddleValue UncalledNumberRate;            // the share of daubs on numbers that weren't called
    MiddleValue FixUncalledNumberDelay;
    MiddleValue ClaimBingoDelayStandardPatterns, MissedBingoRateStandardPatterns, BingoCombinationDefinitionErrorStandardPatterns;
    MiddleValue ClaimBingoDelaySpecialPattern, MissedBingoRateSpecialPattern, BingoCombinationDefinitionErrorSpecialPattern;
    MiddleValue BoosterActivationDelay, BoostersPurchasedInRound, CardsPerRound;
    MiddleValue BonusWheelDoubleRewardRate;

    int LastPlayRoundDay = 0;   // 0: no round yet
    int RoundsInCurrentDay = 0; // not counting the day's first
    MiddleValue RoundsPerDay;
    MiddleValue LastRoomPlayRate; // the share of rounds played in the last room unlocked

    // Counted since the last round ended. At the end of a round they go into the averages below.
    int BoughtCoinsForMoneyInCurrentRound = 0, BoughtBoostersForMoneyInCurrentRound = 0;
    int BoughtBingosForCoinsInCurrentRound = 0, BoughtBoostersForCoinsInCurrentRound = 0;
    int FreeCoinsInCurrentRound = 0, FreeBingoInCurrentRound = 0;
    MiddleValue BoughtCoinsForMoneyPerRound, BoughtBoostersForMoneyPerRound;
    MiddleValue BoughtBingoForCoinPerRound, BoughtBoostersForCoinsPerRound;
    MiddleValue FreeCoinsPerRound, FreeBingoPerRound;

    bool operator==(const PlayingHabits&) const = default;
};
BOOST_DESCRIBE_STRUCT(PlayingHabits, (), (MarkNumberDelays, NumbersMissedRate, UncalledNumberRate, FixUncalledNumberDelay,
    ClaimBingoDelayStandardPatterns, MissedBingoRateStandardPatterns, BingoCombinationDefinitionErrorStandardPatterns,
    ClaimBingoDelaySpecialPattern, MissedBingoRateSpecialPattern, BingoCombinationDefinitionErrorSpecialPattern,
    BoosterActivationDelay, BoostersPurchasedInRound, CardsPerRound, BonusWheelDoubleRewardRate,
    LastPlayRoundDay, RoundsInCurrentDay, RoundsPerDay, LastRoomPlayRate,
    BoughtCoinsForMoneyInCurrentRound, BoughtBoostersForMoneyInCurrentRound, BoughtBingosForCoinsInCurrentRound,
    BoughtBoostersForCoinsInCurrentRound, FreeCoinsInCurrentRound, FreeBingoInCurrentRound,
    BoughtCoinsForMoneyPerRound, BoughtBoostersForMoneyPerRound, BoughtBingoForCoinPerRound, BoughtBoostersForCoinsPerRound,
    FreeCoinsPerRound, FreeBingoPerRound))

struct PlayerStatisticFields : PlayingHabits {
    std::map<std::string, EventProgress> EventsProgress; // by the event's name

    int RoundsPlayed = 0, CardsPlayed = 0;
    std::string LastPlayedExoticGame;
    CardType LastPlayedCardType = CardType::None;
    int RoundsWithCardType = 0;
    std::string LastGame;

    std::vector<std::string> GDPRConsentLog; // oldest first
    int PrivacyPolicyVersion = 0;            // that the log belongs to
    bool WasCreatedFromRemoteConfig = false;
    std::optional<bingo::StartBalance> StartBalance; // what the player was given; former versions didn't store it
    std::optional<bingo::DatabaseStatistic> DatabaseStatistic;

    std::string LastPurchaseTime; // UTC, "MM/dd/yyyy HH:mm:ss"
    int PurchaseCount = 0;
    int BadCall = 0, Bingo = 0;

    std::string LaunchDay; // of the first launch; written like LastPurchaseTime
    int LaunchNumber = 0;
    bool GotFreeBonus = false, GotFreeBonusHints = false;
    bool RateUsMissionComplete = false;
    int RateUsPopupsLevel = 0, IOSNativeRateUsLastRequestedLevel = 0;
    bool TutorialCompleted = false, BingoSlotsTutorialCompleted = false, ExoticBingoTutorialCompleted = false;
    bingo::SmartOfferState SmartOfferState;
    int MagicBallsUsed = 0;

    bool operator==(const PlayerStatisticFields&) const = default;
};
BOOST_DESCRIBE_STRUCT(PlayerStatisticFields, (PlayingHabits), (EventsProgress, RoundsPlayed, CardsPlayed, LastPlayedExoticGame,
    LastPlayedCardType, RoundsWithCardType, LastGame, GDPRConsentLog, WasCreatedFromRemoteConfig, StartBalance, DatabaseStatistic,
    PrivacyPolicyVersion, LastPurchaseTime, PurchaseCount, BadCall, Bingo, LaunchDay, LaunchNumber, GotFreeBonus, GotFreeBonusHints,
    RateUsMissionComplete, RateUsPopupsLevel, IOSNativeRateUsLastRequestedLevel, TutorialCompleted, BingoSlotsTutorialCompleted,
    ExoticBingoTutorialCompleted, SmartOfferState, MagicBallsUsed))

// What the player did so far: counts, habits, milestones.
class PlayerStatistic : public ProfileRecord<PlayerStatisticFields> {
public:
    // ---- Days since the first launch, by the device's own clock
    int GetDays() const;
    int GetCurrentDay() const { return GetDays() + 1; } // 1 on the first day
    DateTime GetLaunchDayTime() const;
    void SetLaunchDay(DateTime time) { Set(&PlayerStatisticFields::LaunchDay, time.ToString()); }

    // ---- Rounds
    void AddRoundStatistic(const RoundStatistic* round); // null for an exotic round, which isn't measured
    void AddRoundsPlayed();

    // ---- Special events of the rooms. These don't raise Changed
    EventProgress GetProgressForEvent(const GameEvent& event) const;
    void AddGameEventProgress(const GameEvent& event, int progressIndex);
    std::optional<RewardItems> CompleteEventStep(const GameEvent& event); // the step's reward; none while it isn't done

    // ---- Purchases and consents
    void AddPurchase();
    bool AddRecordToGDPRLog(const std::string& record); // false when it is there already; doesn't raise Changed
    void AddPrivacyPolicyConsent(const std::vector<std::string>& log, int version);
    void WithdrawConsent(const std::string& record);

private:
    void AddMeasurement(const RoundStatistic& round);
    void AddRoundOfDay();
};

}
