#pragma once
#include "companion/CompanionRecords.h"

namespace bingo {

// What the language model has answered. Nobody trusts it: it is read as data, damaged or not, what has another form than
// asked for is passed over, and nothing is longer than a player would read.
struct PromptResponseDTO {
    struct Line { std::string text, emotion; };
    std::vector<Line> speech_lines;
    std::string speech_text; // in place of the lines
    std::vector<std::string> quick_replies;
    std::vector<FollowupData> followups;

    // Nothing when it holds no answer at all. What he says to a yes or no that came without words names the help it is about.
    static std::optional<PromptResponseDTO> Parse(const std::string& answer, AssistFeature feature = AssistFeature::DaubHint);
    static std::string ExtractSpeech(const std::string& answer); // in one piece, also of plain text; empty when there is none

    std::vector<CompanionDialogLine> BuildDialogLines(CompanionEmotion fallback) const; // which a line has that names none
};

CompanionDialogLine MakeDialogLine(const std::string& text, CompanionEmotion emotion); // in his voice
CompanionEmotion ParseEmotionTag(std::string_view tag, CompanionEmotion fallback); // of an empty one; an unknown one is neutral
std::vector<CompanionDialogLine> LinesAfterAnswer(const std::vector<FollowupData>& followups, bool isAccepted, CompanionEmotion fallback); // one, or none
std::string JoinDialogLines(const std::vector<CompanionDialogLine>& lines);

}
