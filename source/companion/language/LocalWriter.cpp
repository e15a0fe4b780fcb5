/*
 * Answers a prompt from a list of prepared lines, in the same JSON form that is asked of a hosted
 * model. Generate calls Write, which splits the prompt into wishes, finds a kind of line for each,
 * and lets Choose and Fill make the sentence; AddAnswers then adds the buttons and the replies to
 * them. The member unsaid is shared by these steps and stored after each answer, so that lines
 * don't repeat too soon even after a restart. If no wish finds a line, the answer is empty.
 */
#include "companion/language/LocalWriter.h"
#include "core/MathUtility.h"
#include "core/PersistenceManager.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Resources.h"
#include <numeric>

namespace bingo {

namespace {

constexpr auto UnsaidKey = "owl_words_unsaid";

// ---- Reading a prompt

// The value of a key: the rest of its line, and the lines below it that have no key.
std::string DirectiveOf(const std::string& prompt, const std::string& key)
{
    // The key has to stand at the start of a line, but not of the prompt's first line, as a line
    // break is searched with it. The 2 below skips that break and the equals sign.
    auto begin = prompt.find("\n" + key + "=");
    if(begin == std::string::npos) return "";
    begin += key.size() + 2;
    auto end = begin;
    do {
        end = prompt.find('\n', end + 1);
        // A line has a key if capitals and underscores run right up to an equals sign.
        // "LINE_ORDER=" ends the value; "2) ask" doesn't, nor does "POLICY_HINT feature=", where
        // the run stops at the space.
        auto equals = end == std::string::npos ? end : prompt.find_first_not_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ_", end + 1);
        if(equals == std::string::npos || prompt[equals] == '=') break;
    } while(true);
    return prompt.substr(begin, end - begin);
}

// "1) this; 2) that"
std::vector<std::string> StepsOf(const std::string& hint)
{
    std::vector<std::string> steps;
    for(std::size_t begin = hint.find("1) "); begin != std::string::npos;) {
        // With no steps yet it looks for "2) ", then for "3) " and so on. The last search finds
        // nothing, which takes the rest of the hint and ends the loop.
        auto end = hint.find(fmt::format("{}) ", steps.size() + 2), begin);
        steps.push_back(hint.substr(begin, end - begin));
        begin = end;
    }
    return steps;
}

// The single things that the owl has to say. A prompt without a list asks for one thing.
std::vector<std::string> WishesOf(const std::string& prompt)
{
    // The sources are tried in this order, and the first that the prompt contains decides.
    // Leftovers such as "Include: " or "1) " may stay in a wish, because Match finds its pattern
    // anywhere in the text.
    if(auto order = DirectiveOf(prompt, "LINE_ORDER"); !order.empty()) return Split(order, ", ");
    auto hint = DirectiveOf(prompt, "STRUCTURE_HINT");
    if(auto list = hint.find("Include: "); list != std::string::npos) return Split(hint.substr(list), "; ");
    auto steps = StepsOf(hint);
    return steps.empty() ? std::vector{prompt} : steps;
}

// The words that each "*" stands for. None: the text doesn't match.
std::optional<std::vector<std::string>> Match(const std::string& pattern, const std::string& text)
{
    // The pattern "missed * numbers in * cards" finds 3 and 2 in "say missed 3 numbers in 2
    // cards". A pattern without a star gives an empty list, which is still a match.
    std::vector<std::string> found;
    auto parts = Split(pattern, "*");
    auto at = text.find(parts.front());
    for(std::size_t i = 1; at != std::string::npos && i < parts.size(); ++i) {
        auto begin = at + parts[i - 1].size();
        // A star at the end of the pattern leaves an empty last part and takes all the remaining
        // text.
        at = parts[i].empty() ? text.size() : text.find(parts[i], begin);
        if(at != std::string::npos) found.emplace_back(Trimmed(std::string_view(text).substr(begin, at - begin)));
    }
    return at == std::string::npos ? std::nullopt : std::optional(found);
}

std::string Fill(const std::string& line, const std::vector<std::string>& said, const std::string& prompt)
{
    std::string text;
    for(std::size_t at = 0; at < line.size(); ++at) {
        auto end = line[at] == '{' ? line.find('}', at) : std::string::npos;
        if(end == std::string::npos) { text += line[at]; continue; }
        auto place = Split(line.substr(at + 1, end - at - 1), ":");
        // A single digit picks a word found by Match. A capital letter gives a number far beyond
        // the list, 36 for T, so the place is read as a key of the prompt.
        auto index = std::size_t(place[0][0] - '0');
        text += index < said.size() ? said[index] : DirectiveOf(prompt, place[0]);
        // {0:ball} becomes "1 ball" or "3 balls". A unit needs a numbered place that the pattern
        // has filled.
        if(place.size() > 1) text += fmt::format(" {}{}", place[1], said[index] == "1" ? "" : "s");
        at = end;
    }
    return std::string(Trimmed(text));
}

}

// ---- Writing

LocalWriter::LocalWriter()
    : words(FromJson<Words>(Resources::Text("AI/OwlWords").value_or("{}")))
{
    preferences.Read(UnsaidKey, [this](const std::string& text) { unsaid = FromJson<decltype(unsaid)>(text); });
}

Task<std::vector<LanguageModel::Part>> LocalWriter::Generate(std::string, std::string prompt, Form form, CancelToken token)
{
    co_await Delay(NextFrame(), token); // an answer never comes inside the call
    std::vector<Part> parts;
    // Other forms than text get no parts, and neither does a prompt without a matching line.
    if(auto text = form == Form::Text ? Write(prompt) : ""; !text.empty()) parts.push_back({text, ""});
    co_return parts;
}

std::string LocalWriter::Write(const std::string& prompt)
{
    boost::json::array lines;
    std::string speech;
    for(auto& wish : WishesOf(prompt))
        for(auto& kind : words.lines) {
            // An empty kind.where is found in any prompt, so such a kind isn't limited to certain
            // ones. The first kind that fits takes the wish, so the order of words.lines matters.
            if(prompt.find(kind.where) == std::string::npos) continue;
            std::optional<std::vector<std::string>> said;
            for(auto asked = kind.asked.begin(); !said && asked != kind.asked.end(); ++asked) said = Match(*asked, wish);
            if(!said) continue;
            if(kind.lines.empty()) break; // the wish is about the manner, not the content
            // The key is made of the kind's own texts, not its position, so kinds can be moved
            // without mixing up their unsaid lines.
            auto line = Fill(Choose(kind.asked.front() + kind.where, kind.lines), *said, prompt);
            speech += (speech.empty() ? "" : " ") + line;
            lines.push_back({{"text", line}, {"emotion", kind.emotion}});
            break;
        }
    if(lines.empty()) return "";

    // Joins the sentences into one entry, with the emotion of the first.
    if(prompt.find("Write exactly one speech_lines entry") != std::string::npos)
        lines = {{{"text", speech}, {"emotion", lines.front().at("emotion")}}};
    Dictionary response;
    if(prompt.find("PROMPT_RESPONSE with speech_text") != std::string::npos) response["speech_text"] = speech;
    else response["speech_lines"] = lines;
    AddAnswers(prompt, response);
    // Comes after AddAnswers, which also takes lines through Choose, so that one save covers both.
    PersistenceManager::SetString(UnsaidKey, ToJson(unsaid));
    PersistenceManager::Save();
    return WriteJson(Dictionary{{"PROMPT_RESPONSE", response}});
}

void LocalWriter::AddAnswers(const std::string& prompt, Dictionary& response)
{
    boost::json::array replies, followups;
    auto answers = std::ranges::find_if(words.answers, [&](auto& one) { return prompt.find(one.asked) != std::string::npos; });
    if(DirectiveOf(prompt, "FOLLOWUPS_REQUIRED") == "true" && answers != words.answers.end()) {
        // The yes comes first, because RespondToQuickReplyIndexAsync takes index 0 as accepted.
        replies = {answers->yes, answers->no};
        followups = {{{"followup_text", Choose(answers->asked + " yes", answers->accepted)}, {"followup_semantics", "accept"},
            {"emotion", "Celebrate"}}, {{"followup_text", Choose(answers->asked + " no", answers->declined)},
            {"followup_semantics", "decline"}, {"emotion", "Reassure"}}};
    }
    // Both fields are written even if no answers are required, then as empty lists.
    response["ui"] = {{"quick_replies", replies}};
    response["followups"] = followups;
}

// Deals the lines like shuffled cards: each is said once before the list begins again. The list
// mustn't be empty, and the result refers to an element of it.
const std::string& LocalWriter::Choose(const std::string& kind, const std::vector<std::string>& lines)
{
    auto& left = unsaid[kind];
    auto beginAgain = [&] {
        left.resize(lines.size());
        std::iota(left.begin(), left.end(), 0);
        MathUtility::ShuffleNumbers(left);
    };
    // Stored numbers may come from a longer list and would point past the end of this one.
    std::erase_if(left, [&](auto index) { return index >= lines.size(); });
    if(left.empty()) beginAgain();
    auto index = left.back();
    left.pop_back();
    // Shuffles again right after the last line is taken, while its index is still known. If 2 was
    // said and the new order is 0 1 2, the swap gives 2 1 0 and the next line is 0. A single line
    // has to repeat.
    if(left.empty()) {
        beginAgain();
        if(left.back() == index) std::swap(left.front(), left.back()); // not the same one twice
    }
    return lines[index];
}

}
