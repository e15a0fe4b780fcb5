/*
 * Hands out ready-made lines: each situation has its own shuffled copy of its list, used up from
 * the back and refilled when empty.
 */
#include "companion/CompanionDialog.h"
#include "core/MathUtility.h"
#include "engine/Format.h"
#include "engine/Json.h"
#include "engine/Resources.h"

namespace bingo {

CompanionDialog::CompanionDialog()
    : moods(engine::FromJson<std::map<std::string, Mood>>(engine::Resources::Text("Configuration/CompanionLines").value_or("{}"))) {}

std::optional<CompanionDialogLine> CompanionDialog::Next(CompanionSituation situation, std::int64_t value)
{
    // The enumerator's name is the key in the configuration, so renaming one without the other
    // silences that situation.
    auto mood = moods.find(engine::EnumName(situation));
    if(mood == moods.end() || mood->second.lines.empty()) return {};
    auto& left = unsaid[situation];
    if(left.empty()) {
        left = mood->second.lines;
        MathUtility::ShuffleNumbers(left);
    }
    auto text = engine::Format(left.back(), {value});
    left.pop_back();
    return CompanionDialogLine{text, mood->second.emotion, mood->second.sound, true};
}

}
