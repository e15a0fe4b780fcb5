#pragma once
#include "engine/Common.h"

namespace bingo {

enum class AssistFeature { DaubHint, AutoDaub, MagicBallAutoArm, ExtraTime }; // stored as their numbers

// How well the player knows one kind of help, and what he thinks of it.
struct AssistFeatureState {
    bool demoShown = false;
    bool trialOfferPending = false, purchaseOfferPending = false; // asked after a round, until he has answered
    int trialRoundsLeft = 0;             // for which he has a yes
    bool purchaseBalanceEnabled = false; // the owl may take from the player's own
    int featureCooldownRounds = 0;       // after a no
};
BOOST_DESCRIBE_STRUCT(AssistFeatureState, (), (demoShown, trialOfferPending, purchaseOfferPending, trialRoundsLeft, purchaseBalanceEnabled, featureCooldownRounds))

// One kind of help that the owl gives in a round. The first time is his gift. Then he asks whether he may go on for a few
// rounds, free of charge, and after these, whether he may use what the player owns: for a few rounds, too, then he asks
// again. When all that is used up, free rounds follow. After a no he keeps still for many rounds.
class CompanionAssist {
public:
    CompanionAssist(AssistFeature feature, int trialRounds, int cooldownRounds);

    enum class Mode { None, Demo, Trial, Purchase }; // who pays: nobody, he, he, the player
    Mode HelpWith(std::int64_t balance) const;       // None: not now
    void CountUse(Mode mode);
    void EndRound(std::int64_t balance);

    enum class Offer { None, Trial, Purchase };
    Offer PendingOffer() const;
    void Answer(bool isAccepted); // to that offer; without one, only a no counts
    bool IsIntroduced() const { return state.demoShown && !state.trialOfferPending; }
    bool IsResting() const { return state.featureCooldownRounds > 0; }
    bool HasRunOut(std::int64_t balance) const { return state.purchaseBalanceEnabled && balance <= 0; } // of what the player owned
    int TrialRounds() const { return trialRounds; }

private:
    void Save() const;

    std::string key;
    int trialRounds, cooldownRounds;
    AssistFeatureState state;
    bool wasUsed = false; // in this round
};

}
