#pragma once
#include "companion/CompanionDialog.h"
#include "companion/assist/AssistStateStore.h"
#include "core/ApplicationConfig.h"
#include "round/BingoRound.h"

// What the owl's decisions, his words and his figure hand to each other.
namespace bingo {

// Each is an act of his figure, and what the language model may choose from.
enum class CompanionEmotion { Celebrate, Reassure, Encourage, Focus, Concern, Neutral, NearMiss, Fire, ExtraTimeThrow };
BOOST_DESCRIBE_ENUM(CompanionEmotion, Celebrate, Reassure, Encourage, Focus, Concern, Neutral, NearMiss, Fire, ExtraTimeThrow)

// ---- The round that he speaks of

// A ball that he threw onto one of the player's cards.
struct MagicBallThrowRecord {
    int cardIndex = 0, number = 0;
    bool madeReady = false, completed = false; // the card had its line then; its bingo was claimed
};

enum class CellState { Uncalled, Correct, Missed, Incorrect, FreeCell }; // the last two: daubed too early; the centre

// A card of the player's as it lay there when the round was over.
struct CardSnapshot {
    struct CellSnapshot {
        int Number = 0;
        CellState State = CellState::Uncalled;
        bool HasMagicBall = false, HasPowerup = false;
    };
    std::array<CellSnapshot, CardData::Side * CardData::Side> Cells; // column by column, as CardData has them
    bool BingoClaimed = false;
    int CorrectCount = 0, MissedCount = 0;
};

struct RoundResultSnapshot {
    std::vector<CardSnapshot> Cards;
    int TotalCorrect = 0, TotalMissed = 0, TotalUncalled = 0; // cells
};
RoundResultSnapshot ToSnapshot(const std::vector<BingoRound::Card>& cards);

struct RoundSnapshot {
    int missed = 0;                    // called numbers that the player didn't daub
    int claimed = 0, activeCards = 0;  // his cards with a bingo, of so many
    int instant = 0;                   // bingos that a power-up gave
    int bestPlace = 0, bingoTotal = 0; // of so many bingos in the room; 0: none
    std::vector<int> claimPlaces = {};
    std::vector<MagicBallThrowRecord> throws = {};
    std::shared_ptr<const RoundResultSnapshot> cards = {}; // as they lay there at the end

    bool IsFullWin() const { return activeCards > 0 && claimed >= activeCards; }
    int CountThrownCards(bool onlyClaimed) const; // those that one of his balls went to
    int HeroNumber() const;                       // the one ball that won the one bingo; 0: it wasn't like that
};

// ---- What he wants to talk about

enum class OfferVariant { TrialOffer, TrialStatus, PurchaseOffer, Idle };
BOOST_DESCRIBE_ENUM(OfferVariant, TrialOffer, TrialStatus, PurchaseOffer, Idle)
enum class PromptFormat { Full, Brief };
BOOST_DESCRIBE_ENUM(PromptFormat, Full, Brief)

struct ExtraTimeContract {
    std::string stage; // "demo_intro", "trial_intro", "purchase_intro", "demo_consent", "trial_status", "purchase_status"
    int closeCards = 0, oneAwayCards = 0, twoAwayCards = 0; // from a bingo
    int extraBingos = 0, calls = 0;                         // that the added time brought
    int freeUsesLeft = 0;
};

// A line that offers nothing.
struct IdleStatusContract {
    enum class Kind { Neutral, Status, Praise };
    struct Item {
        Kind kind = Kind::Neutral;
        std::optional<AssistFeature> feature = {};
    };
    std::vector<Item> items = {}; // worth a word, the most important first: two at most
    bool isFirstIntro = false;
    int variantSeed = 0; // so that he puts the same thing differently each time

    // After the session's first round he welcomes who was away.
    bool isFirstPostRoundInSession = false;
    std::int64_t secondsAway = 0; // 0: nobody knows
    int returnSeconds = 1800, softSeconds = 10800, warmSeconds = 86400, longSeconds = 259200; // from which on each greeting fits

    BOOST_DESCRIBE_NESTED_ENUM(Kind, Neutral, Status, Praise)
};

// All that may be said of one matter. A number that is 0, or an empty text, has nothing to tell.
struct OfferContextContract {
    OfferVariant variant = OfferVariant::TrialOffer;
    std::optional<AssistFeature> feature = {}; // an idle line has none
    PromptFormat promptFormat = PromptFormat::Full;
    CompanionEmotion emotion = CompanionEmotion::Neutral; // where the words name no other

    // ---- Free help
    bool isRenewal = false; // what was bought has been used up
    int trialRounds = 0;    // offered, or granted; as the player counts them
    int roundsLeft = 0;
    int missedNumbers = 0, baselineMissed = 0; // in the last round; before he helped, until it was told once

    // ---- A pack from the shop
    std::string trigger = {}; // what led to the offer: "after_trial", "after_hint_purchase", "missed_high", "after_purchase_depleted"
    std::string sku = {}, priceLabel = {};
    int packCount = 0;
    std::int64_t durationSeconds = 0;

    ExtraTimeContract extraTime = {};
    IdleStatusContract idle = {};

    bool IsQuestion() const { return variant == OfferVariant::TrialOffer || variant == OfferVariant::PurchaseOffer; }
};

// What he has decided to speak of after a round.
struct OfferDecision {
    AssistFeature feature = AssistFeature::DaubHint;
    int rounds = 0; // of a trial; or of rest, if a purchase is declined
    std::string reason = {};
    OfferContextContract context = {};
    std::optional<CompanionPurchaseData> purchase = {};

    std::string VariantText() const; // as prompts, events and stored markers name it: "trial", "magic_ball_trial_offer", "idle" …
};

// ---- What he says

enum class CompanionTrialMode { Standard, Renewal };

// One answer that the player can give, and what the owl says to it.
struct FollowupData {
    std::string reply, speech_text, emotion;
    std::string followup_semantics; // "accept" or "decline"
};

// For whoever shows it.
struct PromptResult {
    std::string scenario; // "PostRoundOffer", "PostRoundRecap", "InRoundNudge.MagicBall" …
    std::string speechText = {};
    std::vector<CompanionDialogLine> dialogLines = {}; // the same, line by line
    std::vector<std::string> quickReplies = {};        // two make it a question: yes, no
    std::vector<FollowupData> followups = {};
    CompanionEmotion emotion = CompanionEmotion::Neutral;

    std::optional<OfferVariant> offerVariant = {};
    std::optional<AssistFeature> offerFeature = {};
    bool isCompanionFirstIntro = false;
    CompanionTrialMode trialMode = CompanionTrialMode::Standard;
    std::optional<CompanionPurchaseData> companionPurchase = {};
    std::shared_ptr<const RoundResultSnapshot> roundResultSnapshot = {};
    boost::json::object analyticsContext = {};

    int magicBallCardIndex = 0, magicBallNumber = 0; // where he throws one; 0: he doesn't
};

// ---- What he shows. A plan has all that its window needs; lines may be missing.

struct CompanionPlan {
    std::string RequestId = {}; // finds it in the log
    std::string Scenario = {}; // "PostRoundOffer"; what belongs to added time begins with "RoundEndAssist.ExtraTime"
    std::optional<float> MessageLingerSecondsOverride = {}; // how long a line can be read once it stands there

    bool IsExtraTime() const { return Scenario.starts_with("RoundEndAssist.ExtraTime"); }
};

struct CompanionMessagePlan : CompanionPlan {
    std::vector<CompanionDialogLine> Lines = {};
};

// A question: what leads to it, two words to answer with, yes and no, and what he says to each.
struct CompanionQuestion : CompanionPlan {
    std::vector<CompanionDialogLine> PreLines = {}; // the last one is the question
    std::vector<std::string> Choices = {};          // without two of them the buttons say yes and no in their own words
    std::vector<CompanionDialogLine> PostLinesAccept = {}, PostLinesDecline = {};
};

struct CompanionChoicePlan : CompanionQuestion {
    bool ApplyChoiceToAiService = true; // the answer counts with the click; else it is for who asked
    std::optional<AssistFeature> TrialFeature = {};
    CompanionTrialMode TrialMode = CompanionTrialMode::Standard;
    std::shared_ptr<const RoundResultSnapshot> RoundResult = {}; // the player sees what he has missed
};

struct CompanionOfferPlan : CompanionQuestion {
    std::optional<CompanionPurchaseData> Purchase = {};
};

// In a round he throws a ball to that card of the player's, if one of his lines is a throw.
struct MagicBallCuePlan : CompanionPlan {
    std::vector<CompanionDialogLine> Lines = {};
    int CardIndex = 0, MissingNumber = 0;

    bool ContainsFireLine() const { return std::ranges::find(Lines, "Fire", &CompanionDialogLine::emotion) != Lines.end(); }
};

struct ExtraTimeStartCuePlan : CompanionPlan {
    std::vector<CompanionDialogLine> Lines = {};
};

}
