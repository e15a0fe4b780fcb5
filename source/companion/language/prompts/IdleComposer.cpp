/*
 * Writes the prompt for a line that asks nothing and offers nothing. One subject is chosen in a
 * fixed order: the first introduction, a greeting after an absence, praise for help in the round,
 * and otherwise the mood of the round. The chosen hint goes into directives that forbid questions,
 * quick replies and followups, and the facts about the round come last. The greeting and mood
 * tables hold two wordings each, and a seed in the context picks one, so the choice does not
 * depend on chance here.
 */
#include "companion/language/prompts/PostRoundComposers.h"
#include "core/FormatUtility.h"
#include "engine/Format.h"
#include "engine/Json.h"

// A line without an offer: a welcome, a word about the round, a word about the owl's help in it, or just company.
namespace bingo {

namespace {

using Choice = std::array<const char*, 2>; // the same content in two wordings

// Picks a greeting by the length of the absence, or returns null if none is due. The tables are
// static, so the pointer stays valid after the return.
const Choice* ResolveGreeting(const IdleStatusContract& idle)
{
    static constexpr Choice Return{
        "1) acknowledge in one short line that they are back and you are ready to continue together; 2) keep it compact, warm, and no more "
            "than two short sentences.",
        "1) give a quick return bridge so they feel smoothly back in the flow; 2) keep the tone friendly and concise."};
    static constexpr Choice Soft{
        "1) warmly welcome them back after a short break; 2) add one light supportive line about continuing together, under two short sentences.",
        "1) say it is good to see them back today; 2) keep it gentle, upbeat, and concise."};
    static constexpr Choice Warm{
        "1) welcome them back with noticeably warmer emotion after being away; 2) add one supportive line that you are glad to continue together.",
        "1) say you missed playing together and are happy they returned; 2) keep it kind and natural in one or two short sentences."};
    static constexpr Choice LongAway{
        "1) warmly greet them after a long absence and say you are really glad they are back; 2) keep it affectionate but respectful, with "
            "no pressure or guilt.",
        "1) acknowledge it has been a while in friendly wording and celebrate their return; 2) keep it supportive and concise."};
    // A greeting belongs to the first line after a round in a session and needs an absence of at
    // least returnSeconds. The check for 0 keeps a player who was not away from being welcomed
    // back when returnSeconds is 0.
    if(!idle.isFirstPostRoundInSession || idle.secondsAway <= 0 || idle.secondsAway < idle.returnSeconds) return nullptr;
    // Each limit is raised to at least the one before it, so settings out of order cannot make a
    // longer absence sound cooler. Limits of 100, 50, 300 and 200 become 100, 100, 300 and 300.
    int soft = std::max(idle.softSeconds, idle.returnSeconds), warm = std::max(idle.warmSeconds, soft), longAway = std::max(idle.longSeconds, warm);
    // The longest absence is tested first, since it passes the shorter limits too. With those
    // numbers 150 seconds give Soft and 300 give LongAway.
    return idle.secondsAway >= longAway ? &LongAway : idle.secondsAway >= warm ? &Warm : idle.secondsAway >= soft ? &Soft : &Return;
}

// A bingo outweighs misses: 1 bingo and 4 misses still give Celebrate. Reassure needs misses
// without a bingo.
const Choice& ResolveMood(const RoundSnapshot& round)
{
    static constexpr Choice Neutral{
        "1) offer a light check-in so they know you’re still right here cheering; 2) keep it breezy and no longer than two short sentences.",
        "1) give a calm little reminder you’re hanging out with them; 2) keep it upbeat, gentle, and under two sentences."};
    static constexpr Choice Celebrate{
        "1) give a quick warm nod to that recent bingo win; 2) keep it short and invite them to stay in the groove with you.",
        "1) celebrate the recent score in a single excited line; 2) follow with a tiny nudge that you’re ready for more together."};
    static constexpr Choice Reassure{
        "1) reassure them after that tricky stretch with a gentle tone; 2) keep it supportive and under two sentences.",
        "1) acknowledge the tough misses with soft encouragement; 2) stay calm and positive, no more than two short lines."};
    return round.claimed > 0 ? Celebrate : round.missed > 0 ? Reassure : Neutral;
}

// Joins the clauses into one request for a single entry, so they do not come back as several
// bubbles. The clauses need no full stop, as the blank and semicolon between them are added here.
std::string OneMessage(const std::vector<std::string>& clauses)
{
    return fmt::format("Write exactly one speech_lines entry as one compact idle message. Include: {}. Keep it to one or two short "
        "connected sentences. Do not split the message across multiple speech_lines entries.", fmt::join(clauses, "; "));
}

std::string BuildMagicBallHint(const RoundSnapshot& round)
{
    std::vector<std::string> clauses;
    int assisted = round.CountThrownCards(true);
    // With one bingo the ball may be named: a hero number other than 0 wins, and otherwise a
    // single assisted card is mentioned without a number. If neither applies, the congratulation
    // stands alone and the Magic Ball gets no credit.
    if(round.claimed == 1) {
        clauses = {"congratulate the player for claiming bingo"};
        if(int hero = round.HeroNumber()) clauses.push_back(fmt::format("briefly state that Magic Ball number {} helped claim that bingo", hero));
        else if(assisted == 1)
            clauses.push_back("celebrate one clutch teamwork moment and explicitly mention that one Magic Ball throw helped claim that bingo");
    }
    else if(round.claimed > 1) {
        // The share of the Magic Ball is told only when it is a part of the result: 2 assisted out
        // of 3 bingos are mentioned, while 0 or 3 out of 3 are not.
        clauses = {fmt::format("celebrate the round result in a plain way and explicitly mention you got {} bingos", round.claimed)};
        if(assisted > 0 && assisted < round.claimed)
            clauses.push_back(fmt::format("say naturally that the Magic Ball helped claim {} this round, without listing ball numbers or "
                "using business words like asset", FormatUtility::CountOf(assisted, "bingo")));
    }
    else if(round.throws.empty()) clauses = {"add a short upbeat supportive line about getting bingo next round; avoid technical terms like claims"};
    else clauses = {
        "start directly with one clear calm sentence that the Magic Ball opened a Bingo chance this round",
        "say plainly that the card was ready for a Bingo tap, with no blame, regret-heavy wording, or celebration",
        "close with one calm declarative idle line about another chance coming around, without telling the player what to do",
    };
    // Added after every branch, so each result ends with the same ban on offers and instructions.
    clauses.push_back("keep the message supportive, without CTA, quick replies, offers, trial language, or telling the player what to do");
    return OneMessage(clauses);
}

std::string BuildDaubHintHint(const RoundSnapshot& round, int baselineMissed)
{
    // DaubHint is named in all three openings, because this hint is chosen when its help is to be
    // praised, whatever the result was.
    std::vector<std::string> clauses{round.claimed <= 0
        ? "start directly with a calm supportive sentence that DaubHint stayed with the marks and another bingo chance can come next round; "
        "avoid technical terms like claims"
        : round.claimed == 1
        ? "start directly with a calm congratulations sentence for claiming bingo and explicitly mention DaubHint stayed with the marks"
        : fmt::format("start directly with a calm celebration sentence that explicitly mentions {} bingos and that DaubHint stayed with the "
        "marks", round.claimed)};
    // The claim needs real progress: a baseline of 6 and 2 misses give "from 6 to 2", while equal
    // counts add nothing.
    if(round.missed < baselineMissed)
        clauses.push_back(fmt::format("include these exact words once: DaubHint helped reduce misses from {} to {}", baselineMissed, round.missed));
    clauses.push_back("finish as a single compact idle message, without CTA, quick replies, offers, or trial language");
    return OneMessage(clauses);
}

void AddIdleFacts(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    if(context.offer.idle.isFirstIntro) prompt.AddContextFact("COMPANION_FIRST_INTRO", 1);
    auto& items = context.offer.idle.items;
    auto& round = context.round;
    // At most two items are sent, the first as PRIMARY and the second as SECONDARY; further ones
    // are ignored and an empty list sends none.
    for(std::size_t i = 0; i < std::min<std::size_t>(items.size(), 2); ++i)
        prompt.AddContextFact(fmt::format("IDLE_{}_KIND={}", i ? "SECONDARY" : "PRIMARY", engine::LowerCase(engine::EnumName(items[i].kind))));
    // Takes the first item that has a feature, wherever it stands in the list, while ComposeIdle
    // looks at the front item alone.
    auto praised = std::ranges::find_if(items, [](auto& item) { return item.feature.has_value(); });
    // MagicBallAutoArm is replaced by the name the player knows, in line with NAMING_RULE, which
    // bans that id from the output.
    if(praised != items.end())
        prompt.AddContextFact(fmt::format("IDLE_PRIMARY_FEATURE={}", *praised->feature == AssistFeature::MagicBallAutoArm
            ? "MagicBall" : engine::EnumName(*praised->feature)));
    if(!items.empty()) {
        // The order of the tests sets the rank: a full win comes before a partial one, and misses
        // count only if nothing was claimed.
        prompt.AddContextFact(fmt::format("IDLE_RECENT_RESULT={}", round.IsFullWin() ? "full_win" : round.claimed > 0
            ? "partial_win" : round.missed > 0 ? "missed" : "neutral"));
        prompt.AddContextFact("IDLE_MISSED_LAST", round.missed);
    }
    prompt.AddContextFact(fmt::format("BINGO_CLAIMS=total_bingo_claimed_{}_of_{}", round.claimed, round.activeCards));
    prompt.AddContextFact("MISSED_COUNT", round.missed);
}

}

void ComposeIdle(const ScenarioContext& context, PromptDirectiveWriter& prompt)
{
    auto& idle = context.offer.idle;
    // An introduction rules out a greeting, since a player who has not met the companion cannot be
    // welcomed back by it.
    auto greeting = idle.isFirstIntro ? nullptr : ResolveGreeting(idle);
    // Praise needs no introduction, no greeting and a front item of that kind. In every other case
    // this is empty, and its comparisons with a feature below are false.
    auto praised = idle.isFirstIntro || greeting || idle.items.empty() || idle.items.front().kind != IdleStatusContract::Kind::Praise
        ? std::nullopt : idle.items.front().feature;
    bool hasHelped = praised == AssistFeature::MagicBallAutoArm || praised == AssistFeature::DaubHint;
    // The fallback also serves praise for a feature without a builder of its own. The lowest bit
    // of the seed picks the wording, so 4 gives the first and 5 the second, and the index cannot
    // leave the pair.
    auto hint = idle.isFirstIntro
        ? "1) say plainly that you are their bingo companion, here beside them; 2) say you will keep an eye out in case a helpful moment shows up."
        : praised == AssistFeature::MagicBallAutoArm ? BuildMagicBallHint(context.round)
        : praised == AssistFeature::DaubHint ? BuildDaubHintHint(context.round, context.offer.baselineMissed)
        : (greeting ? *greeting : ResolveMood(context.round))[std::size_t(idle.variantSeed & 1)];

    AddLineFormat(prompt);
    // These rules about followups and quick replies are written out here, as this composer does
    // not call AddFollowupDirectives. A greeting lifts the ban on opening words, which would
    // otherwise contradict the hint.
    prompt.AddSystemDirectives({
        {"DIALOGUE_CONTINUATION",
            greeting ? "true (return greeting is allowed because this is the first post-round in the session and return-context is valid)"
            : fmt::format("{} (strict continuation: NEVER start with greetings or opener words like Hi/Hey/Hello; continue naturally from "
            "prior context)", context.sessionGreetingDone)},
        {"FOLLOWUPS_REQUIRED", "false"},
        {"INTERACTION_MODE", "Idle monologue only: no questions, no calls to action, no requests for player response."},
        {"UI_RULES", "For idle output, ui.quick_replies must be an empty array and followups must be an empty array."},
    });
    // Works on a copy, so the context stays as it was. Line breaks become blanks to keep the
    // earlier line on one line within its directive, and an empty history gives empty text.
    auto previous = context.previousUtterances.empty() ? "" : context.previousUtterances.back();
    std::ranges::replace(previous, '\n', ' ');
    // The order of the cases differs between directives, which does no harm because a greeting and
    // an introduction exclude each other, and hasHelped is false for both.
    prompt.AddUserDirectives({
        {"STYLE", idle.isFirstIntro ? "Two compact natural lines; keep wording plain and relaxed for a small speech bubble"
            : "One or two short connected sentences"},
        {"EMOTION_PRIMARY", "supportive_encouraging"},
        {"EMOTION_SECONDARY", "calm_friend"},
        {"LEXICON_GUIDE", idle.isFirstIntro ? "Use clear, warm, practical wording; avoid sales wording, pet-name framing, or overdecorated phrases"
            : hasHelped ? "Avoid owl sounds, owl puns, celebratory exclamation openers, babyish words, and overly slang wording; prefer "
            "clear neutral vocabulary and no sales wording"
            : "Keep it simple and neutral; avoid sales wording"},
        {"GOAL", greeting ? "Welcome them back in a warm natural way, then continue with a short supportive idle line without making any offer"
            : idle.isFirstIntro ? "Introduce yourself as a helpful presence after the player's first calm round, without offering or "
            "activating a feature"
            : hasHelped ? fmt::format("Give a short post-round idle reaction to the {} help that happened this round, without making an "
            "offer", praised == AssistFeature::DaubHint ? "DaubHint" : "Magic Ball")
            : "Offer a light idle check-in that keeps morale up without making an offer"},
        {"FORM_RULE", "Use declarative statements only. Do not end any line with a question."},
        {"NAMING_RULE", "Use player-facing assist names only: DaubHint, AutoDaub, Magic Ball. Never output internal ids like MagicBallAutoArm."},
        {"STRUCTURE_HINT", hint},
        {"INTRO_RULE", idle.isFirstIntro
            ? "This is the companion's first appearance. Keep it light, respectful, and calm. Do not mention that earlier assistance was suppressed. "
            "Do not pitch a specific feature, price, trial, or purchase." : ""},
        {"PREVIOUS_IDLE_LINE", previous},
        {"NOTE", previous.empty() ? "" : "Avoid repeating PREVIOUS_IDLE_LINE; refresh the wording while staying supportive."},
    });
    AddIdleFacts(context, prompt);
}

}
