/*
 * Turns the result of a round into the prompt for a message about Magic Balls: a trial offer or
 * its renewal, the status during a trial, or a purchase offer. Small helpers look at the throws
 * and claims of the round and choose instructions, which Steps numbers and joins into
 * STRUCTURE_HINT. Each composer then adds followup directives, its own user directives and the
 * previous utterances, and after these the facts that back up the wording. The round is only read,
 * and the composers leave the writer unbuilt.
 */
#include "companion/language/prompts/PostRoundComposers.h"
#include "core/FormatUtility.h"

// The owl throws a magic ball when a card lacks one number.
namespace bingo {

namespace {

// A fragment that ends in the middle of a sentence: each user puts "ask ... question" before it
// and the CTA buttons after it.
constexpr auto WantsThisHelp = "whether they want this help in the next rounds, matching";

// The owl tells about its most successful throw.
const MagicBallThrowRecord* GetHeroThrow(const RoundSnapshot& round)
{
    // Completing a card ranks above making it ready, and that above a throw with neither effect.
    // On a tie max_element keeps the first, so ranks 0, 1, 1 give the second throw.
    auto rank = [](auto& one) { return one.completed ? 2 : one.madeReady ? 1 : 0; };
    auto hero = std::ranges::max_element(round.throws, {}, rank);
    // Null means that the round had no throws, so callers must test for it. Otherwise the pointer
    // leads into round.throws and holds only as long as that vector is alive and unchanged.
    return hero == round.throws.end() ? nullptr : &*hero;
}

void AddThrowFact(const MagicBallThrowRecord& one, PromptDirectiveWriter& prompt)
{
    // A throw gets just its strongest status: one that is both completed and madeReady is written
    // as completed.
    prompt.AddContextFact(fmt::format("MAGIC_BALL_THROW card={} number={} status={}", one.cardIndex, one.number,
        one.completed ? "completed" : one.madeReady ? "ready" : "in_progress"));
}

int CountTopClaims(const RoundSnapshot& round)
{
    // Counts places, not claims, so a bingo in a lower place adds nothing: places 1, 3 and 7 give
    // 2. A place of 0 is left out as well.
    return int(std::ranges::count_if(round.claimPlaces, [](int place) { return place >= 1 && place <= 3; }));
}
bool HasFirstPlace(const RoundSnapshot& round) { return std::ranges::find(round.claimPlaces, 1) != round.claimPlaces.end(); }

// ---- How a trial offer begins after a claimed bingo

std::string DescribeClaim(const RoundSnapshot& round)
{
    // The cap sends counts above 3 to the default case together with 3. With places 2 and 8 the
    // count is 1 and there is no first place, so the text speaks of the top 3 places.
    switch(std::min(CountTopClaims(round), 3)) {
        case 0: return "celebrate the shared bingo win as teamwork";
        case 1: return HasFirstPlace(round) ? "celebrate that your teamwork secured the very first bingo place this round"
            : "celebrate that your teamwork landed a bingo in the top 3 places this round";
        case 2: return "celebrate that your teamwork claimed 2 bingos in the top 3 places this round";
        default: return "celebrate that your teamwork claimed 3 bingos and all of them landed in the top 3 places this round";
    }
}

std::string DescribeClaimBriefly(const RoundSnapshot& round)
{
    // Ends in "you took" so that the cases with a top place can complete it. Case 0 has no place
    // to name and needs a sentence of its own.
    constexpr auto Feeling = "share a short celebratory teammate feeling and explicitly say that you took";
    switch(std::min(CountTopClaims(round), 3)) {
        case 0: return "share a short celebratory teammate feeling about the shared bingo win";
        case 1: return fmt::format("{} {} in this round", Feeling, HasFirstPlace(round) ? "the #1 bingo place" : "a top-3 bingo place");
        case 2: return fmt::format("{} 2 of the top 3 bingo places in this round", Feeling);
        default: return fmt::format("{} all 3 top bingo places in this round", Feeling);
    }
}

std::string BuildRenewalHint(bool isBrief)
{
    // Takes no round, since a renewal speaks of the used-up supply and not of what was won. The
    // brief form differs in one word, "concise" for "clear".
    return Steps({
        "say with regret that our Magic Ball supply has run out for now",
        "convey sincere willingness to continue helping in the next rounds, in calm natural wording without intensifiers or repeated emphasis",
        fmt::format("say that if they want, you can give a few more Magic Balls from yourself for the next rounds, then ask one {} yes/no "
        "permission question matching the CTA", isBrief ? "concise" : "clear"),
    });
}

// The owl's balls have completed lines, but the player didn't claim them.
std::string BuildMissedClaimLearningHint(int readyCards)
{
    // The steps lay the missed claim on the late explanation and not on the player, then lead from
    // there to the question about the next rounds.
    return Steps({
        "start with one short gentle regret sentence (no blame, under 15 words) and include this exact causal chain: When I dropped a Magic "
            "Ball -> you could tap Bingo immediately",
        fmt::format("in one warm teammate sentence, say that if you had explained this earlier, together you could have claimed {} this "
        "round", FormatUtility::CountOf(readyCards, "bingo")), fmt::format("ask one concise yes/no question {} CTA buttons", WantsThisHelp),
    });
}

std::string BuildTrialHint(const RoundSnapshot& round, bool isBrief)
{
    // Comes before the choice of a hero: with nothing claimed but cards made ready, explaining how
    // to claim matters more than celebrating the throw. One claimed bingo is enough to skip this.
    if(int ready = round.CountThrownCards(false); round.claimed == 0 && ready > 0) return BuildMissedClaimLearningHint(ready);
    auto hero = GetHeroThrow(round);
    // Without a throw there is no success to point to, so this hint and the next describe what the
    // help would do.
    if(!hero && isBrief) return Steps({
        "share a short celebratory teammate feeling",
        "in one compact line, say that when they create a one-away moment you can drop the missing number so you finish bingos together",
        fmt::format("finish with a concise yes/no question {} the CTA buttons", WantsThisHelp),
    });
    if(!hero) return Steps({
        "celebrate the round and how close the bingo was getting",
        "in one short line, say that when they create a one-away moment, you can drop the missing number to finish the bingo together",
        fmt::format("finish with a friendly yes/no question {} the CTA buttons", WantsThisHelp),
    });

    // From here on hero isn't null, because both cases without one have returned. Keep it so: the
    // lines below read its number and flags without a test.
    int assisted = round.CountThrownCards(true);
    // Below two assisted cards the sentence can name the one number that mattered. From two on it
    // gives the count and keeps the numbers out: with 3 in brief form it reads "celebrate that
    // together you closed 3 bingos in this round".
    auto causation = assisted < 2
        ? fmt::format("in one warm, natural sentence (max 12 words), state direct causation: your Magic Ball {} helped complete their bingo "
        "card; avoid observer verbs (saw/noticed/watched)", hero->number)
        : fmt::format("in one warm, natural sentence, celebrate {} together you closed {} bingos in this round; keep it teammate-focused "
            "and avoid {}ball numbers or throw-by-throw details", isBrief ? "that" : "the shared result that", assisted, isBrief ? "" : "listing ");
    // The brief hint tells only completed from not completed, and doesn't mention places for the
    // latter.
    if(isBrief)
        return Steps({hero->completed ? DescribeClaimBriefly(round)
            : "share a short celebratory teammate feeling about the shared bingo win", causation,
                fmt::format("ask one concise yes/no question {} CTA buttons", WantsThisHelp)});
    // The full hint has three openings, in the order of the ranks in GetHeroThrow: completed, made
    // ready, and neither.
    return Steps({hero->completed ? DescribeClaim(round) : hero->madeReady
        ? "cheer that your teamwork set up the near-miss and the magic ball sealed the line so bingo is ready to claim"
        : "celebrate the teamwork moment where you were one number away from bingo", causation,
        fmt::format("ask one upbeat yes/no question {} the CTA buttons", WantsThisHelp)});
}

}

void ComposeMagicBallTrialOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    bool isRenewal = context.offer.isRenewal;
    // Picks between the renewal text and the first-offer text for one directive. It takes plain C
    // strings, so entries built with fmt::format use their own conditional instead.
    auto choose = [&](const char* renewal, const char* first) { return isRenewal ? renewal : first; };
    AddFollowupDirectives(prompt, Answers::Wanted);
    // STRUCTURE_HINT gets its closing full stop here, as the joined steps carry none; the extra
    // sentence for brief prompts starts with a space for the same reason. BuildTrialHint runs for
    // first offers only, so a renewal leaves the round's result out of its steps.
    prompt.AddUserDirectives({
        {"EMOTION_PRIMARY", choose("gentle_reassurance", "delighted_when_there_are_wins")},
        {"EMOTION_SECONDARY", choose("steady_friend", "supportive_encouraging_empathetic")},
        {"LEXICON_GUIDE", isRenewal ? fmt::format("Use supportive teammate-centered wording. {}", shared::SupportiveWords) : shared::LexiconGuide},
        {"GOAL", choose("Use an empathy-first renewal framing: acknowledge that this help has just ended, reinforce teammate bond, then "
            "offer a few more rounds of personal companion help.",
            "Invite the player to keep using Magic Balls so you can clinch bingos together in the next rounds")},
        {"STRUCTURE_HINT", fmt::format("{}.{}", isRenewal ? BuildRenewalHint(IsBrief(context)) : BuildTrialHint(context.round, IsBrief(context)),
            IsBrief(context) ? " Keep each numbered instruction to a single sentence." : "")},
        {"ACTION", choose("Present personal companion help for the next few rounds as supportive teamwork, not as a commercial proposition.",
            "Offer continued companion help so you can drop missing numbers when the card is one away")},
        {"CALL_TO_ACTION", choose("Ask one gentle yes/no permission question in the final line.", shared::CallToAction)},
        {"STYLE_REINFORCE", choose("Prioritize empathy, reassurance, and partnership language; avoid transaction framing; use non-long "
            "sentences.", shared::StyleReinforce)},
        {"FOLLOWUP_EXPECTATION", shared::FollowupExpectation},
        {"CTA_SEMANTICS", shared::CtaSemantics},
        {"FOLLOWUP_CONTENT", shared::FollowupContent},
    });
    AddPreviousUtterances(prompt);

    // Every throw is listed here, successful or not, for renewals too.
    for(auto& one : context.round.throws) AddThrowFact(one, prompt);
    if(isRenewal) prompt.AddContextFact("RENEWAL_AFTER_DEPLETION", 1);
    AddRoundFacts(context.round, prompt);
    // Both claim facts are left out when they don't apply, instead of being sent as 0. They use
    // the same two helpers as the wording of the hint, so facts and praise agree.
    if(int top = CountTopClaims(context.round)) prompt.AddContextFact("BINGO_TOP3_CLAIMS", top);
    if(HasFirstPlace(context.round)) prompt.AddContextFact("BINGO_FIRST_PLACE", 1);
}

// ---- During the trial

namespace {

std::vector<std::string> DescribeResult(const RoundSnapshot& round)
{
    int assisted = round.CountThrownCards(true), ready = round.CountThrownCards(false);
    // No claim and no throw: nothing to celebrate or explain, so a single encouraging step is the
    // whole result.
    if(round.claimed <= 0 && round.throws.empty())
        return {"add a short upbeat supportive line about getting bingo next round; avoid technical terms like claims"};
    // Nothing claimed although balls were thrown: the steps explain how a throw leads to a claim.
    // Past this return claimed is at least 1, which the texts below rely on.
    if(round.claimed <= 0) return {
        "start with one short gentle regret sentence (no blame, under 15 words) and include this exact causal chain: When I dropped a Magic "
            "Ball -> you could tap Bingo immediately",
        fmt::format("in one warm teammate sentence with calm_supportive/neutral_supportive tone, explicitly say that already in this round "
        "you could have claimed {} together", FormatUtility::CountOf(ready, "bingo")),
    };
    std::vector<std::string> steps{round.claimed == 1 ? "congratulate the player for claiming bingo"
        : fmt::format("celebrate the round result and explicitly mention you got {} bingos", round.claimed)};
    // A hero number of 0 stands for none, and the step is dropped.
    if(int hero = round.HeroNumber()) steps.push_back(fmt::format("briefly state that magic ball number {} worked perfectly for that bingo", hero));
    // Singles out the assisted bingos only when they are a part of several. Claimed 3 and assisted
    // 2 add this step; claimed 3 and assisted 3 don't, nor does a single claim.
    if(round.claimed > 1 && assisted > 0 && assisted < round.claimed)
        steps.push_back(fmt::format("celebrate teamwork and explicitly mention you helped claim {} together with magic ball throws this "
            "round, without listing ball numbers", FormatUtility::CountOf(assisted, "bingo")));
    return steps;
}

}

void ComposeMagicBallTrialStatus(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& round = context.round;
    bool isLast = context.offer.roundsLeft == 1;
    auto steps = DescribeResult(round);
    // Appended after the steps about the result, so the message closes with the promise of help.
    // It is a statement, which fits a prompt that asks for no answer.
    steps.push_back(isLast ? "add one short declarative reassurance, in your own words, that your help is available for one more round"
        : "add one short declarative reassurance, in your own words, that you will continue supporting the player in upcoming rounds");

    AddFollowupDirectives(prompt, Answers::NoneToStatus);
    prompt.AddUserDirectives({
        {"STYLE", "Keep each numbered instruction to a single sentence and keep the total under 20 words."},
        {"EMOTION_PRIMARY", "delighted_when_there_are_wins"},
        {"EMOTION_SECONDARY", "supportive_encouraging_empathetic"},
        {"LEXICON_GUIDE", shared::LexiconGuide},
        {"GOAL", "Celebrate the ongoing Magic Ball teamwork while the trial is active"},
        {"NOTE", isLast ? "Let them know you can still drop a magic ball for one more round, in a warm and encouraging tone." : ""},
        {"STRUCTURE_HINT", Steps(steps) + "."},
    });
    AddPreviousUtterances(prompt);

    AddRoundFacts(round, prompt);
    std::set<int> told;
    // Without a claim each throw is written. With one, only completed throws count, one for each
    // card. The test for completed must come before insert: if card 2 has a ready throw and then a
    // completed one, the first mustn't mark the card as told, or the second would be lost.
    for(auto& one : round.throws)
        if(round.claimed <= 0 || (one.completed && told.insert(one.cardIndex).second)) AddThrowFact(one, prompt);
}

// ---- When the trial's or the player's balls are used up

namespace {

constexpr auto LookBack = "look back warmly on the magic balls of the last rounds"; // the owl threw none in this round

std::string DescribeClinchedBingo(const RoundSnapshot& round, bool areAllAssisted)
{
    // Only the brief purchase offer uses this; the full one words its opening itself.
    auto hero = GetHeroThrow(round);
    if(!hero) return LookBack;
    if(!hero->completed || round.claimed <= 0) return "celebrate in your own words that the magic ball lined up the bingo so it’s ready";
    // This wording sends the model to MAGIC_BALL_HELP_NOTE, which the purchase offer fills under
    // the same condition. Change the two together.
    if(areAllAssisted)
        return "celebrate in your own words that the magic ball clinched that bingo for them, and in this same first sentence explicitly "
            "include the round fact from MAGIC_BALL_HELP_NOTE";
    return fmt::format("celebrate the round result and explicitly mention they claimed {} this round",
        FormatUtility::CountOf(round.claimed, "bingo"));
}

std::string DescribeHelp(const RoundSnapshot& round)
{
    // Several bingos are told as a count, a single one by the number that closed it. If there is
    // no such number, the note stays empty.
    if(round.claimed > 1) return fmt::format("Magic Balls helped us close {} bingos this round.", round.claimed);
    int hero = round.HeroNumber();
    return hero ? fmt::format("Magic Ball number {} helped us close the bingo.", hero) : "";
}

}

void ComposeMagicBallPurchaseOffer(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& offer = context.offer;
    auto& round = context.round;
    auto hero = GetHeroThrow(round);
    // A count of 0 or less is raised to 1, so the question and the pack fact below both speak of
    // at least one ball.
    int pack = std::max(offer.packCount, 1);
    // The first test is needed because 0 assisted of 0 claimed would otherwise pass as all
    // assisted.
    bool areAllAssisted = round.claimed > 0 && round.CountThrownCards(true) == round.claimed;
    // The wording follows the count: 1 gives "a Magic Ball", 5 gives "5 Magic Balls".
    auto question = fmt::format("ask one concise yes/no question about whether the player wants to get {} now to continue this help; keep "
        "ownership of the purchase decision with the player", pack == 1 ? "a Magic Ball" : fmt::format("{} Magic Balls", pack));
    // Both forms keep the same order: celebrate, admit that the balls are gone, wish to go on,
    // ask. The question stands last because CALL_TO_ACTION wants the message to end with it.
    auto steps = IsBrief(context) ? Steps({
        DescribeClinchedBingo(round, areAllAssisted),
        "say with gentle regret that you cannot personally help more now because you are out of magic balls",
        "say you really want to continue your great teamwork together",
        question,
    }) : Steps({
        hero ? fmt::format("celebrate the clutch {} you just pulled off together", hero->completed ? "bingo" : "save") : LookBack,
        "say with gentle regret that you cannot personally help more right now because you're out of magic balls",
        "say you genuinely want to continue your great teamwork together",
        question,
    });

    AddFollowupDirectives(prompt, Answers::Wanted);
    prompt.AddUserDirectives({
        {"STYLE", IsBrief(context)
            ? "Each sentence should be short, clear, emotionally warm, and concrete. Keep wording simple, avoid filler, and make every "
                "sentence carry one clear meaning."
            : "Each sentence should sound natural, warm, and specific. Keep phrasing clear and concrete, avoid filler, and let each "
            "sentence express one clear idea."},
        {"EMOTION_PRIMARY", "delighted_when_there_are_wins"},
        {"EMOTION_SECONDARY", "supportive_encouraging_empathetic"},
        {"LEXICON_GUIDE", shared::LexiconGuide},
        {"GOAL", "Invite the player to get more Magic Balls so the teamwork can keep going"},
        {"STRUCTURE_HINT", steps + (IsBrief(context) ? ". Keep each numbered instruction to a single sentence." : ".")},
        {"ACTION", "Offer a pack of Magic Balls so you can keep helping in the next rounds"},
        {"CALL_TO_ACTION", shared::CallToAction},
        {"STYLE_REINFORCE", shared::StyleReinforce},
        {"FOLLOWUP_EXPECTATION", shared::FollowupExpectation},
        {"CTA_SEMANTICS", shared::CtaSemantics},
        {"FOLLOWUP_CONTENT",
            fmt::format("{} For decline, avoid implying the Magic Ball help is active or guaranteed; keep it warm and neutral, explicitly "
            "reassure that you stay available whenever they want support later, and end on a friendly no-pressure note.", shared::FollowupContent)},
        {"MAGIC_BALL_HELP_NOTE", areAllAssisted ? DescribeHelp(round) : ""},
    });
    AddPreviousUtterances(prompt);

    for(auto& one : round.throws) AddThrowFact(one, prompt);
    prompt.AddContextFact("MAGIC_BALL_PACK_COUNT", pack);
    // Written only when the offer names a product, so the prompt never holds the key with nothing
    // after it.
    if(!offer.sku.empty()) prompt.AddContextFact(fmt::format("MAGIC_BALL_PACK_SKU={}", offer.sku));
    AddRoundFacts(round, prompt);
}

}
