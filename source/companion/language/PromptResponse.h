#pragma once
#include "companion/CompanionRecords.h"

namespace bingo {

// An answer of the language model. It isn't trusted: damaged answers are repaired, unexpected parts are left out, and long texts are
// cut.
struct PromptResponseDTO {
    struct Line { std::string text, emotion; };
    std::vector<Line> speech_lines;
    std::string speech_text; // for answers without lines
    std::vector<std::string> quick_replies;
    std::vector<FollowupData> followups;

    // None: there is no answer in it. If the model has forgotten what the owl says to a yes or no, a line about this feature is added.
    static std::optional<PromptResponseDTO> Parse(const std::string& answer, AssistFeature feature = AssistFeature::DaubHint);
    static std::string ExtractSpeech(const std::string& answer); // as one text, also from an answer in plain text

    std::vector<CompanionDialogLine> BuildDialogLines(CompanionEmotion fallback) const; // fallback: for lines without an emotion
};

CompanionDialogLine MakeDialogLine(const std::string& text, CompanionEmotion emotion); // with the sound that fits the emotion
CompanionEmotion ParseEmotionTag(std::string_view tag, CompanionEmotion fallback); // fallback: for an empty tag; an unknown one is neutral
std::vector<CompanionDialogLine> LinesAfterAnswer(const std::vector<FollowupData>& followups, bool isAccepted, CompanionEmotion fallback);
std::string JoinDialogLines(const std::vector<CompanionDialogLine>& lines);

}
