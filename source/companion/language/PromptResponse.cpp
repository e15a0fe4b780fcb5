/*
 * Reads an answer of the language model into speech, quick replies and follow-ups, and makes
 * dialog lines from them. Parse removes code fences, closes open brackets if needed, and then
 * fills the response; the follow-ups come before the quick replies, which may be taken from them.
 * The texts pass through Bounded on the way. BuildDialogLines and LinesAfterAnswer later turn the
 * result into lines with an emotion and a sound, and LinesAfterAnswer relies on the meanings that
 * ReadFollowups has unified.
 */
#include "companion/language/PromptResponse.h"
#include "engine/Format.h"
#include "engine/Json.h"

namespace bingo {

using engine::Dictionary, engine::FindMember, engine::Trimmed, engine::Value;

namespace {

constexpr std::size_t MostLines = 8, LongestText = 280, LongestReply = 40;

// On one line and without the brackets that labels would read as markup. A text that is too long is cut between words.
std::string Bounded(std::string text, std::size_t longest)
{
    // Line breaks and tabs become spaces. The parameter must be unsigned: where char is signed,
    // the bytes of letters like "é" would be negative and count as control characters.
    std::ranges::replace_if(text, [](unsigned char c) { return c < ' '; }, ' ');
    std::ranges::replace(text, '[', '(');
    std::ranges::replace(text, ']', ')');
    text = Trimmed(text);
    if(engine::Utf16Length(text) <= longest) return text;
    text = engine::Utf16Start(text, longest);
    // With a limit of 10, "Well played my friend" is first cut to "Well playe" and then to
    // "Well…". A text without a space keeps the hard cut. The ellipsis comes on top of the limit.
    if(auto word = text.rfind(' '); word != std::string::npos) text.resize(word);
    return text + "…";
}

// The first of these members that has a text.
std::string TextOf(const Dictionary& object, std::initializer_list<const char*> names, std::size_t longest = LongestText)
{
    // The order of the names is their priority. A member of another type or a blank one passes the
    // turn to the next: {"speech_text": "", "text": "Hi"} gives "Hi".
    for(auto name : names)
        if(auto found = object.if_contains(name); found && found->is_string())
            if(auto text = Bounded(std::string(found->get_string()), longest); !text.empty()) return text;
    return "";
}

template<class See> void ForEachOf(const Dictionary& object, const char* name, const See& see)
{
    auto found = object.if_contains(name);
    if(found && found->is_array()) for(auto& element : found->get_array()) see(element);
}

// ---- Repairs

std::string_view StripCodeFences(std::string_view text)
{
    text = Trimmed(text);
    // The whole first line goes, together with a language tag such as "json" after the fence.
    // Without a line break find gives npos, and min then limits the cut to the length of the text.
    if(text.starts_with("```")) text.remove_prefix(std::min(text.find('\n'), text.size()));
    while(text.ends_with("```")) text = Trimmed(text.substr(0, text.size() - 3));
    return Trimmed(text);
}

// Adds the brackets that are missing when an answer was cut short.
std::string EnsureBalancedJson(std::string text)
{
    // Holds the closing brackets still due, the innermost last. For {"a": [1 it ends as "}]", and
    // appending it backwards gives {"a": [1]}.
    std::string open;
    bool inText = false;
    for(std::size_t i = 0; i < text.size(); ++i) {
        char c = text[i];
        // Skips the character after a backslash, so that an escaped quote doesn't end the text.
        // Brackets inside a text are not counted.
        if(inText && c == '\\') ++i;
        else if(c == '"') inText = !inText;
        else if(inText) continue;
        else if(c == '{' || c == '[') open += c == '{' ? '}' : ']';
        else if((c == '}' || c == ']') && !open.empty()) open.pop_back();
    }
    return text.append(open.rbegin(), open.rend());
}

std::optional<Dictionary> ParseJsonAsDictionary(const std::string& answer)
{
    std::string text(StripCodeFences(answer));
    // The unchanged text is tried first, and the repaired one only if that can't be read. JSON
    // that isn't an object, such as a bare list, counts as no answer.
    for(auto& form : {text, EnsureBalancedJson(text)})
        try {
            if(auto value = engine::ParseJson(form); value.is_object()) return value.get_object();
        }
        catch(const std::exception&) {}
    return {};
}

// ---- Answers to a question

std::string BuildFollowupFallback(const std::string& semantics, AssistFeature feature)
{
    // The value of the feature is the index, so the names must stay in the order of AssistFeature
    // and cover each of its values.
    static constexpr const char* Names[] = {"DaubHint", "AutoDaub", "Magic Balls", "Extra Time"};
    if(semantics == "accept") return fmt::format("Great! I'll get {} ready for the next round.", Names[int(feature)]);
    if(semantics == "decline") return fmt::format("Alright, we'll keep playing without {} for now.", Names[int(feature)]);
    return "Sounds good! Let's keep going.";
}

std::vector<FollowupData> ReadFollowups(const Dictionary& payload, AssistFeature feature)
{
    std::vector<FollowupData> followups;
    auto add = [&](FollowupData one) {
        auto meaning = engine::LowerCase(one.followup_semantics);
        // After this "yes" and "accept" are the same, and LinesAfterAnswer needs to look for only
        // one word per answer.
        one.followup_semantics = meaning == "yes" ? "accept" : meaning == "no" ? "decline" : meaning;
        if(followups.size() >= MostLines || (one.speech_text.empty() && one.reply.empty())) return;
        if(one.speech_text.empty() || engine::SameLetters(one.speech_text, one.reply))
            one.speech_text = BuildFollowupFallback(one.followup_semantics, feature);
        followups.push_back(std::move(one));
    };
    ForEachOf(payload, "followups", [&](const Value& element) {
        if(!element.is_object()) return;
        auto& object = element.get_object();
        bool isKeyed = false; // {"accept": "Lovely!", "accept_reply": "Yes", "decline": "All right."}
        // One object can yield several follow-ups here. Their emotion stays empty, so the caller's
        // fallback applies later. A reply without its speech, "accept_reply" alone, is not read in
        // this form.
        for(auto key : {"accept", "decline", "yes", "no"}) {
            auto speech = TextOf(object, {key});
            if(speech.empty()) continue;
            isKeyed = true;
            // The joined name is a temporary that lives until the end of this statement, long
            // enough for TextOf to use its pointer. The values are given by position and must
            // match the order of the members of FollowupData.
            add({TextOf(object, {(std::string(key) + "_reply").c_str()}, LongestReply), speech, "", key});
        }
        // Only if no key was found, or the same object would be added twice.
        if(!isKeyed) add({TextOf(object, {"reply"}, LongestReply), TextOf(object, {"speech_text", "followup_text", "followup", "text"}),
            TextOf(object, {"emotion", "followup_emotion"}), TextOf(object, {"followup_semantics", "semantics", "intent"})});
    });
    return followups;
}

std::vector<std::string> ReadQuickReplies(const Dictionary& payload, const std::vector<FollowupData>& followups)
{
    std::vector<std::string> replies;
    auto add = [&](const std::string& reply) { if(!reply.empty() && replies.size() < MostLines) replies.push_back(reply); };
    auto ui = payload.if_contains("ui");
    auto named = ui && ui->is_object() ? ui->get_object().if_contains("quick_replies") : nullptr;
    // A list given by the model wins even if it is empty, and then there are no quick replies.
    // Only without a list are they taken from the follow-ups, each text once.
    if(named && named->is_array())
        ForEachOf(ui->get_object(), "quick_replies", [&](const Value& element) {
            if(element.is_string()) add(Bounded(std::string(element.get_string()), LongestReply));
        });
    else for(auto& one : followups) if(std::ranges::find(replies, one.reply) == replies.end()) add(one.reply);
    return replies;
}

const char* SoundOf(CompanionEmotion emotion)
{
    switch(emotion) {
        case CompanionEmotion::Celebrate: case CompanionEmotion::ExtraTimeThrow: return "OwlCheer";
        case CompanionEmotion::Encourage: return "OwlHello";
        case CompanionEmotion::Reassure: case CompanionEmotion::Concern: return "OwlWorry";
        case CompanionEmotion::Fire: return "MagicBallReady";
        default: return "";
    }
}

}

std::optional<PromptResponseDTO> PromptResponseDTO::Parse(const std::string& answer, AssistFeature feature)
{
    auto root = ParseJsonAsDictionary(answer);
    if(!root) return {};
    // The content may lie inside a PROMPT_RESPONSE object or directly at the top.
    auto wrapped = root->if_contains("PROMPT_RESPONSE");
    auto& payload = wrapped && wrapped->is_object() ? wrapped->get_object() : *root;

    PromptResponseDTO response;
    response.speech_text = TextOf(payload, {"speech_text", "text"});
    ForEachOf(payload, "speech_lines", [&](const Value& element) {
        // Entries without text don't count towards the limit. The emotion is kept as text, since
        // the fallback for it is known only in BuildDialogLines.
        if(!element.is_object() || response.speech_lines.size() >= MostLines) return;
        if(auto text = TextOf(element.get_object(), {"text", "speech_text"}); !text.empty())
            response.speech_lines.push_back({text, TextOf(element.get_object(), {"emotion"})});
    });
    response.followups = ReadFollowups(payload, feature);
    response.quick_replies = ReadQuickReplies(payload, response.followups);
    // An object without any known member still gives a response, an empty one. None means only
    // that no JSON object could be read.
    return response;
}

std::string PromptResponseDTO::ExtractSpeech(const std::string& answer)
{
    // Here speech_text comes first and the lines are only a substitute, the reverse of
    // BuildDialogLines.
    if(auto response = Parse(answer))
        return response->speech_text.empty() ? JoinDialogLines(response->BuildDialogLines(CompanionEmotion::Neutral)) : response->speech_text;
    auto text = StripCodeFences(answer);
    return text.find_first_of("{}[]") == std::string::npos ? Bounded(std::string(text), LongestText) : ""; // broken JSON must not be shown
}

std::vector<CompanionDialogLine> PromptResponseDTO::BuildDialogLines(CompanionEmotion fallback) const
{
    std::vector<CompanionDialogLine> lines;
    for(auto& line : speech_lines) lines.push_back(MakeDialogLine(line.text, ParseEmotionTag(line.emotion, fallback)));
    // Only without lines, so that the owl doesn't say the same thing twice when the answer has
    // both.
    if(lines.empty() && !speech_text.empty()) lines.push_back(MakeDialogLine(speech_text, fallback));
    return lines;
}

CompanionDialogLine MakeDialogLine(const std::string& text, CompanionEmotion emotion)
{
    return {text, engine::EnumName(emotion), SoundOf(emotion), false};
}

CompanionEmotion ParseEmotionTag(std::string_view tag, CompanionEmotion fallback)
{
    tag = Trimmed(tag);
    if(tag.empty()) return fallback;
    // The model may give the number of an emotion instead of its name. The size must be tested
    // too, because "10" also sorts between "0" and "8".
    if(tag.size() == 1 && tag >= "0" && tag <= "8") return CompanionEmotion(tag.front() - '0');
    return engine::EnumFromName<CompanionEmotion>(tag).value_or(CompanionEmotion::Neutral);
}

std::vector<CompanionDialogLine> LinesAfterAnswer(const std::vector<FollowupData>& followups, bool isAccepted, CompanionEmotion fallback)
{
    auto found = std::ranges::find(followups, isAccepted ? "accept" : "decline", &FollowupData::followup_semantics);
    // Without a follow-up of this meaning the list is empty, and callers must be ready for that.
    if(found == followups.end()) return {};
    return {MakeDialogLine(found->speech_text, ParseEmotionTag(found->emotion, fallback))};
}

std::string JoinDialogLines(const std::vector<CompanionDialogLine>& lines)
{
    std::string text;
    for(auto& line : lines) text += (text.empty() ? "" : " ") + line.text;
    return text;
}

}
