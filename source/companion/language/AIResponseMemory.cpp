/*
 * Keeps the latest texts of each situation in persistent storage and builds the keys that tell
 * situations apart. Texts are stored under one key per situation, the oldest first and separated
 * by line breaks. Add relies on GetLast to drop what is too old.
 */
#include "companion/language/AIResponseMemory.h"
#include "core/PersistenceManager.h"
#include "engine/Format.h"

namespace bingo {

namespace {

constexpr std::size_t MostLines = 2;

std::string PrefsKey(const std::string& situation) { return "AI_RESP_CASE_" + situation; }

const char* ToFeatureTag(AssistFeature feature)
{
    switch(feature) {
        case AssistFeature::DaubHint: return "daub_hint";
        case AssistFeature::AutoDaub: return "auto_daub";
        case AssistFeature::MagicBallAutoArm: return "magic_ball";
        default: return "extra_time";
    }
}

const char* ToVariantTag(OfferVariant variant)
{
    return variant == OfferVariant::TrialOffer ? "trial_offer" : variant == OfferVariant::TrialStatus ? "trial_status" : "purchase_offer";
}

}

// Walks back from the end, so the newest line comes first: "a\nb" gives "b", then "a". If no line
// break is found, rfind's npos plus 1 wraps to 0, the start of the text. Empty lines are skipped.
std::vector<std::string> AIResponseMemory::GetLast(const std::string& situation)
{
    std::vector<std::string> lines;
    auto stored = PersistenceManager::GetString(PrefsKey(situation), "");
    for(std::size_t end = stored.size(); end > 0 && lines.size() < MostLines;) {
        auto begin = stored.rfind('\n', end - 1) + 1;
        if(begin < end) lines.push_back(stored.substr(begin, end - begin));
        end = begin ? begin - 1 : 0;
    }
    return lines;
}

void AIResponseMemory::Add(const std::string& situation, std::string text)
{
    // A line break inside the text would split it into two entries when read back.
    std::ranges::replace(text, '\n', ' ');
    text = engine::Trimmed(text);
    if(text.empty()) return;
    // Only the newest stored line is kept beside the new one: "a\nb" plus "c" becomes "b\nc".
    if(auto last = GetLast(situation); !last.empty()) text = last.front() + "\n" + text;
    PersistenceManager::SetString(PrefsKey(situation), text);
    PersistenceManager::Save();
}

std::string AIKeyBuilder::ForPostRoundRecap(const RoundSnapshot& round)
{
    return fmt::format("PostRoundRecap|PostRoundRecap|w={}|a={}", round.claimed, round.activeCards);
}

std::string AIKeyBuilder::ForPostRoundOfferScoped(const OfferContextContract& offer)
{
    constexpr auto Scenario = "PostRoundOffer|PostRoundOffer";
    // Checked first, because the tags below have no word for idle and would call it a purchase
    // offer.
    if(offer.variant == OfferVariant::Idle || !offer.feature) return fmt::format("{}|lane=idle|feature=none|variant=idle", Scenario);
    return fmt::format("{}|lane=feature|feature={}|variant={}", Scenario, ToFeatureTag(*offer.feature), ToVariantTag(offer.variant));
}

std::string AIKeyBuilder::ForInRoundMagicBall(bool isOutOfBalls, const std::string& locale)
{
    // Lower case lets spellings such as "EN" and "en" share one key.
    return fmt::format("InRoundNudge.MagicBall{}|InRoundMagicBall|lane={}|locale={}",
        isOutOfBalls ? ".OutOfBalls" : "", isOutOfBalls ? "oob" : "throws", engine::LowerCase(locale));
}

}
