#pragma once
#include "companion/CompanionDialog.h"
#include "companion/assist/AssistStateStore.h"
#include "core/ApplicationConfig.h"
#include "round/BingoRound.h"

// The records that the owl's decisions, words and figure hand to each other.
namespace bingo {

// The owl's figure has an act for each. The language model chooses among them.
enum class CompanionEmotion { Celebrate, Reassure, Encourage, Focus, Concern, Neutral, NearMiss, Fire, ExtraTimeThrow };
BOOST_DESCRIBE_ENUM(CompanionEmotion, Celebrate, Reassure, Encourage, Focus, Concern, Neutral, NearMiss, Fire, ExtraTimeThrow)

// ---- The round that the owl speaks of

// A ball that the owl threw onto one of the player's cards.
struct MagicBallThrowRecord {
    int cardIndex = 0, number = 0;
    bool madeReady = false, completed = false; // the card then had a line; the player claimed its bingo
};

enum class CellState { Uncalled, Correct, Missed, Incorrect, FreeCell }; // Incorrect: daubed, but not called

// One of the player's cards at the end of the round.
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
    int claimed = 0, activeCards = 0;  // the player's cards: with a bingo, and all
    int instant = 0;                   // bingos that a power-up gave
    int bestPlace = 0, bingoTotal = 0; // bestPlace 0: the player has no bingo; bingoTotal: all in the room
    std::vector<int> claimPlaces = {};
    std::vector<MagicBallThrowRecord> throws = {};
    std::shared_ptr<const RoundResultSnapshot> cards = {}; // at the end of the round

    bool IsFullWin() const { return activeCards > 0 && claimed >= activeCards; }
    int CountThrownCards(bool onlyClaimed) const; // the cards that the owl threw a ball to
    int HeroNumber() const;                       // the number of the single ball that won the round's single bingo; else 0
};

// ---- What the owl wants to talk about

enum class OfferVariant { TrialOffer, TrialStatus, PurchaseOffer, Idle };
BOOST_DESCRIBE_ENUM(OfferVariant, TrialOffer, TrialStatus, PurchaseOffer, Idle)
enum class PromptFormat { Full, Brief };
BOOST_DESCRIBE_ENUM(PromptFormat, Full, Brief)

struct ExtraTimeContract {
    std::string stage; // "demo_intro", "trial_intro", "purchase_intro", "demo_consent", "trial_status", "purchase_status"
    int closeCards = 0, oneAwayCards = 0, twoAwayCards = 0; // cards that lack one or two numbers
    int extraBingos = 0, calls = 0;                         // brought by the added time
    int freeUsesLeft = 0;
};

// A line that offers nothing.
struct IdleStatusContract {
    enum class Kind { Neutral, Status, Praise };
    struct Item {
        Kind kind = Kind::Neutral;
        std::optional<AssistFeature> feature = {};
    };
    std::vector<Item> items = {}; // two at most, the more important one first
    bool isFirstIntro = false;
    int variantSeed = 0; // varies the wording

    // After the session's first round the owl welcomes the player back.
    bool isFirstPostRoundInSession = false;
    std::int64_t secondsAway = 0; // 0: unknown
    int returnSeconds = 1800, softSeconds = 10800, warmSeconds = 86400, longSeconds = 259200; // the shortest absence for each greeting

    BOOST_DESCRIBE_NESTED_ENUM(Kind, Neutral, Status, Praise)
};

// The facts for one message. A number that is 0 and an empty text aren't mentioned.
struct OfferContextContract {
    OfferVariant variant = OfferVariant::TrialOffer;
    std::optional<AssistFeature> feature = {}; // an idle line has none
    PromptFormat promptFormat = PromptFormat::Full;
    CompanionEmotion emotion = CompanionEmotion::Neutral; // for lines that come without one

    // ---- Free help
    bool isRenewal = false; // the player has used up what he had bought
    int trialRounds = 0;    // offered or granted, as the player counts them
    int roundsLeft = 0;
    int missedNumbers = 0, baselineMissed = 0; // in the last round; before the owl helped (0 once the owl has told the difference)

    // ---- A pack from the shop
    std::string trigger = {}; // what led to the offer: "after_trial", "after_hint_purchase", "missed_high", "after_purchase_depleted"
    std::string sku = {}, priceLabel = {};
    int packCount = 0;
    std::int64_t durationSeconds = 0;

    ExtraTimeContract extraTime = {};
    IdleStatusContract idle = {};

    bool IsQuestion() const { return variant == OfferVariant::TrialOffer || variant == OfferVariant::PurchaseOffer; }
};

// What the owl has decided to speak of after a round.
struct OfferDecision {
    AssistFeature feature = AssistFeature::DaubHint;
    int rounds = 0; // of a trial; for a purchase, the rest after a no
    std::string reason = {};
    OfferContextContract context = {};
    std::optional<CompanionPurchaseData> purchase = {};

    std::string VariantText() const; // the name in prompts, events and stored markers: "trial", "magic_ball_trial_offer", "idle" …
};

// ---- What the owl says

enum class CompanionTrialMode { Standard, Renewal };

// One answer that the player can give, and what the owl says to it.
struct FollowupData {
    std::string reply, speech_text, emotion;
    std::string followup_semantics; // "accept" or "decline"
};

// The owl's words, ready to be shown.
struct PromptResult {
    std::string scenario; // "PostRoundOffer", "PostRoundRecap", "InRoundNudge.MagicBall" …
    std::string speechText = {};
    std::vector<CompanionDialogLine> dialogLines = {}; // the same text, line by line
    std::vector<std::string> quickReplies = {};        // with two of them it is a question: yes, no
    std::vector<FollowupData> followups = {};
    CompanionEmotion emotion = CompanionEmotion::Neutral;

    std::optional<OfferVariant> offerVariant = {};
    std::optional<AssistFeature> offerFeature = {};
    bool isCompanionFirstIntro = false;
    CompanionTrialMode trialMode = CompanionTrialMode::Standard;
    std::optional<CompanionPurchaseData> companionPurchase = {};
    std::shared_ptr<const RoundResultSnapshot> roundResultSnapshot = {};
    boost::json::object analyticsContext = {};

    int magicBallCardIndex = 0, magicBallNumber = 0; // where the owl throws one; number 0: it doesn't
};

// ---- What the owl shows. A plan holds all that its window needs, but may have no lines.

struct CompanionPlan {
    std::string RequestId = {}; // for the log
    std::string Scenario = {}; // "PostRoundOffer" …; for extra time it begins with "RoundEndAssist.ExtraTime"
    std::optional<float> MessageLingerSecondsOverride = {}; // how long a finished line stays

    bool IsExtraTime() const { return Scenario.starts_with("RoundEndAssist.ExtraTime"); }
};

struct CompanionMessagePlan : CompanionPlan {
    std::vector<CompanionDialogLine> Lines = {};
};

// A question with its two answers, yes and no, and what the owl says to each.
struct CompanionQuestion : CompanionPlan {
    std::vector<CompanionDialogLine> PreLines = {}; // the last line is the question
    std::vector<std::string> Choices = {};          // the buttons' words; without two of them the buttons have their own
    std::vector<CompanionDialogLine> PostLinesAccept = {}, PostLinesDecline = {};
};

struct CompanionChoicePlan : CompanionQuestion {
    bool ApplyChoiceToAiService = true; // tell the AIService at the click; false: only the caller gets the answer
    std::optional<AssistFeature> TrialFeature = {};
    CompanionTrialMode TrialMode = CompanionTrialMode::Standard;
    std::shared_ptr<const RoundResultSnapshot> RoundResult = {}; // shows the player what he has missed
};

struct CompanionOfferPlan : CompanionQuestion {
    std::optional<CompanionPurchaseData> Purchase = {};
};

// Words during a round. With a line whose emotion is Fire, the owl throws a ball to this card of the player's.
struct MagicBallCuePlan : CompanionPlan {
    std::vector<CompanionDialogLine> Lines = {};
    int CardIndex = 0, MissingNumber = 0;

    bool ContainsFireLine() const { return std::ranges::find(Lines, "Fire", &CompanionDialogLine::emotion) != Lines.end(); }
};

struct ExtraTimeStartCuePlan : CompanionPlan {
    std::vector<CompanionDialogLine> Lines = {};
};

}
