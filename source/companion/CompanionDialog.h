#pragma once
#include "engine/Common.h"

namespace bingo {

// The occasions for a line that needs no language model.
enum class CompanionSituation { Greeting, RoundStart, Cheer, LevelUp, NearBingo, TapForBingo, BingoIsReady, Bingo, QuickDaubs, FalseClaim,
    Overlooked, HintOffer, HintsAccepted, WelcomeHints, Tired };
BOOST_DESCRIBE_ENUM(CompanionSituation, Greeting, RoundStart, Cheer, LevelUp, NearBingo, TapForBingo, BingoIsReady, Bingo, QuickDaubs, FalseClaim,
    Overlooked, HintOffer, HintsAccepted, WelcomeHints, Tired)

struct CompanionDialogLine {
    std::string text, emotion, sound; // emotion: an act of the figure
    bool hasMarkup = false;           // only in lines that ship with the game
};

// The owl's lines from Configuration/CompanionLines. A line comes again only after all others of its situation.
class CompanionDialog {
public:
    CompanionDialog();
    std::optional<CompanionDialogLine> Next(CompanionSituation situation, std::int64_t value = 0); // the value fills the line's {0}

    struct Mood {
        std::string emotion = "Neutral", sound;
        std::vector<std::string> lines;
    };

private:
    std::map<std::string, Mood> moods;
    std::map<CompanionSituation, std::vector<std::string>> unsaid;
};
BOOST_DESCRIBE_STRUCT(CompanionDialog::Mood, (), (emotion, sound, lines))

}
